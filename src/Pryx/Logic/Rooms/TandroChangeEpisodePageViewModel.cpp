/*
 * Loads a series, passes it to the episode selection control and closes the modal once a video is
 * picked. Activation runs LoadAsync, which asks for the series and the personalized bundle, sets
 * the initial episode and activates the control last. The control gets VideoSelectedCommand, and
 * the choice that comes back through it stays in chosen_ for whoever opened the modal.
 */
#include "TandroChangeEpisodePageViewModel.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

static constexpr int LogoImageWidth = 546;

TandroChangeEpisodePageViewModel::TandroChangeEpisodePageViewModel(Needs needs)
    : ViewModelBase(needs.Page),
      needs_(std::move(needs)) {
    // Read from needs_, because the parameter has been moved from by now.
    SetEpisodes(needs_.Episodes);
}

Task<> TandroChangeEpisodePageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
}

Task<> TandroChangeEpisodePageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto navigation = Parameter().To<TandroChangeEpisodeNavigation>();
    if (!navigation)
        throw Ui::ActivationException(StringService()->message_error_unexpected());
    const QString seriesId = navigation->EncodedSeriesId;
    const auto fetched = needs_.ContentService->GetSeriesBundleBySeriesIdAsync(seriesId, cancellation);
    const auto personalized = TryContinueWatchingSeriesBySeriesIdAsync(seriesId, cancellation);
    co_await WhenAll({fetched, personalized});
    const auto bundle = co_await fetched;
    if (!bundle || !bundle->Series)
        throw ContentNotFoundException();

    // The bundle is null when the setting is off or its request failed, so Resume is read through
    // MemberOf and may be absent.
    const Ref<KavoVideo> resume = MemberOf(co_await personalized, &PersonalizedSeriesBundle::Resume);
    // The caller's episode goes before the resume point, but only with both ids: an episode
    // without its season falls through to resume.
    if (!navigation->InitialEpisodeId.isEmpty() && !navigation->InitialSeasonId.isEmpty()) {
        Episodes()->InitialEpisodeId = navigation->InitialEpisodeId;
        Episodes()->InitialSeasonId = navigation->InitialSeasonId;
    } else if (resume) {
        Episodes()->InitialEpisodeId = resume->Id();
        Episodes()->InitialSeasonId = resume->SeasonId;
    }
    SetTitle(bundle->Series->Title());
    SetAccessibilityContentName(needs_.Names->GetContentName(*bundle->Series));
    const ImageSearch logo{needs_.Content->DetailImagePurposes->LogoPurposes, AspectRatios::SixteenByNine};
    SetLogoImageUri(
        needs_.Addresses->GetImageUri(bundle->Series->Images.Find(logo), LogoImageWidth, ImageFormat::Png)
    );
    // Comes last, since the initial ids have to be set before the control is activated.
    co_await Episodes()->OnActivateAsync(bundle, VideoSelectedCommand(), cancellation);
}

Task<Ref<PersonalizedSeriesBundle>> TandroChangeEpisodePageViewModel::
    TryContinueWatchingSeriesBySeriesIdAsync(QString seriesId, CancellationToken cancellation) {
    if (!needs_.Content->IsContinueWatchingOnSeriesDetailEnabled)
        co_return nullptr;
    // The resume point is an extra: a failed request yields null instead of failing the page.
    co_return co_await Try(
        needs_.ContentService->GetPersonalizedSeriesBundleAsync(seriesId, cancellation),
        "TryContinueWatchingSeriesBySeriesIdAsync",
        nullptr
    );
}

void TandroChangeEpisodePageViewModel::VideoSelected(Ref<VideoItemViewModel> item) {
    chosen_ = item->Video();
    if (chosen_) // no placeholder
        Close();
}

} // namespace Pryx::Logic

#include "moc_TandroChangeEpisodePageViewModel.cpp"
