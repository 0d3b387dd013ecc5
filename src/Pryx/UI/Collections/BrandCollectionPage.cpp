#include "BrandCollectionPage.h"

#include "Platform/Ui/FocusManager.h"
#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::UI {

namespace {
bool IsDesktop() {
    return Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Desktop;
}
} // namespace

BrandCollectionPage::~BrandCollectionPage() {
    selection_.Cancel();
}

// The entrance does not wait for the rows.
void BrandCollectionPage::OnNavigatedTo(Ui::NavigationMode /*mode*/) {
    FollowParts();
    const bool hasComeBack = ViewModel()->HasComeBack();
    if (hasComeBack && !IsDesktop())
        SetIsEntranceOver(true);
    else if (!hasComeBack && ViewModel()->IsSplashVideoEnabled() && !ViewModel()->SplashVideoUri().isEmpty())
        PlaySplashVideo();
    else
        PlaySplashImage();
}

void BrandCollectionPage::OnReady() {
    TrySelectAsset();
}

void BrandCollectionPage::FollowParts() {
    const auto report = [this](const Ref<Logic::BackgroundVideoMetadata>& metadata) {
        ViewModel()->TrackBackgroundVideoPlaybackStarted(metadata);
    };
    films_.push_back(BackgroundVideo()->Started.Connect(report));
    films_.push_back(SplashVideo()->Started.Connect(report));
    films_.push_back(SplashVideo()->Started.Connect([this] {
        entranceStep_ = {};
        SetEntrance(BrandEntrance::Video);
    }));
    films_.push_back(SplashVideo()->Ended.Connect([this] { OnSplashVideoOver(false); }));
    films_.push_back(SplashVideo()->Failed.Connect([this] { OnSplashVideoOver(true); }));
    connect(SplashImage(), &PictureView::isReadyChanged, this, &BrandCollectionPage::OnSplashImageChanged);
    connect(SplashImage(), &PictureView::isMissingChanged, this, &BrandCollectionPage::OnSplashImageChanged);
    connect(ViewModel(), &ViewModelType::selectedAssetChanged, this, &BrandCollectionPage::TrySelectAsset);
    BackgroundVideo()->SetStartDelay(int(ToSeconds(Times().CollectionPageBackgroundDuration) * 1000));
}

// ---- The entrance

void BrandCollectionPage::PlaySplashVideo() {
    SetEntrance(BrandEntrance::VideoLoading);
    if (Times().IsBrandSplashVideoTimeOutEnabled)
        entranceStep_ = Timer(Times().BrandSplashVideoTimeOutDuration, [this] { PlaySplashImage(); });
}

void BrandCollectionPage::OnSplashVideoOver(bool hasFailed) {
    const bool wasShown = Entrance() == BrandEntrance::Video;
    if (IsDesktop() || (hasFailed && !wasShown))
        PlaySplashImage();
    else
        EndEntrance();
}

void BrandCollectionPage::PlaySplashImage() {
    entranceStep_ = {};
    if (ViewModel()->SplashImageUri().isEmpty())
        return ShowForAWhile(BrandEntrance::Fallback);
    SetEntrance(BrandEntrance::ImageLoading);
    // A picture that neither comes nor fails must not keep the rows away.
    entranceStep_ = Timer(Times().CollectionPageBackgroundDuration, [this] { EndEntrance(); });
    OnSplashImageChanged();
}

void BrandCollectionPage::OnSplashImageChanged() {
    if (Entrance() != BrandEntrance::ImageLoading)
        return;
    if (SplashImage()->IsReady()) {
        ShowForAWhile(BrandEntrance::Image);
    } else if (SplashImage()->IsMissing()) {
        Alert("SplashImage_ImageFailed");
        ShowForAWhile(BrandEntrance::Fallback);
    }
}

void BrandCollectionPage::ShowForAWhile(BrandEntrance::State entrance) {
    SetEntrance(entrance);
    entranceStep_ = Timer(Times().CollectionPageBackgroundDuration, [this] { EndEntrance(); });
}

// At the desk the rows were there all along, and focus stays where it is.
void BrandCollectionPage::EndEntrance() {
    if (!IsDesktop() && !IsEntranceOver())
        enterRows();
}

void BrandCollectionPage::enterRows() {
    auto& focus = Ui::FocusManager::Instance();
    if (IsReady() && !Ui::IsWithin(focus.GetFocusedElement(), Body()))
        focus.TryFocus(Body());
    SetIsEntranceOver(true);
}

void BrandCollectionPage::OnGotFocus(QQuickItem& source) {
    if (Ui::IsWithin(&source, Body()))
        SetIsEntranceOver(true);
}

// ---- The title behind the rows

void BrandCollectionPage::TrySelectAsset() {
    if (!ViewModel()->SelectedAsset())
        return;
    const auto select = [this](CancellationToken newerOne) { return SelectAssetAsync(this, newerOne); };
    Detach(selection_.Run({}, select), "TrySelectAssetAsync");
}

// The whole way from the focus to the picture. Each title that gets the focus begins it anew, so that the
// picture stands still while focus hurries through the rows.
Task<> BrandCollectionPage::SelectAssetAsync(BrandCollectionPage* page, CancellationToken newerOne) {
    const Ref<ViewModelType> vm(page->ViewModel());
    const Ref<Logic::ContentAsset> title = vm->SelectedAsset();
    const bool isFirst = !page->SettledAsset();

    // 1. Its pictures are fetched, by HeroBackdrop and HeroMetadataView.
    if (!IsDesktop())
        page->SetUpcomingAsset(title);

    // 2. The focus rests on it for a while, unless the user has just come back to it.
    const bool isThereAgain = isFirst && vm->HasComeBack();
    co_await Delay(isThereAgain ? TimeSpan() : page->Times().BrandCollectionSelectionDelayDuration, newerOne);
    if (IsDesktop()) {
        vm->SetPropertiesForSelectedAsset(title);
        co_return;
    }

    // 3. It comes with its pictures, if these are not too slow. Until then, what was there stays.
    if (!page->IsUpcomingReady())
        co_await Settle(Wait(page->upcomingIsReady_.Next(newerOne), newerOne, isFirst ? 2s : 800ms));
    ThrowIfCancelled(newerOne);
    vm->SetPropertiesForSelectedAsset(title);
    page->entranceStep_ = {};
    page->SetEntrance(BrandEntrance::None);
    page->SetSettledAsset(title);

    // 4. The one beside it is likely to be the next.
    const auto row = title->ParentContainer().As<Logic::ContentAssetContainer>();
    const int next = row ? row->Assets()->IndexOf(title.Get()) + 1 : 0;
    if (row && next < row->Assets()->Count())
        page->SetUpcomingAsset((*row->Assets())[next]);
}

void BrandCollectionPage::OnPropertyChanged(const QString& name) {
    PageBase::OnPropertyChanged(name);
    if (name == IsUpcomingReadyProperty && IsUpcomingReady())
        Post([page = QPointer(this)] { // its binding still runs, and would miss what the next step changes
            if (page && page->IsUpcomingReady())
                page->upcomingIsReady_.Raise();
        });
}

} // namespace Pryx::UI

#include "moc_BrandCollectionPage.cpp"
