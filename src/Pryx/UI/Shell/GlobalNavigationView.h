#pragma once
// GlobalNavigationView: the pages with the menu beside them. It opens the menu and closes it, and takes care
// that focus is always in one of the two and comes back to where it was.
//     GlobalNavigationView { content: Frame { … }; leftPane: GlobalNavigationMenu { … }; isContentFullScreen: false }

#include "Platform/Ui/FocusManager.h"
#include "Platform/Ui/Frame.h"

namespace Pryx::UI {

namespace PaneDisplayMode {
Q_NAMESPACE
QML_ELEMENT
enum Mode { Left, Top };
Q_ENUM_NS(Mode)
} // namespace PaneDisplayMode

class GlobalNavigationView : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(GlobalNavigationViewCode)
    PROPERTY(QQuickItem*, LeftPane, leftPane, nullptr)
    PROPERTY(QQuickItem*, LeftPaneFocus, leftPaneFocus, nullptr) // where it is entered
    PROPERTY(QQuickItem*, TopPane, topPane, nullptr)
    PROPERTY(
        Pryx::UI::PaneDisplayMode::Mode, PaneDisplayMode, paneDisplayMode, Pryx::UI::PaneDisplayMode::Left
    )
    PROPERTY(bool, IsTopPaneVisible, isTopPaneVisible, false)
    PROPERTY(Ui::Frame*, Content, content, nullptr)
    PROPERTY(bool, IsLeftPaneOpen, isLeftPaneOpen, false)
    PROPERTY(bool, IsLeftPaneVisible, isLeftPaneVisible, false)
    PROPERTY(bool, IsContentFullScreen, isContentFullScreen, true)

public:
    using Control::Control;
    ~GlobalNavigationView() override { Close(); }

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnPreviewKeyDown(Ui::KeyPreview& key) override;
    void keyPressEvent(QKeyEvent* event) override;
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    void Close(); // also while the view is being destroyed
    bool HasLeftPane() const {
        return PaneDisplayMode() == Pryx::UI::PaneDisplayMode::Left && !IsContentFullScreen();
    }
    void ShowPane();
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
