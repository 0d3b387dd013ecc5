/*
 * Turns a collection of tracking variables into the values of one analytics event, such as a page
 * view, a container view or an interaction. The Create methods gather client, page, container and
 * element data into data_ as the event requires and then move it out, which is why they are called
 * on an expiring helper. Order matters: an embedded button rewrites variables_ before anything
 * reads them, and some later steps overwrite or test keys set earlier. Most gaps in the input are
 * logged and the event is still built, but a container view without its container throws.
 */
#include "BriscaHelper.h"

#include "BriscaStateService.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Strings/LanguageTag.h"
#include "Pryx/Logic/Tracking/BackgroundImageMetadata.h"
#include "Pryx/Logic/Tracking/BackgroundVideoMetadata.h"
#include "Pryx/Logic/Tracking/TrackedGroup.h"

namespace Pryx::Logic {

namespace {
namespace Keys = TrackingKeys;
using Core::LogLevel;

bool IsSame(const QString& one, const QString& other) {
    return one.compare(other, Qt::CaseInsensitive) == 0;
}

// A blank text is logged as an error and the key is left out, so the receiver sees no key instead
// of an empty value.
void SetRequired(Values& data, const QString& key, const QString& text) {
    if (IsBlank(text))
        LogFlaw(
            QString("The value for required parameter '%1' could not be found.").arg(key), LogLevel::Error
        );
    else
        data[key] = text;
}

// An empty address becomes a null value, so the key stays in the event but holds no text.
Value TextOrNull(const QUrl& url) {
    return url.isEmpty() ? Value() : Value(Value(url).ToText());
}

// Callers take an empty result to mean that the asset is not a collection with a usable group.
QString GroupKeyOf(const Ref<KavoAsset>& asset) {
    return MemberOf(
        asset.As<StandardCollection>(), &StandardCollection::CollectionGroup, &CollectionGroup::Key
    );
}

bool IsOfType(const Ref<TileElement>& element, TileElementType type) {
    return element && element->TileElementType == type;
}

// Gives the place in the container's own list, counted from 0, which need not equal the
// PositionIndex of the tile. Both a null container and no match give -1.
template <class Predicate>
int FindPosition(const Ref<VirtualTileContainer>& container, Predicate matches) {
    if (!container)
        return -1;
    const auto found = std::ranges::find_if(container->Elements, matches);
    return found == container->Elements.end() ? -1 : int(found - container->Elements.begin());
}

int GetTileElementPosition(const Ref<VirtualTileContainer>& container, TileElementType type) {
    // A tile that is not a TileElement casts to null, which IsOfType turns down, so mixed
    // containers can be searched.
    return FindPosition(container, [type](const Ref<ITile>& tile) {
        return IsOfType(tile.As<TileElement>(), type);
    });
}

// Depth first, a container before those inside it.
Ref<VirtualTileContainer> FindElementContainer(const Ref<ITileContainer>& container, TileElementType type) {
    if (!container)
        return {};
    // The cast gives null for other kinds of container, and the position is then -1, so a null is
    // not returned from here.
    if (const auto made = container.As<VirtualTileContainer>(); GetTileElementPosition(made, type) >= 0)
        return made;
    for (const auto& inner : container->TileContainers)
        if (const auto found = FindElementContainer(inner, type))
            return found;
    return {};
}

// These two stand for the title they belong to: in first position they can be reported with the
// identity of its asset instead of their own.
bool IsEmbeddedButton(TileElementType type) {
    return type == TileElementType::ContentAssetPlayButton ||
        type == TileElementType::ContentAssetDetailsButton;
}

// The button does something with a title.
bool IsContentButton(TileElementType type) {
    using enum TileElementType;
    // clang-format off
    static constexpr std::array Buttons{
        AddToWatchListButton, ChangeEpisodeButton, JoinTandroButton, JoinStreamButton, LeaveTandroButton,
        PlayButton, PlayNextButton, PlayNextEpisodeButton, PlayTrailerButton, RemoveFromWatchListButton,
        RestartButton, ResumeButton, SeeMoreButton, StartTandroButton, StartStreamButton, VirtualPlayButton,
        ContentAssetPlayButton, ContentAssetDetailsButton, UnlockNowButton, InlineHeroDetailsButton};
    // clang-format on
    return Contains(Buttons, type);
}

// Adds only the keys that fit the kind of asset. Blank values are mostly skipped, so the nulls
// that GetContentKeys has put in beforehand remain.
void AddContentKeys(Values& keys, const Ref<KavoAsset>& asset) {
    SetUnlessBlank(keys, "contentId", asset->ContentId);
    const auto collection = asset.As<StandardCollection>();
    if (const auto media = asset.As<KavoMedia>()) {
        SetUnlessBlank(keys, "programId", media->ProgramId);
        SetUnlessBlank(keys, "mediaId", media->MediaId());
        // Among media, only a video supplies a series id here.
        if (media.As<KavoVideo>())
            SetUnlessBlank(keys, "encodedSeriesId", media->EncodedSeriesId);
        SetUnlessBlank(keys, "encodedFamilyId", media->EncodedFamilyId());
    } else if (const auto series = asset.As<KavoSeries>()) {
        keys["encodedSeriesId"] = series->EncodedSeriesId;
        SetUnlessBlank(keys, "encodedFamilyId", series->EncodedFamilyId());
    } else if (collection && !IsBlank(collection->CollectionId)) {
        keys["collectionId"] = collection->CollectionId;
        const auto& group = collection->CollectionGroup;
        // The tag's type is itself the key: a tag of type "leagueId" fills the leagueId entry that
        // GetContentKeys has prepared.
        if (const auto tag = group ? group->GetContentClassSportTag() : nullptr; tag && !IsBlank(tag->Type))
            keys[tag->Type] = tag->Value;
    } else {
        // A collection with a blank id ends up here too. The contentId set at the top is kept.
        const QString flaw =
            "Unexpected KavoAsset encountered, '%1', unable to create ContentKeys with all required data.";
        LogFlaw(flaw.arg(asset->Type));
    }
}
} // namespace

// The configuration must have its StringValues set, as they are dereferenced here. The variables
// are taken by value because TakeEmbeddedButton later writes to them, and the caller's collection
// must not change with them.
BriscaHelper::BriscaHelper(const Config::BriscaConfiguration& configuration, Values variables)
    : configuration_(configuration),
      words_(*configuration.StringValues),
      vocabulary_(words_),
      variables_(std::move(variables)) {}

// ---- The events

Values BriscaHelper::CreatePageViewVariables(const QString& pageName) && {
    AddClientVariables();
    AddPageVariables(pageName);
    return std::move(data_);
}

Values BriscaHelper::CreateContainerViewVariables(const QString& pageName) && {
    // Read first, so that a missing container, or an object of another type under that key, throws
    // before any data is gathered.
    const auto container = ReadObject<ITileContainer>(variables_, Keys::Container);
    if (!container)
        throw ArgumentFailure(
            "trackingVars", "The 'container' key was not present in the tracking variable collection."
        );
    AddClientVariables();
    AddPageVariables(pageName);
    AddContainerVariables(container);
    if (const auto* elements = VisibleElements())
        data_["elements"] = GetElementViews(*elements);
    data_["elementsPerWidth"] = GetElementsPerWidth(container);
    data_["horizontalPosition"] = container->HorizontalPositionIndex;
    // Comes after AddContainerVariables because it may replace the containerStyle set there with
    // the style of the row that the first tile belongs to.
    AddBackgroundAssetVariables();
    return std::move(data_);
}

Values BriscaHelper::CreateInteractionVariables(
    const QString& pageName, ElementType type, EngagementType engagement, BriscaStateService& state
) && {
    // Has to run first: on success it replaces the container, the visible elements and the button
    // type in variables_, and the steps below read all of these.
    if (TakeEmbeddedButton())
        type = ElementType::Button;
    AddClientVariables();
    AddPageVariables(pageName);
    AddContainerOfInteraction();
    AddElementVariables(type);
    SetUnlessBlank(data_, "interactionType", vocabulary_.GetInteractionTypeValue(engagement));
    data_["interactionId"] = state.GenerateInteractionId();
    return std::move(data_);
}

// Differs from an interaction in that embedded buttons are not looked for. Its inputId comes from
// the same generator as the interaction ids.
Values BriscaHelper::CreateInputVariables(
    const QString& pageName, ElementType type, const QString& inputValue, BriscaStateService& state
) && {
    AddClientVariables();
    AddPageVariables(pageName);
    AddContainerOfInteraction();
    AddElementVariables(type);
    data_["inputType"] = vocabulary_.GetInputTypeValue(type);
    data_["inputValue"] = inputValue;
    data_["inputId"] = state.GenerateInteractionId();
    return std::move(data_);
}

Values BriscaHelper::CreateAppDeepLinkVariables(const QString& pageName) && {
    AddClientVariables();
    AddPageVariables(pageName);
    data_["appDeeplinkId"] = BriscaStateService::GenerateUuid();
    data_["deviceOSVersion"] = Core::EnvironmentHelper::OsVersion();
    // Without a link the referrer key is absent, while an empty link gives a null referrer.
    if (const auto link = Read<QUrl>(variables_, Keys::DeepLink))
        data_["referrer"] = TextOrNull(*link);
    return std::move(data_);
}

// Startup carries no page data, so neither a page name nor a page view id is needed here.
Values BriscaHelper::CreateAppStartupVariables() && {
    AddClientVariables();
    AddDeviceIdVariables(data_, variables_);
    if (const auto id = Read<QString>(variables_, Keys::AppPerformanceId))
        data_["correlationId"] = *id;
    return std::move(data_);
}

// ---- Who reports, and from which page

void BriscaHelper::AddDeviceIdVariables(Values& data, const Values& variables) {
    // Works on its two arguments alone and touches no member, so it can fill any set of values.
    data["platformDeviceIds"] =
        Values{{"MSAI", variables.At(Keys::AdvertisingId)}, {"ASHWID", variables.At(Keys::DeviceId)}};
}

void BriscaHelper::AddClientVariables() {
    SetRequired(data_, "activitySessionId", ReadText(variables_, Keys::ActivitySessionId));
    data_["isAuthenticated"] = Require<bool>(variables_, Keys::IsAuthenticated);
    data_["partner"] = configuration_.Partner;
    data_["platform"] = variables_.At(Keys::ClientPlatform);
    data_["appName"] = configuration_.AppName;
    data_["appVersion"] = variables_.At(Keys::AppVersion);
    // An override wins over the time of the event, and TimeOfEvent is required only when there is
    // none.
    const auto earlier = Read<DateTime>(variables_, Keys::TimeOfEventOverride);
    data_["timestamp"] =
        FormatDateTimeOffset(earlier ? *earlier : Require<DateTime>(variables_, Keys::TimeOfEvent));
    // A group that has no id yet is treated like no group, and the key is left out.
    if (const auto group = ReadObject<TrackedGroup>(variables_, Keys::CurrentTandro); group && group->GroupId)
        data_["groupId"] = *group->GroupId;
    SetUnlessBlank(data_, "adobeMID", ReadText(variables_, Keys::AdobeMid));
}

void BriscaHelper::AddPageVariables(const QString& pageName) {
    // Pages without an id or key of their own are reported under their name.
    const auto orPageName = [&](const char* key) {
        const QString text = ReadText(variables_, key);
        return text.isEmpty() ? pageName : text;
    };
    const auto viewId = Read<QUuid>(variables_, Keys::PageViewId);
    data_["pageName"] = pageName;
    // A missing view id is passed on as empty text, so that SetRequired logs it and omits the key.
    SetRequired(data_, "pageViewId", viewId ? viewId->toString(QUuid::WithoutBraces) : QString());
    data_["pageId"] = orPageName(Keys::PageId);
    data_["pageKey"] = orPageName(Keys::PageKey);
    AddExperimentTokens();

    // These pages show content, and have not said which.
    const auto& names = *words_.PageNames;
    const List<QString> contentPages{
        names.CollectionPage, names.MovieDetailsPageName, names.SeriesDetailsPageName
    };
    // With no PageId the lookup falls back to the page name and so equals it, which marks the page
    // as unidentified. A collection page tracked with its own id passes, while one without gets
    // the error word as both id and key.
    if (Contains(contentPages, pageName, Qt::CaseInsensitive) && IsSame(orPageName(Keys::PageId), pageName)) {
        LogFlaw(QString("Invalid page data encountered for '%1'. Reporting this as an error to BRISCA.")
                    .arg(pageName));
        data_["pageId"] = data_["pageKey"] = words_.Error;
    }
}

// Takes a list or a single text and stores a list in either case: "a" becomes ["a"]. Returns false
// and sets nothing for other values, which AddContainerVariables uses to notice missing tokens.
bool BriscaHelper::AddExperimentTokens() {
    const Value tokens = ValueOf(variables_, Keys::ExperimentTokens);
    if (!tokens.ToList() && !tokens.As<QString>())
        return false;
    data_["experimentKeys"] = tokens.ToList() ? tokens : Value(Value::Items{tokens});
    return true;
}

// ---- Containers

void BriscaHelper::AddContainerVariables(const Ref<ITileContainer>& container) {
    const QString key = vocabulary_.GetContainerKey(*container);
    data_["containerType"] = vocabulary_.GetContainerType(container);
    SetUnlessBlank(data_, "xContentTransactionId", ReadText(variables_, Keys::ContentTransactionId));
    data_["containerViewId"] = container->ContainerViewId().toString(QUuid::WithoutBraces);
    data_["containerKey"] = key;
    // The call stands first in the condition so that the tokens are stored for every container.
    // Only containers named in the configuration are logged when there are none.
    if (!AddExperimentTokens() &&
        Contains(configuration_.ExperimentTokenContainers, key, Qt::CaseInsensitive))
        LogFlaw(
            "The container '" + key + "' does not have experiment tokens when they were expected.",
            LogLevel::Error
        );
    data_["verticalPosition"] = container->PositionIndex;
    // A container that is not a row itself borrows the data of its parent row. The parent is held
    // weakly, so it may be gone, and then no row data is added.
    if (const auto row = container.As<ContentAssetContainer>())
        AddRowVariables(*row);
    else if (const auto parent = container->ParentContainer.Lock().As<ContentAssetContainer>())
        AddRowVariables(*parent);
}

void BriscaHelper::AddRowVariables(const ContentAssetContainer& row) {
    if (!row.LayoutSet()) // the results of a search are only laid out like a row of the service
        return;
    SetUnlessBlank(data_, "containerStyle", row.Style());
    const auto content = ReadObject<Config::ContentConfiguration>(variables_, Keys::ContentConfiguration);
    // Only a row whose style matches this configured key, ignoring case, reports its title as the
    // seed.
    if (!content || !IsSame(row.Style(), content->BecauseYouSetKey))
        return;
    const auto language = Read<QString>(variables_, Keys::Language);
    data_["bywSeedTitle"] = Values{
        {"contentTitle", row.Title()}, {"language", language ? GetPryxLanguageTag(*language) : QString()}
    };
}

// Prefers the tracked container, then the parent of the pressed tile. With neither, the event is
// given a shelf with a newly generated id, and has no container key or position.
void BriscaHelper::AddContainerOfInteraction() {
    auto container = ReadObject<ITileContainer>(variables_, Keys::Container);
    if (const auto tile = ReadObject<ContentAsset>(variables_, Keys::ContentAsset); tile && !container)
        container = tile->ParentContainer();
    if (container)
        return AddContainerVariables(container);
    data_["containerType"] = words_.ContainerTypes->Shelf;
    data_["containerViewId"] = BriscaStateService::GenerateUuid();
}

void BriscaHelper::AddBackgroundAssetVariables() {
    const auto container = VirtualContainer();
    // Only a virtual container whose first element is a content tile reports a background;
    // otherwise nothing is added.
    const auto tile =
        container && !container->Elements.empty() ? container->Elements[0].As<ContentAsset>() : nullptr;
    if (!tile)
        return;
    if (const auto video = container->BackgroundMetadata.As<BackgroundVideoMetadata>()) {
        data_["backgroundAsset"] = TextOrNull(video->BackgroundVideoUri);
        data_["backgroundAssetType"] = words_.BackgroundAssetTypes->Video;
    } else if (const auto image = container->BackgroundMetadata.As<BackgroundImageMetadata>()) {
        data_["backgroundAsset"] = TextOrNull(image->BackgroundImageUri);
        data_["backgroundAssetType"] = words_.BackgroundAssetTypes->Image;
    }
    // Assigned without a test for blank, so it replaces an earlier containerStyle in every case
    // where the tile has a row.
    if (const auto row = tile->ParentContainer().As<ContentAssetContainer>())
        data_["containerStyle"] = row->Style();
}

int BriscaHelper::GetElementsPerWidth(const Ref<ITileContainer>& container) const {
    const auto row = container.As<ContentAssetContainer>();
    const auto made = container.As<VirtualTileContainer>();
    // A container that is neither a row nor a virtual one counts as a grid, so the checks below
    // deal with rows and virtual containers only.
    const bool isGrid = (row && row->Kind() == RowKind::Grid) ||
        (made && made->Kind == VirtualContainerKind::ItemsWrapGrid) || (!row && !made); // the last: a season
    if (isGrid)
        return Read<int>(variables_, Keys::ElementsPerRow).value_or(container->NumberOfColumns());
    if (container->TileContainerType == TileContainerType::Episodes)
        return 1;
    // A width fixed by the container comes before what is visible.
    if (made && made->ElementsPerWidth)
        return *made->ElementsPerWidth;
    // Required only at this point, so grids, episode lists and containers with a fixed width need
    // not supply the visible range.
    const int first = Require<int>(variables_, Keys::FirstVisibleIndex);
    const int last = Require<int>(variables_, Keys::LastVisibleIndex);
    // Both ends count: 2 to 6 gives 5. An index of -1 on either side means that nothing is visible
    // and gives 0.
    return first == -1 || last == -1 ? 0 : last - first + 1;
}

// An element that ViewOf does not recognise is logged and skipped. The others keep their own
// index, so the list may be shorter than its input and show a gap in the numbers.
Value::Items BriscaHelper::GetElementViews(const Value::Items& elements) const {
    auto views = Value::Items::Empty();
    for (const Value& element : elements)
        if (const auto view = ViewOf(element))
            views.Add(Values{
                {"id", view->Element.Id},
                {"idType", view->Element.Type},
                {"name", view->Name},
                {"index", view->Index},
                {"mediaFormatType", view->MediaFormatType},
            });
        else
            LogFlaw(
                QString("Unexpected element encountered in the elements array, '%1'").arg(element.ToText())
            );
    return views;
}

std::optional<BriscaHelper::ElementView> BriscaHelper::ViewOf(const Value& element) const {
    const auto tile = element.To<ITile>();
    // Tried before the button and search term cases, so anything that yields an asset and is a
    // tile is reported as that asset. A blank type is replaced by the word for not applicable.
    if (const auto asset = AssetOf(element); asset && tile)
        return ElementView{
            .Element = Identify(asset),
            .Index = tile->PositionIndex,
            .MediaFormatType = IsBlank(asset->Type) ? words_.NotApplicable : asset->Type,
        };
    if (const auto button = element.To<TileElement>())
        return ViewOfButton(*button);
    if (element.To<SuggestedSearchTerm>())
        return ElementView{
            .Element = {tile->Id(), words_.ElementIdTypes->SuggestedSearchTerm},
            .Index = tile->PositionIndex,
            .MediaFormatType = words_.NotApplicable,
        };
    // No view tells GetElementViews to log the element.
    return {};
}

BriscaHelper::ElementView BriscaHelper::ViewOfButton(const TileElement& element) const {
    const TileElementType type = element.TileElementType;
    const auto container = VirtualContainer();
    const bool isOfHero =
        container && container->Kind == VirtualContainerKind::SingleHero && container->Asset;
    // Starts with the type and index that hold for all buttons; the branches below supply the id,
    // and only some of them a name.
    ElementView view{
        .Element = {.Type = vocabulary_.GetElementIdType(type)},
        .Index = element.PositionIndex,
        .MediaFormatType = IsContentButton(type) ? GetMediaFormatType() : words_.NotApplicable,
    };
    // The first play or details button of a hero is reported as the hero's title: for a film, its
    // family id and the matching id type. The same button at index 1 keeps its own name and id.
    if (view.Index == 0 && IsEmbeddedButton(type) && isOfHero) {
        view.Element = Identify(container->Asset);
    } else if (type == TileElementType::UnlockNowButton) {
        view.Element.Id = Read<QString>(variables_, Keys::ProductSku).value_or("");
    } else if (type == TileElementType::SearchCategoryButton) {
        view.Element.Id = element.Id();
    } else {
        view.Name = vocabulary_.GetElementName(type);
        view.Element.Id = vocabulary_.GetElementId(element);
    }
    // Comes last to override the type chosen above. Comparing with false means that an unset value
    // leaves the type alone.
    if (type == TileElementType::JoinStreamButton &&
        Read<bool>(variables_, Keys::CanJoinVideoPlayback) == false)
        view.Element.Type = words_.ElementIdTypes->Invisible;
    return view;
}

// ---- The element that the user has acted on

// A press on a button inside a tile counts for that button and its container.
bool BriscaHelper::TakeEmbeddedButton() {
    const auto tile = ReadObject<ContentAsset>(variables_, Keys::ContentAsset);
    // A tile without a command source was pressed as a whole, so the event stays one for the tile.
    if (!tile || !tile->CommandSource)
        return false;
    // Any source other than the play button is taken as the details button.
    const TileElementType button = tile->CommandSource == CommandSource::EmbeddedPlayButton
        ? TileElementType::ContentAssetPlayButton
        : TileElementType::ContentAssetDetailsButton;
    const auto container = FindElementContainer(tile->ParentContainer(), button);
    // variables_ is still untouched here, so returning false leaves the event as it was tracked.
    if (!container)
        return false;
    auto elements = Value::Items::Empty();
    for (const Ref<ITile>& element : container->Elements)
        elements.Add(element);
    // These entries are replaced together, so that GetElementIndex looks for the button among its
    // siblings and not among the tiles of the row.
    variables_[Keys::TileElementType] = button;
    variables_[Keys::Container] = container;
    variables_[Keys::VisibleElements] = elements;
    // For a hero, the later steps then take title, format and content keys from its asset instead
    // of from the pressed tile.
    if (container->Kind == VirtualContainerKind::SingleHero && container->Asset)
        variables_[Keys::ContentAsset] = container->Asset;
    return true;
}

void BriscaHelper::AddElementVariables(ElementType type) {
    using enum ElementType;
    SetRequired(data_, "elementType", vocabulary_.GetElementTypeValue(type));
    const auto button = Read<TileElementType>(variables_, Keys::TileElementType);
    // These four types are identified by what they show, even when a button type was tracked with
    // them.
    if (button &&
        !Contains(std::array{Tile, SearchTermButton, NestedCollectionTab, SearchCategoryButton}, type))
        AddButtonIdVariables(type, *button);
    else
        AddElementIdVariables(type);
    data_["mediaFormatType"] = GetMediaFormatType();
    // Must follow the id step, because it adds an elementIndex only when that step has set none.
    AddContentTypeVariables(type);
    data_["contentKeys"] = GetContentKeys();
}

void BriscaHelper::AddButtonIdVariables(ElementType type, TileElementType button) {
    const QString name = vocabulary_.GetElementName(button);
    const auto tile = ReadObject<ITile>(variables_, Keys::Tile);
    data_["elementIdType"] = vocabulary_.GetElementIdType(type, button);
    // Judges by the place in the container's list and by the tracked asset, whereas ViewOfButton
    // goes by PositionIndex and asks for a hero container.
    if (IsEmbeddedButton(button) && GetTileElementPosition(VirtualContainer(), button) == 0 && Asset()) {
        AddIdentity(Identify(Asset()));
    } else if (button == TileElementType::UnlockNowButton) {
        // Without a product the id is empty text, not absent.
        data_["elementId"] = Read<QString>(variables_, Keys::ProductSku).value_or("");
    } else if (const bool isProfile = button == TileElementType::ProfileButton && tile;
               isProfile || !name.isEmpty()) {
        // A profile button is identified by its tile, since the name alone would not tell profiles
        // apart. Other buttons use their name as both id and name, and those without a name get
        // neither.
        data_["elementId"] = isProfile ? tile->Id() : name;
        data_["elementName"] = name;
    }
    // A deep link was not pressed anywhere on the page, so it is given -1 without a search.
    data_["elementIndex"] = type == ElementType::DeepLink ? -1 : GetElementIndex();
}

void BriscaHelper::AddElementIdVariables(ElementType type) {
    const auto suggestion = ReadObject<SuggestedSearchTerm>(variables_, Keys::SearchSuggestion);
    const auto category = ReadObject<TileElement>(variables_, Keys::Tile);
    // A search term without its suggestion falls through to the cases below and may still be
    // identified by its asset.
    if (type == ElementType::SearchTermButton && suggestion) {
        AddIdentity({suggestion->Id(), words_.ElementIdTypes->SuggestedSearchTerm});
        data_["elementIndex"] = suggestion->PositionIndex;
    } else if (type == ElementType::SearchCategoryButton && category) {
        AddIdentity({category->Id(), words_.ElementIdTypes->Button});
        // Counts places in the container, matching by id, and gives -1 if the category is not in
        // it or the container is not a virtual one.
        data_["elementIndex"] = FindPosition(VirtualContainer(), [&](const Ref<ITile>& tile) {
            return tile->Id() == category->Id();
        });
    } else if (type == ElementType::DeepLink) {
        AddDeepLinkElementIdVariables();
    } else if (const auto asset = Asset()) {
        // Sets no index; AddContentTypeVariables finds it later from the visible elements.
        AddIdentity(Identify(asset));
    } else if (!ReadObject<UpNextContent>(variables_, Keys::ContentAsset)) {
        LogFlaw(
            QString("Unexpected element encountered, unable to set element ID data, '%1'").arg(NameOf(type))
        );
    }
}

void BriscaHelper::AddDeepLinkElementIdVariables() {
    const QString& invisible = words_.ElementIdTypes->Invisible;
    // Both conditions are needed for the play name: the video page, and a container that holds the
    // virtual play button. The id type is invisible in either case.
    const bool plays = Read<NavigationPage>(variables_, Keys::CurrentPage) == NavigationPage::VideoPage &&
        GetTileElementPosition(VirtualContainer(), TileElementType::VirtualPlayButton) >= 0;
    AddIdentity({plays ? words_.ElementNames->Play : invisible, invisible});
}

void BriscaHelper::AddIdentity(const Identity& identity) {
    data_["elementId"] = identity.Id;
    data_["elementIdType"] = identity.Type;
}

void BriscaHelper::AddContentTypeVariables(ElementType type) {
    // A missing content or program type is reported as "other", so the two keys appear together.
    const auto add = [this](std::optional<ProgramContentType> content, std::optional<ProgramType> program) {
        data_["contentType"] = content ? vocabulary_.GetContentType(*content) : words_.ContentTypes->Other;
        data_["programType"] = program ? vocabulary_.GetProgramType(*program) : words_.ProgramTypes->Other;
    };
    const auto asset = Asset();
    if (const auto media = asset.As<KavoMedia>()) {
        add(media->ProgramContentType, media->ProgramType);
    } else if (const auto next = ReadObject<UpNextContent>(variables_, Keys::ContentAsset)) {
        add(next->ProgramContentType, next->ProgramType);
    } else {
        // No asset, a series or a collection with a group key have no program types to report,
        // which is normal and gives "other" twice. Any other asset is logged, and gets the two
        // keys only for a deep link.
        const bool isKnown = !asset || asset.As<KavoSeries>() || !IsBlank(GroupKeyOf(asset));
        if (!isKnown)
            LogFlaw(QString("Unexpected KavoAsset encountered, '%1'").arg(asset->Type));
        if (isKnown || type == ElementType::DeepLink)
            add({}, {});
    }
    // An index already stored counts even if it is -1, so a failed button search is not repeated
    // for the asset.
    if (asset && !data_.Find("elementIndex") && type != ElementType::DeepLink)
        data_["elementIndex"] = GetAssetIndex(*asset);
}

int BriscaHelper::GetElementIndex() const {
    // An explicit index wins before the visible elements are needed at all.
    if (const auto index = Read<int>(variables_, Keys::ElementIndexOverride))
        return *index;
    const auto* elements = VisibleElements();
    if (!elements) {
        LogFlaw("The visible elements were not available to find the element index.", LogLevel::Error);
        return -1;
    }
    // A tracked tile knows its own position, but this is reached only when there are visible
    // elements; without them the result is -1 even for such a tile.
    if (const auto tile = ReadObject<TileElement>(variables_, Keys::Tile))
        return tile->PositionIndex;
    const auto type = Require<TileElementType>(variables_, Keys::TileElementType);
    // Only the type is compared, so of two buttons of the same type the first one is reported.
    for (const Value& element : *elements)
        if (const auto button = element.To<TileElement>(); IsOfType(button, type))
            return button->PositionIndex;
    LogFlaw("The element could not be found in the visible elements.");
    return -1;
}

int BriscaHelper::GetAssetIndex(const KavoAsset& asset) const {
    const auto* elements = VisibleElements();
    if (!elements) {
        LogFlaw("The visible elements were not available to find the asset index.", LogLevel::Error);
        return -1;
    }
    const auto pressed = ReadObject<ITile>(variables_, Keys::ContentAsset); // two may show the same title
    const QString id = pressed ? pressed->Id() : asset.Id();
    for (const Value& element : *elements) {
        const auto tile = element.To<ITile>();
        // Both sides must use the same kind of id: tile against tile when a tile was pressed,
        // otherwise asset against asset.
        if (const auto shown = AssetOf(element); shown && tile && (pressed ? tile->Id() : shown->Id()) == id)
            return tile->PositionIndex;
    }
    LogFlaw("The asset could not be found in the visible elements.");
    return -1;
}

// The asset must not be null. The order decides the id: a film by its family, a series by its
// series id, a grouped collection by its group key, and the rest by contentId, which includes
// videos that are not films.
BriscaHelper::Identity BriscaHelper::Identify(const Ref<KavoAsset>& asset) const {
    const auto& types = *words_.ElementIdTypes;
    if (const auto video = asset.As<KavoVideo>(); video && video->ProgramType == ProgramType::Movie)
        return {video->EncodedFamilyId(), types.EncodedFamilyId};
    if (const auto series = asset.As<KavoSeries>())
        return {series->EncodedSeriesId, types.EncodedSeriesId};
    if (const QString key = GroupKeyOf(asset); !key.isEmpty())
        return {key, types.CollectionGroupKey};
    return {asset->ContentId, types.ContentId};
}

QString BriscaHelper::GetMediaFormatType() const {
    if (const auto asset = Asset())
        return asset->Type;
    // Up-next content lies under the same key as an asset, so it is tried next, before the asset
    // of the container.
    if (const auto next = ReadObject<UpNextContent>(variables_, Keys::ContentAsset))
        return next->Type;
    const auto container = VirtualContainer();
    return container && container->Asset ? container->Asset->Type : words_.NotApplicable;
}

Values BriscaHelper::GetContentKeys() const {
    Values keys;
    // Lists these keys as null first, so that they are in the event whatever kind of content
    // follows.
    for (const char* key :
         {"contentId",
          "encodedSeriesId",
          "encodedFamilyId",
          "mediaId",
          "collectionId",
          "sportId",
          "leagueId",
          "teamId"})
        keys[key] = {};
    if (const auto asset = Asset()) {
        AddContentKeys(keys, asset);
    } else if (const auto next = ReadObject<UpNextContent>(variables_, Keys::ContentAsset)) {
        SetUnlessBlank(keys, "contentId", next->ContentId);
        SetUnlessBlank(keys, "encodedSeriesId", next->EncodedSeriesId);
        SetUnlessBlank(keys, "encodedFamilyId", next->EncodedFamilyId);
        SetUnlessBlank(keys, "mediaId", next->MediaId);
    } else {
        // With no title, the tracked collection id takes the place of the null, even when its text
        // is empty.
        keys["collectionId"] = ReadText(variables_, Keys::CollectionId);
    }
    return keys;
}

// Gives null if the tracked object yields no asset. Several callers then read the same key again
// as UpNextContent, so null does not mean that nothing was tracked.
Ref<KavoAsset> BriscaHelper::Asset() const {
    return AssetOf(ValueOf(variables_, Keys::ContentAsset));
}

// Null for a container of another kind as well, which the position searches turn into -1.
Ref<VirtualTileContainer> BriscaHelper::VirtualContainer() const {
    return ReadObject<VirtualTileContainer>(variables_, Keys::Container);
}

// Points into variables_, so the result must not be kept across a change to that entry. Null means
// no list was tracked, which differs from an empty list.
const Value::Items* BriscaHelper::VisibleElements() const {
    const Value* elements = variables_.Find(Keys::VisibleElements);
    return elements ? elements->ToList() : nullptr;
}

} // namespace Pryx::Logic
