#pragma once
// GlobalNavigationView: the pages with the menu beside them. It opens the menu and closes it, and takes care
// that focus is always in one of the two and comes back to where it was.
//     GlobalNavigationView { content: Frame { … }; leftPane: GlobalNavigationMenu { … }; isContentFullScreen: false }

#include "Platform/Ui/FocusManager.h"
#include "Platform/Ui/Frame.h"

namespace Pryx::UI {

class GlobalNavigationView : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(GlobalNavigationViewCode)
    PROPERTY(QQuickItem*, LeftPane, leftPane, nullptr) // may have a property `initialFocus`
    PROPERTY(Ui::Frame*, Content, content, nullptr)
    PROPERTY(bool, IsLeftPaneOpen, isLeftPaneOpen, false)
    PROPERTY(bool, IsLeftPaneVisible, isLeftPaneVisible, false)
    PROPERTY(bool, IsContentFullScreen, isContentFullScreen, true)
    PROPERTY(bool, OpensOnEscape, opensOnEscape, false) // on the television; elsewhere Escape leads back

public:
    using Control::Control;
    ~GlobalNavigationView() override { Close(); }

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnPreviewKeyDown(Ui::KeyPreview& key) override;
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    void Close(); // also while the view is being destroyed
    void FollowPane();
    void FollowContent();
    void OnPaneGettingFocus(Ui::FocusChange* change);
    bool IsAtEdge(QQuickItem* root, Ui::Direction direction) const;
    bool IsFocusIn(const QQuickItem* item) const;
    bool IsModalViewOpen() const;

    QPointer<QQuickItem> followedPane_;
    Connection navigating_;
    std::vector<Connection> connections_;
};

} // namespace Pryx::UI
