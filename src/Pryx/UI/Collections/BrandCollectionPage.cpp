#include "BrandCollectionPage.h"

#include "Platform/Ui/FocusManager.h"
#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::UI {

namespace {
bool IsDesktop() {
    return Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Desktop;
}
} // namespace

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

// While focus hurries through the rows, the picture stands still.
void BrandCollectionPage::TrySelectAsset() {
    if (!ViewModel()->SelectedAsset())
        return;
    isSelectionDue_ = false;
    if (!IsDesktop())
        SetUpcomingAsset(ViewModel()->SelectedAsset());
    const bool isFirst = ViewModel()->HasComeBack() && !SettledAsset();
    selectionDelay_ = Timer(isFirst ? TimeSpan() : Times().BrandCollectionSelectionDelayDuration, [this] {
        OnSelectionDelayOver();
    });
}

// Then it comes with its pictures, if these are not too slow. Until the first one, the brand's own is there.
void BrandCollectionPage::OnSelectionDelayOver() {
    if (IsDesktop())
        return ViewModel()->SetPropertiesForSelectedAsset(ViewModel()->SelectedAsset());
    if (IsUpcomingReady())
        return SelectAsset();
    isSelectionDue_ = true;
    selectionDelay_ = Timer(SettledAsset() ? 800ms : 2s, [this] { SelectAsset(); });
}

void BrandCollectionPage::OnPropertyChanged(const QString& name) {
    PageBase::OnPropertyChanged(name);
    if (name == IsUpcomingReadyProperty && IsUpcomingReady() && isSelectionDue_)
        SelectAsset();
}

void BrandCollectionPage::SelectAsset() {
    isSelectionDue_ = false;
    selectionDelay_ = {};
    const Ref<Logic::ContentAsset> title = ViewModel()->SelectedAsset();
    ViewModel()->SetPropertiesForSelectedAsset(title);
    entranceStep_ = {};
    SetEntrance(BrandEntrance::None);
    SetSettledAsset(title);
    const auto row = title ? title->ParentContainer().As<Logic::ContentAssetContainer>() : nullptr;
    const int next = row ? row->Assets()->IndexOf(title.Get()) + 1 : 0;
    if (row && next < row->Assets()->Count())
        SetUpcomingAsset((*row->Assets())[next]);
}

} // namespace Pryx::UI

#include "moc_BrandCollectionPage.cpp"
