/*
 * Declares the state that QML binds to and the commands it sends back. Loading fills the
 * properties, through LoadUpNext and ChooseLayout for a lone viewer or LoadTandro for a group, and
 * UpNextContentState says which layout they are meant for. PlayUpNextCommand and MoreCommand read
 * the offer kept in content_, so they need a loaded page; the fields beside it tell
 * OnDeactivateAsync how the page was left.
 */
#pragma once
// UpNextPageViewModel: offers what comes after a video, whose rest goes on in a small player. In a group it
// is the host who goes on, for everybody.

#include "Controls/RatingsOverlayControl.h"
#include "PlaybackPageViewModelBase.h"

namespace Pryx::Config {
struct PromotionConfiguration;
struct UpNextConfiguration;
} // namespace Pryx::Config

namespace Pryx::Logic {

class ContentNavigation;
class DisplayFormatter;

namespace UpNextContentStates {
Q_NAMESPACE
QML_ELEMENT
enum State {
    // Before an offer is loaded.
    Default,
    // An episode with IsNextEpisode set.
    UpNextEpisode,
    // An episode that does not follow the one watched.
    UpNextSeries,
    // Movies, shorts and extras, and also types that are not accounted for.
    UpNextVideo,
    UpNextSneakPeek,
    // The group has no next episode; the one button left is for leaving.
    TandroComplete,
    // For the host, who can start the next episode.
    TandroEpisode,
    // For the other members, who wait for the host. OnInitialize reads it to notice a host whose
    // page is still the guest's.
    TandroGuest
};
Q_ENUM_NS(State)
} // namespace UpNextContentStates

class UpNextPageViewModel : public Pryx::Logic::PlaybackPageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(
        Pryx::Logic::UpNextContentStates::State,
        UpNextContentState,
        upNextContentState,
        UpNextContentStates::Default
    )
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QUrl, LogoImageUri, logoImageUri)
    PROPERTY(QString, LogoText, logoText) // in place of a logo that is missing
    PROPERTY(QString, TitleText, titleText)
    PROPERTY(QString, AccessibleTitleText, accessibleTitleText)
    PROPERTY(QString, BecauseYouWatchedTitle, becauseYouWatchedTitle)
    PROPERTY(QString, SneakPeekText, sneakPeekText)
    PROPERTY(QString, Description, description)
    PROPERTY(QString, ReleaseYear, releaseYear)
    PROPERTY(QString, Runtime, runtime)
    SNAPSHOT(List<Ref<Pryx::Logic::AccessibleImage>>, Ratings, ratings)

    PROPERTY(QString, PlayButtonLabel, playButtonLabel)
    PROPERTY(QString, PlayButtonAccessibilityLabel, playButtonAccessibilityLabel)
    PROPERTY(QString, MoreButtonLabel, moreButtonLabel)
    PROPERTY(bool, IsAutoStart, isAutoStart, false)
    PROPERTY(QString, AutoPlayTimeRemainingText, autoPlayTimeRemainingText)
    COMMAND(PlayUpNextCommand, playUpNextCommand, &UpNextPageViewModel::OnPlayClicked)
    COMMAND(MoreCommand, moreCommand, &UpNextPageViewModel::SeeMore)
    COMMAND(
        StopAutoStartCountdownCommand,
        stopAutoStartCountdownCommand,
        &UpNextPageViewModel::StopAutoStartCountdown
    )

    // The video that is ending
    PROPERTY(bool, IsMediaPlayerShown, isMediaPlayerShown, false)
    PROPERTY(QString, PlayerButtonAccessibilityLabel, playerButtonAccessibilityLabel)
    OBJECT(Pryx::Logic::RatingsOverlayControl, RatingsOverlay, ratingsOverlay)
    PROPERTY(bool, IsReturningToVideo, isReturningToVideo, false)
    COMMAND(ReturnToVideoCommand, returnToVideoCommand, &UpNextPageViewModel::ReturnToVideo)

    // The group
    PROPERTY(QString, TandroHeader, tandroHeader)
    PROPERTY(QString, TandroSubheader, tandroSubheader)
    LIST(Pryx::Logic::TandroProfileItemViewModel, TandroProfiles, tandroProfiles)
    COMMAND(TandroPlayUpNextCommand, tandroPlayUpNextCommand, &UpNextPageViewModel::TryTandroPlayUpNextAsync)
    COMMAND(LeaveTandroCommand, leaveTandroCommand, &UpNextPageViewModel::TryLeaveTandroAsync)

public:
    struct Needs {
        Ref<PlaybackPageServices> Playback;
        // Qualified, because the member's name hides the class of the same name inside this
        // struct.
        Ref<Logic::ContentNavigation> ContentNavigation;
        Ref<DisplayFormatter> Formatter;
        Ref<IAccessibilityStringService> Accessibility;
        Ref<Config::UpNextConfiguration> Configuration;
        Ref<Config::PromotionConfiguration> Promotion;
    };

    explicit UpNextPageViewModel(Needs needs);
    // Defined in the .cpp, where the types only declared above are complete.
    ~UpNextPageViewModel() override;

    Task<bool> OnBackRequestedAsync() override;

protected:
    void OnInitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnDeactivateAsync() override;
    Task<> OnSuspendAsync() override;
    Task<> OnResumeAsync() override;
    void OnEnteredBackground() override;

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    void UseContent(const Ref<UpNextContent>& content);
    void LoadUpNext();
    void ChooseLayout();
    QString RenderAccessibleTitle() const;
    QString RenderEpisodicAccessibleTitle() const;
    QString RenderBecauseYouWatchText() const;
    QString RenderSneakPeekText() const;
    QString WithEpisode(const QString& text) const;

    void CountDown(int seconds);
    void StopAutoStartCountdown();
    // The intent separates a click from the countdown, which passes AutoAdvance; the reports and
    // the reason for closing depend on it.
    void OnPlayClicked() { PlayUpNext(MediaPlaybackIntent::UserAdvance); }
    void PlayUpNext(MediaPlaybackIntent intent);
    void SeeMore();
    void ReturnToVideo();
    void GoBackToVideo();
    void OnMediaEnded();

    Task<> InitializeTandroAsync(CancellationToken cancellation);
    void LoadTandro(const Ref<UpNextContent>& content, bool isHost);
    void FollowGroupBack(const Tandro::Playhead& playhead);
    void MonitorPlayheadUnlessPlaying();
    void NavigateToTandroVideo(const Tandro::Playhead& playhead, bool clicked);
    Task<> TryTandroPlayUpNextAsync();
    Task<> StartNextEpisodeAsync();
    Task<> TryLeaveTandroAsync();

    void SetElements(const std::vector<TileElementType>& elements);
    void TrackButton(const QString& eventName, TileElementType element) const;

    const Needs needs_;
    // One object for the life of the page; SetElements changes the buttons inside it.
    const Ref<VirtualTileContainer> upNextContainer_;
    // Null until UseContent, so whatever may run before the loading must test it.
    Ref<UpNextContent> content_;
    // The default also covers the ways out that play nothing: the film then closes as ended by the
    // user.
    MediaPlaybackIntent mediaPlaybackIntent_ = MediaPlaybackIntent::UserAdvance;
    // Never reset. When set, the display mode is left to the page of the next video.
    bool isGoingToNextVideo_ = false;
    QString originalPlayButtonLabel_; // when nothing counts down
    QString originalPlayButtonAccessibilityLabel_;
    // Assigning an empty Timer stops the countdown. The callback captures this, so the timer has
    // to be a member that goes with the page.
    Timer countdown_;
};

} // namespace Pryx::Logic
