#include "GlobalNavigationView.h"

#include "Platform/Ui/FocusSearch.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/Messages.h"

#include <QKeyEvent>

namespace Pryx::UI {

using Ui::Direction;
using Ui::Element;
using Ui::FocusManager;

static Ref<Logic::IModalService> Modals() {
    return Core::UI::ApplicationService::Current()->Resolve<Logic::IModalService>();
}

void GlobalNavigationView::OnLoaded() {
    using namespace Logic;
    const auto messenger = Core::UI::ApplicationService::Current()->Resolve<Core::Messenger>();
    const auto whileShown = [this](auto act) {
        return [this, act] {
            if (HasLeftPane())
                act();
        };
    };
    connections_.push_back(Modals()->ViewOpened.Connect([this] { SetIsLeftPaneOpen(false); }));
    connections_.push_back(messenger->Register<GlobalNavigationViewOpenLeftPaneMessage>(whileShown([this] {
        if (!IsModalViewOpen())
            SetIsLeftPaneOpen(true);
    })));
    connections_.push_back(messenger->Register<GlobalNavigationViewShowLeftPaneMessage>(whileShown([this] {
        SetIsLeftPaneVisible(true);
    })));
    connections_.push_back(messenger->Register<GlobalNavigationViewHideLeftPaneMessage>(whileShown([this] {
        SetIsLeftPaneVisible(false);
    })));
}

void GlobalNavigationView::OnUnloaded() {
    SetIsLeftPaneOpen(false);
    connections_.clear();
    navigating_ = {};
}

void GlobalNavigationView::Close() {
    if (followedPane_)
        FocusManager::Instance().PopRoot(followedPane_);
}

void GlobalNavigationView::OnPropertyChanged(const QString& name) {
    if (name == LeftPaneProperty)
        FollowPane();
    else if (name == ContentProperty)
        FollowContent();
    else if (name == IsContentFullScreenProperty || name == PaneDisplayModeProperty)
        ShowPane();
    else if (name == IsLeftPaneVisibleProperty && !IsLeftPaneVisible())
        SetIsLeftPaneOpen(false);
    else if (name == IsLeftPaneOpenProperty && followedPane_ && !IsLeftPaneOpen())
        Close();
    else if (name == IsLeftPaneOpenProperty && followedPane_)
        FocusManager::Instance().PushRoot(followedPane_); // a page that is ready now gets focus later
}

void GlobalNavigationView::ShowPane() {
    SetIsLeftPaneVisible(HasLeftPane());
    SetIsTopPaneVisible(!HasLeftPane() && !IsContentFullScreen());
}

void GlobalNavigationView::FollowPane() {
    if (followedPane_)
        Element::Of(followedPane_)->disconnect(this);
    followedPane_ = LeftPane();
    if (LeftPane())
        connect(
            Element::Of(LeftPane()), &Element::gettingFocus, this, &GlobalNavigationView::OnPaneGettingFocus
        );
}

void GlobalNavigationView::FollowContent() {
    navigating_ = {};
    if (Content())
        navigating_ = Content()->Navigating.Connect([this] { SetIsLeftPaneOpen(false); });
}

// ---- Keys

void GlobalNavigationView::OnPreviewKeyDown(Ui::KeyPreview& key) {
    if (!HasLeftPane() || IsModalViewOpen())
        return;
    if (key.Key == Qt::Key_Escape) {
        const bool wasVisible = IsLeftPaneVisible();
        SetIsLeftPaneVisible(true);
        SetIsLeftPaneOpen(!wasVisible || !IsLeftPaneOpen());
        key.IsHandled = true;
    } else if (key.Key == Qt::Key_Right && IsLeftPaneOpen() && LeftPane()) {
        key.IsHandled = IsAtEdge(LeftPane(), Direction::Right);
        if (key.IsHandled)
            SetIsLeftPaneOpen(false);
    }
}

// Rows know their first tile, and texts their caret: a key that they leave has come to the edge of the page.
// A user who holds the key down wants to get to that edge, not into the menu.
void GlobalNavigationView::keyPressEvent(QKeyEvent* event) {
    const bool opensPane = event->key() == Qt::Key_Left && HasLeftPane() && IsLeftPaneVisible() &&
        !IsLeftPaneOpen() && !IsModalViewOpen() && IsAtEdge(Content(), Direction::Left);
    event->setAccepted(opensPane);
    if (opensPane && !event->isAutoRepeat())
        SetIsLeftPaneOpen(true);
}

bool GlobalNavigationView::IsAtEdge(QQuickItem* root, Direction direction) const {
    const FocusManager& focus = FocusManager::Instance();
    return IsFocusIn(root) && !Ui::FindNextElement(focus.GetFocusedElement(), direction, root);
}

bool GlobalNavigationView::IsFocusIn(const QQuickItem* item) const {
    const QQuickItem* focused = FocusManager::Instance().GetFocusedElement();
    return focused && item && Ui::IsWithin(focused, item);
}

bool GlobalNavigationView::IsModalViewOpen() const {
    return Modals()->HasView();
}

// ---- Focus

// Focus that comes from outside begins at the entry of the page that is shown. A closed pane is entered by
// Tab, and to the left from a page without focus, such as one that still loads.
void GlobalNavigationView::OnPaneGettingFocus(Ui::FocusChange* change) {
    const QQuickItem* old = change->OldElement();
    if (!change->NewElement() || (old && Ui::IsWithin(old, LeftPane())))
        return;
    if (!IsLeftPaneOpen()) {
        change->TryCancel();
        const Direction direction = change->MoveDirection();
        const bool isByKey = change->State() == Ui::FocusState::Keyboard;
        const bool leadsIn =
            direction == Direction::Next || direction == Direction::Previous || direction == Direction::Left;
        if (isByKey && leadsIn && HasLeftPane()) // else it is fading out
            SetIsLeftPaneOpen(true);
    } else if (QQuickItem* initial = LeftPaneFocus()) {
        change->TrySetNewFocusedElement(initial);
    }
}

} // namespace Pryx::UI

#include "moc_GlobalNavigationView.cpp"
