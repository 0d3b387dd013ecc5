#include "VideoPageViewModel.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Media/MediaPlayerAdapter.h"

namespace Pryx::Logic {

VideoPageViewModel::VideoPageViewModel(Needs needs) : ViewModelBase(needs.Page), needs_(std::move(needs)) {
    SetControls(New<CustomPlayerTransportControls>());
    Controls()->AutoDismissPlayerControlsTime = 5s;
    Controls()->BackClicked.Connect(this, [this] { Close(); });
    Controller().Initialize(New<Pryx::Media::MediaPlayerAdapter>(needs_.Player));
    Controller().MediaEnded.Connect(this, [this] { Close(); });
    needs_.LifeCycle->EnteredBackground.Connect(this, [this] { Session().TryEnterBackground(); });
}

void VideoPageViewModel::OnInitialize() {
    wanted_ = Parameter().To<VideoNavigation>();
    if (wanted_)
        return;
    wanted_ = New<VideoNavigation>();
    wanted_->Id = Parameter().ToText();
}

void VideoPageViewModel::OnUninitialize() {
    Session().Dispose();
}

void VideoPageViewModel::OnSaveState(Ui::PageState& state) {
    if (const auto position = Controller().LastGoodPosition())
        state["Position"] = ToSeconds(*position);
}

Task<> VideoPageViewModel::OnSuspendAsync() {
    return Session().SuspendAsync();
}

Task<> VideoPageViewModel::OnResumeAsync() {
    Controller().Resume();
    co_return;
}

Task<> VideoPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    const auto played = co_await Settle(PlayAsync(cancellation));
    if (played.Failed<Cancelled>())
        played.Failure.Throw();
    if (played.Failure)
        ErrorService()->ThrowActivationException(played.Failure, true);
}

Task<Ref<KavoMedia>> VideoPageViewModel::FindMediaAsync(CancellationToken cancellation) {
    Ref<KavoMedia> media;
    if (wanted_->ProductType == MediaProductType::Live)
        media = co_await needs_.Content->GetAiringAsync(wanted_->KavoContentId, cancellation);
    else
        media = co_await needs_.Content->GetKavoVideoAsync(wanted_->Id, cancellation);
    if (!media || !media->MediaMetadata)
        throw QuendaMediaUnavailableException();
    co_return media;
}

Task<> VideoPageViewModel::PlayAsync(CancellationToken cancellation) {
    const auto media = co_await FindMediaAsync(cancellation);
    Controls()->SetTitle(wanted_->Title.isEmpty() ? media->Title() : wanted_->Title);
    Controls()->SetSubtitle(wanted_->Subtitle);
    SetActiveAspectRatio(media->MediaMetadata->ActiveAspectRatio);
    ApplyMediaPreferences(*media);
    needs_.BingeLimit->StartTimer();

    PlaybackRequest request{
        .Media = media,
        .PlaybackIntent = wanted_->PlaybackIntent,
        .StartFromBeginning = wanted_->StartFromBeginning,
        .GroupId = wanted_->GroupId,
        .PlayheadId = wanted_->PlayheadId,
        .GroupProfileId = wanted_->GroupProfileId,
        .GroupDeviceId = wanted_->GroupDeviceId,
        .ResumeFromPdt = wanted_->ResumeFromPdt,
    };
    if (const Value* position = State().Find("Position"))
        request.ResumeFrom = FromSeconds(position->As<double>().value_or(0));
    co_await LoadAsync(request, cancellation);
}

void VideoPageViewModel::ApplyMediaPreferences(const KavoMedia& media) {
    const auto profile = needs_.Profiles->ActiveProfile();
    if (!profile)
        return;
    needs_.TrackPreferences->Apply(*profile);
    const auto* video = dynamic_cast<const KavoVideo*>(&media);
    const QString original = video ? video->OriginalLanguage : QString();
    auto& configuration = *Controller().Configuration;
    configuration.FallbackAudioLanguages =
        needs_.Localization->GetAudioFallbackLanguages(profile->PlaybackLanguage, original);
    configuration.FallbackTimedTextLanguages =
        needs_.Localization->GetTimedTextFallbackLanguages(profile->SubtitleLanguage, original);
}

Task<> VideoPageViewModel::LoadAsync(PlaybackRequest request, CancellationToken cancellation) {
    const auto loaded = co_await Settle(Session().LoadMediaAsync(request, cancellation));
    if (CallsForAgeVerification(loaded.Failure))
        co_await VerifyAgeAsync(request, loaded.Failure, cancellation);
    else
        co_await loaded.Work;
}

Task<> VideoPageViewModel::VerifyAgeAsync(
    PlaybackRequest request, Caught refusal, CancellationToken cancellation
) {
    const auto profile = needs_.Profiles->ActiveProfile();
    const auto result = co_await needs_.AgeVerification->VerifyAsync(profile, refusal, cancellation);
    if (result == VerifyAgeResult::Continue) {
        co_await LoadAsync(request, cancellation);
    } else if (result == VerifyAgeResult::BlockedSingapore) {
        NavigationService()->NavigateToPage(NavigationPage::HomePage);
        NavigationService()->ClearNavigationHistory();
    } else {
        NavigationService()->NavigateBack();
    }
}

} // namespace Pryx::Logic

#include "moc_VideoPageViewModel.cpp"
