#include "HeroView.h"

#include "Platform/Ui/FocusManager.h"

#include <QAccessible>
#include <QKeyEvent>

namespace Pryx::UI {

using namespace Logic;

HeroActions FindHeroActions(const ContentAsset& asset) {
    const auto& title = asset.Asset();
    if (const auto airing = title.As<Airing>()) {
        const bool isOn = airing->EventState != EventState::Pre && airing->EventState != EventState::Post;
        return {.CanPlay = isOn && airing->ProgramType == ProgramType::Sports, .IsLive = isOn};
    }
    const auto video = title.As<KavoVideo>();
    const bool isPartOfSeries = video && video->IsEpisode() && video->SeriesType != SeriesType::StudioShow;
    return {.CanPlay = bool(video), .HasDetails = !isPartOfSeries};
}

constexpr char CurrentItemIdStateKey[] = "InfiniteCarousel_CurrentItemId";

void HeroView::OnPropertyChanged(const QString& name) {
    if (name == RowProperty)
        Restore();
    else if (name == CurrentIndexProperty)
        Show(CurrentIndex());
}

void HeroView::OnLoaded() {
    TryStartAutoRotation();
}

// Where it stood when the page was left.
void HeroView::Restore() {
    const Value* id = Row() ? Row()->State.Find(CurrentItemIdStateKey) : nullptr;
    int index = 0;
    for (int i = 0; id && i < Count(); ++i)
        if ((*Row()->Assets())[i]->Id() == id->As<QString>())
            index = i;
    if (CurrentIndex() == index)
        Show(index); // of another row
    else
        SetCurrentIndex(index);
}

void HeroView::Show(int index) {
    if (index < 0 || index >= Count())
        return;
    const auto& titles = *Row()->Assets();
    const Ref<ContentAsset> title = titles[index];
    Row()->State[CurrentItemIdStateKey] = title->Id();
    const HeroActions actions = FindHeroActions(*title);
    SetCanPlay(actions.CanPlay);
    SetIsLive(actions.IsLive);
    SetHasDetails(actions.HasDetails);
    SetNextItem(titles[(index + 1) % Count()]);
    SetCurrentItem(title);
    if (isReported_)
        CheckForViewedEvent();
}

// Reports tell the buttons of a hero from its tiles.
void HeroView::play() {
    CurrentItem()->CommandSource = CommandSource::EmbeddedPlayButton;
    Run(CurrentItem()->ItemPlaybackCommand());
}

void HeroView::showDetails() {
    CurrentItem()->CommandSource = CommandSource::EmbeddedDetailsButton;
    Run(CurrentItem()->ItemSelectedCommand());
}

void HeroView::Run(Ui::Command* command) const {
    if (command)
        command->Execute(QVariant::fromValue(CurrentItem().Get()));
}

bool HeroView::step(int by) {
    const int next = CurrentIndex() + by;
    if (next < 0 || Count() < 2)
        return false;
    SetCurrentIndex(next % Count());
    return true;
}

void HeroView::keyPressEvent(QKeyEvent* event) {
    const Ui::Direction direction = Ui::DirectionOf(event->key());
    if (direction != Ui::Direction::Left && direction != Ui::Direction::Right) {
        event->ignore();
        return;
    }
    if (Ui::FocusManager::Instance().TryMoveFocus(direction, this))
        return;
    rotation_ = {};
    if (!step(direction == Ui::Direction::Left ? -1 : 1) && direction == Ui::Direction::Left)
        event->setAccepted(TryOpenMenu(*event));
}

// ---- Turning by itself

void HeroView::TryStartAutoRotation() {
    constexpr int Fewest = 3;
    if (Count() >= Fewest && !QAccessible::isActive() && Row()->Configuration().HeroAutoRotateDuration > 0s)
        rotation_ = Timer(Row()->Configuration().HeroAutoRotateDuration, [this] { Turn(); });
}

void HeroView::Turn() {
    if (IsNextReady() && !IsHeld() && IsOnScreen(this))
        step(1);
    TryStartAutoRotation();
}

void HeroView::OnGotFocus(QQuickItem& /*source*/) {
    if (Ui::FocusManager::Instance().State() == Ui::FocusState::Keyboard)
        rotation_ = {};
}

void HeroView::OnLostFocus(QQuickItem& /*source*/) {
    TryStartAutoRotation();
}

// ---- Reports

void HeroView::CheckForViewedEvent() {
    isReported_ = true;
    const Ref<TileServices> services = TileServices::Current();
    if (!services || !services->AreViewsReported() || !CurrentItem() || !IsOnScreen(this))
        return;
    const int index = CurrentIndex();
    services->Messenger->Send(
        ContainerViewMessage(PageViewIdOf(this), Ref<ITileContainer>(Row()), 1, index, index, {CurrentItem()})
    );
    if (Row()->Kind() == RowKind::SingleHero)
        services->Messenger->Send(ContainerViewMessage(PageViewIdOf(this), DescribeButtons()));
}

Ref<VirtualTileContainer> HeroView::DescribeButtons() const {
    const auto buttons = Row()->TileContainers[0].As<VirtualTileContainer>();
    buttons->Asset = CurrentItem()->Asset();
    if (!buttons->Elements.empty())
        return buttons;
    if (CanPlay())
        buttons->Elements.Add(New<TileElement>(TileElementType::ContentAssetPlayButton));
    if (HasDetails())
        buttons->Elements.Add(New<TileElement>(TileElementType::ContentAssetDetailsButton));
    return buttons;
}

} // namespace Pryx::UI

#include "moc_HeroView.cpp"
