#include "LumraIntroViewModel.h"

#include "Platform/System/WebAddress.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

namespace Pryx::Logic {

static constexpr TimeSpan LongestIntro = 3min;
static constexpr TimeSpan LongestStandstill = 20s; // once it plays

LumraIntroViewModel::LumraIntroViewModel(Needs needs) : ViewModelBase(needs.Page), needs_(std::move(needs)) {
    SetIsActivationProgressEnabled(false);
    SetPlayer(needs_.Player.As<Streaming::Player>());
}

Task<> LumraIntroViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return WithProgressAsync(FindVideoAsync(cancellation)); });
}

Task<> LumraIntroViewModel::FindVideoAsync(CancellationToken cancellation) {
    const auto& lumra = needs_.Lumra;
    const auto collection = co_await Try( // without the film, the page goes on
        needs_.Content->GetCollectionBySlugAsync(lumra->Slug, lumra->ContentClass, {}, cancellation),
        "Unable to find the film that introduces the second brand",
        nullptr
    );
    KavoAsset art;
    if (collection)
        art.VideoArt = collection->VideoArt;
    if (const QUrl film(art.VideoArtUri(lumra->IntroVideoPurposeKey)); System::IsWebAddress(film))
        SetLumraIntroVideoUri(film);
    isDue_ = true;
}

// A page is shown only when it is activated, so the film follows the activation.
void LumraIntroViewModel::OnPropertyChanged(const QString& name) {
    ViewModelBase::OnPropertyChanged(name);
    if (IsViewReady() && ActivationState() == Ui::Activation::Activated && std::exchange(isDue_, false))
        Detach(RunAsync(PageToken()), "Unable to introduce the second brand");
}

Task<> LumraIntroViewModel::RunAsync(CancellationToken cancellation) {
    const auto shown = co_await Settle(LoadPageAsync([=, this] { return IntroduceAsync(cancellation); }));
    if (shown.Failure && !cancellation.stop_requested())
        Fail(shown.Failure);
}

Task<> LumraIntroViewModel::IntroduceAsync(CancellationToken cancellation) {
    SetIsProgressIndicationEnabled(true); // but not over the film
    const auto done = qScopeGuard([this] { SetIsProgressIndicationEnabled(false); });
    co_await NextTurn();
    const auto reading = Settle(needs_.Profiles->GetActiveProfileAsync(cancellation));
    if (!LumraIntroVideoUri().isEmpty() && !std::exchange(videoPlayed_, true))
        co_await PlayVideoAsync(cancellation);
    SetIsProgressIndicationEnabled(true);
    const auto read = co_await reading;
    co_await NavigateToNextPageAsync(co_await read.Work, cancellation);
}

Task<> LumraIntroViewModel::PlayVideoAsync(CancellationToken cancellation) {
    Streaming::IPlayer& player = *needs_.Player;
    const Completion<> over;
    const auto end = [over] { over.Set(); };
    const Timer tooLong(LongestIntro, end);
    Timer standstill(needs_.Lumra->IntroVideoLoadingTimeout, end);
    const Connection connections[]{
        player.Opened.Connect([&] {
            SetIsProgressIndicationEnabled(false);
            player.Play();
        }),
        player.PositionChanged.Connect([&] { standstill = Timer(LongestStandstill, end); }),
        player.Ended.Connect(end),
        player.Failed.Connect(end),
    };
    const auto close = qScopeGuard([&] { player.Close(); });
    player.OpenFile(LumraIntroVideoUri());
    co_await Wait(over.Task(), cancellation);
}

Task<> LumraIntroViewModel::NavigateToNextPageAsync(Ref<Profile> profile, CancellationToken cancellation) {
    if (!profile)
        throw ActiveProfileNotFoundException();
    const bool maySeeAll = profile->MaturityRating && profile->MaturityRating->IsMaxContentMaturityRating;
    if (maySeeAll && profile->IsPinProtected)
        co_await needs_.Profiles->OnboardActiveProfileToLumraAsync({});
    ThrowIfCancelled(cancellation);
    if (!maySeeAll) {
        NavigationService()->NavigateToPage(NavigationPage::UpdateMaturityRatingPage, {}, true);
        co_return;
    }
    const auto parameter = New<HomeNavigation>();
    parameter->ModalState = profile->IsPinProtected ? ModalState::None : ModalState::PromptToSetProfilePin;
    NavigationService()->NavigateToPage(NavigationPage::HomePage, parameter, true);
}

} // namespace Pryx::Logic

#include "moc_LumraIntroViewModel.cpp"
