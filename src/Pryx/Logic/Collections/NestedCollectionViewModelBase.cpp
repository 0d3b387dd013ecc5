#include "NestedCollectionViewModelBase.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"

namespace Pryx::Logic {

namespace {
using Nested = NestedCollectionViewModelBase;

// In the state of the page: which tab to select.
constexpr char SelectedCollectionKey[] = "SelectedCollectionKey";
constexpr char SelectedCollectionGroupKey[] = "SelectedCollectionGroupKey";

bool BeginsWithTabs(const CollectionBySlug& collection) {
    return !collection.Containers.empty() &&
        RowStyle::Named(MemberOf(collection.Containers[0], &LayoutContainer::Style)).Kind == RowKind::Tabs;
}

// Empty for one that stands by itself.
QString ParentGroupIdOf(const CollectionBySlug& collection, const QString& groupId) {
    const QString id = GetParentCollectionGroupId(
        MemberOf(collection.CollectionGroup, &CollectionGroup::AssociatedCollectionGroups)
    );
    return id == groupId ? QString() : id;
}

QString GroupIdOf(const StandardCollection& collection) {
    return MemberOf(collection.CollectionGroup, &CollectionGroup::CollectionGroupId);
}
} // namespace

Ref<StandardCollection> Nested::Selected() const {
    return SelectedCollection() ? SelectedCollection()->Asset().As<StandardCollection>() : nullptr;
}

// ---- The parent

Task<Ref<CollectionBySlug>> Nested::LoadNestedCollectionForSlugAndContentClassAsync(
    Source source, QString selectedCollectionId, QString cacheKey, CancellationToken cancellation
) {
    if (!IsBlank(selectedCollectionId) && !State().Find(SelectedCollectionKey))
        State()[SelectedCollectionKey] = selectedCollectionId;
    if (const auto kept = Services()->CachingService->Get(cacheKey).Value)
        co_return RestoreParent(cacheKey, *kept);
    const Ref<CollectionBySlug> parent =
        co_await Services()->ContentService->GetCompleteCollectionBySlugAsync(
            source.Slug, source.ContentClass, cancellation
        );
    co_return co_await SetUpParentAsync(parent, cancellation);
}

Task<Ref<CollectionBySlug>> Nested::LoadNestedCollectionForGroupIdAsync(
    QString groupId, bool isParent, QString cacheKey, KeptRows keptRows, CancellationToken cancellation
) {
    auto kept = Services()->CachingService->Get(cacheKey).Value;
    if (kept && !BeginsWithTabs(*kept->CollectionBySlug)) {
        cacheKey = ParentGroupIdOf(*kept->CollectionBySlug, groupId);
        kept = cacheKey.isEmpty() ? nullptr : Services()->CachingService->Get(cacheKey).Value;
    }
    if (!isParent)
        State()[SelectedCollectionGroupKey] = groupId;
    if (kept)
        co_return RestoreParent(cacheKey, *kept);

    QString parentId = groupId;
    if (!isParent) {
        const auto collection =
            co_await LoadCollectionForGroupIdAsync(groupId, groupId, keptRows, cancellation);
        if (BeginsWithTabs(*collection))
            co_return co_await SetUpParentAsync(collection, cancellation);
        parentId = ParentGroupIdOf(*collection, groupId);
        if (parentId.isEmpty()) {
            childGroupId_ = groupId;
            SetCombinedPageTitle(CollectionTitle());
            co_return collection;
        }
    }
    const Ref<CollectionBySlug> parent =
        co_await Services()->ContentService->GetCompleteCollectionByGroupIdAsync(parentId, cancellation);
    co_return co_await SetUpParentAsync(parent, cancellation);
}

Ref<CollectionBySlug> Nested::RestoreParent(
    const QString& cacheKey, const ContentAssetContainerRestoreData& kept
) {
    Services()->CachingService->Remove(cacheKey); // good for one return
    ShowParent(kept.CollectionBySlug, kept.ContentAssetContainers[0]);
    return kept.CollectionBySlug;
}

Task<Ref<CollectionBySlug>> Nested::SetUpParentAsync(
    Ref<CollectionBySlug> parent, CancellationToken cancellation
) {
    if (!parent || parent->Containers.empty())
        throw ContentNotFoundException();
    const auto firstRow = co_await BuildRowAsync(
        parent->Containers[0],
        parent->CollectionGroup,
        Configuration()->SetBySetIdDefaultPageSize,
        cancellation
    );
    ThrowIfCancelled(cancellation);
    ShowParent(parent, firstRow);
    co_return parent;
}

void Nested::ShowParent(const Ref<CollectionBySlug>& parent, const Ref<ContentAssetContainer>& firstRow) {
    parentCollection_ = parent;
    SetParentCollectionTitle(TitleOf(*parent));
    SetCombinedPageTitle(ParentCollectionTitle());
    for (int i = 0; i < Assets()->Count(); ++i)
        OnAssetsAdded({(*Assets())[i]});
    if (firstRow && firstRow->Kind() == RowKind::Tabs && firstRow->ShouldRender()) {
        const Ref<ContentAsset> tab = ChooseTab(*firstRow);
        SetNestedCollectionContainer(firstRow);
        SetSelectedCollection(tab);
    }
    UpdateContentProperties();
}

Ref<ContentAsset> Nested::ChooseTab(const ContentAssetContainer& tabs) {
    const auto take = [this](const char* key) {
        const Value* found = State().Find(key);
        const QString text = found ? found->ToText() : QString();
        State().Remove(key);
        return text;
    };
    const QString id = take(SelectedCollectionKey);
    const QString groupId = take(SelectedCollectionGroupKey);
    Ref<ContentAsset> first;
    for (int i = 0; i < tabs.Assets()->Count(); ++i) {
        const Ref<ContentAsset> tab = (*tabs.Assets())[i];
        const auto collection = tab->Asset().As<StandardCollection>();
        if (!collection)
            continue;
        if (id.isEmpty() ? !groupId.isEmpty() && GroupIdOf(*collection) == groupId
                         : collection->CollectionId == id)
            return tab;
        if (!first)
            first = tab;
    }
    if (!first)
        throw ContentNotFoundException();
    return first;
}

// ---- The selected tab

Task<> Nested::LoadAsync(CancellationToken cancellation) {
    return LoadSelectedCollectionAsync(cancellation);
}

void Nested::OnPropertyChanged(const QString& name) {
    CollectionViewModelBase::OnPropertyChanged(name);
    if (name == SelectedCollectionProperty && ActivationState() == Ui::Activation::Activated && Selected())
        Detach(ChangeTabAsync(), "Unable to change the tab");
}

// Each tab counts as a page of its own.
Task<> Nested::ChangeTabAsync() {
    const QString id = Selected()->CollectionId;
    const DateTime started = Clock::Now();
    const Caught failure = (co_await Settle(LoadSelectedCollectionAsync(PageToken()))).Failure;
    if (failure.IsFatalOrCanceled())
        failure.Throw();
    if (failure)
        Alert("Failed to load selected collection: " + id, failure);
    TrackPageLoad(started, Clock::Now() - started);
}

Task<> Nested::LoadSelectedCollectionAsync(CancellationToken cancellation) {
    if (!Selected())
        co_return;
    childGroupId_ = GroupIdOf(*Selected());
    if (childGroupId_ != LoadedCollectionGroupId())
        co_await childLoad_.Run(cancellation, [self = Ref(this)](CancellationToken token) {
            return self->LoadChildAsync(token);
        });
    const QString parent = ParentCollectionTitle();
    SetCombinedPageTitle(parent == CollectionTitle() ? parent : parent + " - " + CollectionTitle());
    SelectedCollectionChanged.Raise();
}

Task<> Nested::LoadChildAsync(CancellationToken cancellation) {
    SetCollection(nullptr); // its rows go now
    SetIsProgressIndicationEnabled(true);
    const auto loaded = co_await Settle(
        LoadCollectionForGroupIdAsync(childGroupId_, childGroupId_, KeptRows::AreRefreshed, cancellation)
    );
    ThrowIfCancelled(cancellation); // a newer tab has taken over
    SetIsProgressIndicationEnabled(false);
    UpdateContentProperties();
    if (loaded.Failure)
        loaded.Failure.Throw();
}

void Nested::OnAssetsAdded(const List<Ref<ContentAssetContainer>>& rows) {
    for (const auto& row : rows)
        row->ParentContentClass =
            MemberOf(parentCollection_, &CollectionBySlug::CollectionGroup, &CollectionGroup::ContentClass);
}

void Nested::UpdateContentProperties() {
    CollectionViewModelBase::UpdateContentProperties();
    SetHasTabs(NestedCollectionContainer() && NestedCollectionContainer()->Assets()->Count() > 0);
}

// ---- Leaving

void Nested::OnSaveState(Ui::PageState& state) {
    CollectionViewModelBase::OnSaveState(state);
    if (Selected())
        state[SelectedCollectionKey] = Selected()->CollectionId;
}

// The tabs under the page's key, the rows under that of their own collection.
void Nested::CacheAssetCollectionForNavigation(const QString& key, TimeSpan timeToLive) {
    if (Configuration()->IsCachingEnabled && !key.isEmpty() && NestedCollectionContainer()) {
        const auto kept = New<ContentAssetContainerRestoreData>();
        kept->ContentAssetContainers.Add(NestedCollectionContainer());
        kept->Title = ParentCollectionTitle();
        kept->CollectionBySlug = parentCollection_;
        Services()->CachingService->Add(key, kept, timeToLive);
    }
    CollectionViewModelBase::CacheAssetCollectionForNavigation(childGroupId_, timeToLive);
}

// ---- Reports

QString Nested::PageId() const {
    if (Selected())
        return Selected()->CollectionId;
    return parentCollection_ ? parentCollection_->CollectionId : CollectionViewModelBase::PageId();
}

QString Nested::PageKey() const {
    if (!parentCollection_)
        return CollectionViewModelBase::PageKey();
    const QString parent = MemberOf(parentCollection_->CollectionGroup, &CollectionGroup::Key);
    const QString child = MemberOf(Selected(), &StandardCollection::CollectionGroup, &CollectionGroup::Key);
    return child.isEmpty() ? parent : parent + " - " + child;
}

void Nested::OnTabSelected(Ref<SelectedTabData> data) {
    ReportPageLoad();
    const Values variables{{TrackingKeys::ContentAsset, data->SelectedTab}};
    TrackInteraction(
        TrackingService(),
        TabSelectedEventName(),
        TileElementType::NestedCollectionTab,
        data->SelectedTab,
        CreateContainerTrackingVars(data->TabContainer, variables)
    );
    SetSelectedCollection(data->SelectedTab);
}

void Nested::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    if (std::exchange(isInitialPageLoadTracked_, true)) {
        Reports.WasPageLoadTracked = false; // first: the rows are reported under the new id at once
        SetPageViewId(QUuid::createUuid());
    }
    CollectionViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
}

void Nested::TrackEmptyContentContainerView() {
    if (PconMessagingState() == PconMessaging::ShowPconMessaging)
        TrackContentRestrictionContainer();
    else
        CollectionViewModelBase::TrackEmptyContentContainerView();
}

void Nested::TrackContentRestrictionContainer() {
    Ref<VirtualTileContainer>& container = contentRestrictionContainers_[PageId()];
    if (!container)
        container = MakeEmptyContainer(true);
    ReportSeen(container);
}

Values Nested::CreateTrackingVariables(Values variables) const {
    variables = CollectionViewModelBase::CreateTrackingVariables(std::move(variables));
    if (const QString id = MemberOf(parentCollection_, &CollectionBySlug::CollectionId); !id.isEmpty())
        variables[TrackingKeys::CollectionId] = id;
    if (const auto group = MemberOf(parentCollection_, &CollectionBySlug::CollectionGroup))
        variables[TrackingKeys::CollectionGroupKey] = group->Key;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_NestedCollectionViewModelBase.cpp"
