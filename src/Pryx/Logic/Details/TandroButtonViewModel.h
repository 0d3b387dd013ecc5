#pragma once
// TandroButtonViewModel: the button of a details page that starts a group for watching together, or leads
// back into the group that watches this title.

#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/CoViewing/ITandroService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "VideoItemFactory.h"

namespace Pryx::Logic {

class TandroButtonViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsVisible, isVisible, false)
    PROPERTY(bool, IsInProgress, isInProgress, false) // a group is watching it
    PROPERTY(double, WatchedShare, watchedShare, 0)   // by that group
    PROPERTY(QString, AccessibleName, accessibleName)
    PROPERTY(QString, TooltipText, tooltipText)
    PROPERTY(bool, IsTooltipVisible, isTooltipVisible, false)

public:
    struct Needs {
        Ref<ITandroService> Service;
        Ref<IContentService> ContentService;
        Ref<IProfileService> Profiles;
        Ref<LocalStorageService> Storage;
        Ref<IMessageService> Messages;
        Ref<IModalService> Modals;
        Ref<IAppStringService> Strings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<Config::TandroConfiguration> Configuration;
    };
    explicit TandroButtonViewModel(Needs needs);

    struct Offer {
        Ref<VideoItemViewModel> Item; // absent when the page has nothing to watch
        QString EncodedSeriesId;      // a group with any of its episodes is the one sought
        bool IsEarlyAccess = false;
    };
    Task<> ShowAsync(Offer offer, CancellationToken cancellation);
    void OpenTooltip(); // when the page is on the screen

    // Absent when the user would rather stay in another group.
    Task<std::optional<QUuid>> GetOrCreateNewGroupAsync(CancellationToken cancellation);

    TileElementType Element() const { return element_; } // whether it starts or joins, for reports
    Event<> Chosen;                                      // Element() is settled, after a press
    Event<bool> Working;                                 // false while the user is asked

private:
    void Choose(TileElementType element);
    Task<std::optional<QUuid>> FindGroupAsync(
        Ref<Tandro::GroupStateResponse> all, CancellationToken cancellation
    ) const;
    Task<bool> IsWatchingThisAsync(Ref<Tandro::Playhead> playhead, CancellationToken cancellation) const;
    Task<> LeaveGroupAsync(Ref<Tandro::GroupStateResponseItem> item, CancellationToken cancellation) const;

    const Needs needs_;
    Offer offer_;
    TileElementType element_ = TileElementType::StartTandroButton;
    Timer tooltip_;
};

} // namespace Pryx::Logic
