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
    PROPERTY(Pryx::UI::ContainerLayoutListView*, ExploreRows, exploreRows, nullptr)
    PROPERTY(Pryx::UI::TileListView*, Results, results, nullptr)
    PROPERTY(Pryx::UI::SearchSuggestionListView*, Suggestions, suggestions, nullptr)

public:
    using PageBase::PageBase;

    Q_INVOKABLE void speakTyped(const QString& text) const;
    Q_INVOKABLE void reportWhatIsSeen();

protected:
    void OnApplyTemplate() override;
    void OnReady() override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    bool TypeAhead(const QKeyEvent& key);
    void OnSearchCompleted(const Logic::SearchCompletedEventArgs& search);
    void KeepFocus();

    Connection typing_;
    QString typedAhead_;
    Connection searchCompleted_;
    Connection searchFailed_;
    Connection resuming_;
    Timer report_;
    Timer focusCheck_;
    bool isNewSearch_ = true; // nothing has been said of its results
    bool hadSuggestions_ = false;
};

} // namespace Pryx::UI
