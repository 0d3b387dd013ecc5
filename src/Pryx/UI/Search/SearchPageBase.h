#pragma once
// SearchPageBase: what both search pages have in common. They say aloud what is typed and found, and report
// what of it has been seen.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/UI/Tiles/ContainerLayoutListView.h"
#include "Pryx/UI/Tiles/TileListView.h"
#include "SearchSuggestionListView.h"

namespace Pryx::UI {

class SearchPageBase : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    QML_ANONYMOUS
    VIEW_MODEL(Pryx::Logic::SearchPageViewModel)

public:
    using PageBase::PageBase;

    Q_INVOKABLE void speakTyped(const QString& text) const;

protected:
    void OnApplyTemplate() override;
    void OnReady() override;

    TileListView* Results() const { return results_; }
    ContainerLayoutListView* ExploreRows() const { return exploreRows_; }

private:
    void OnSearchCompleted(const Logic::SearchCompletedEventArgs& search);
    void ReportWhatIsSeen() const;

    TileListView* results_ = nullptr;
    ContainerLayoutListView* exploreRows_ = nullptr;
    SearchSuggestionListView* suggestions_ = nullptr;
    Connection searchCompleted_;
    Timer report_;
    bool isNewSearch_ = true; // nothing has been said of its results
    bool hadSuggestions_ = false;
};

} // namespace Pryx::UI
