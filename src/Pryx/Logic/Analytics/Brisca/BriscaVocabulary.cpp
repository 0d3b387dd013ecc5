/*
 * Looks up the configured texts for the enum values that events have to name. Constexpr tables
 * pair a key with a member of a word family, and the methods pass a table with its family from
 * words_ to one of two helpers. Find tells its caller that a row is missing, so that the caller
 * can pick a fallback, while Translate logs the gap. For container types and element ID types some
 * rules run before the table, so a row there counts only if no earlier rule has answered.
 */
#include "BriscaVocabulary.h"

#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"

namespace Pryx::Logic {

namespace {
using namespace Config;

// One row of a table: an enum value and the place of its text within a family. Holding a pointer
// to member instead of the text lets the tables be constexpr although the texts come from the
// configuration at run time.
template <class Enum, class Family>
struct Word {
    Enum Key;
    QString Family::* Member;
};

// Arrows, toggles, tabs and search buttons report as plain buttons, so this word alone can't tell
// them apart. The table covers every value of ElementType; a value added to the enum needs a row
// here too, or its type is sent as an empty text.
constexpr Word<ElementType, BriscaElementTypes> ElementTypeWords[]{
    {ElementType::Button, &BriscaElementTypes::Button},
    {ElementType::ArrowPrevious, &BriscaElementTypes::Button},
    {ElementType::ArrowNext, &BriscaElementTypes::Button},
    {ElementType::ArrowDown, &BriscaElementTypes::Button},
    {ElementType::ArrowUp, &BriscaElementTypes::Button},
    {ElementType::ToggleButton, &BriscaElementTypes::Button},
    {ElementType::SearchTermButton, &BriscaElementTypes::Button},
    {ElementType::NestedCollectionTab, &BriscaElementTypes::Button},
    {ElementType::SearchCategoryButton, &BriscaElementTypes::Button},
    {ElementType::VirtualButton, &BriscaElementTypes::Invisible},
    {ElementType::DeepLink, &BriscaElementTypes::Invisible},
    {ElementType::Tile, &BriscaElementTypes::Tile},
    {ElementType::MenuItem, &BriscaElementTypes::MenuItem},
    {ElementType::BackgroundVideo, &BriscaElementTypes::BackgroundVideo},
    {ElementType::TextDetail, &BriscaElementTypes::TextDetail},
    {ElementType::InputForm, &BriscaElementTypes::InputForm},
};

constexpr Word<EngagementType, BriscaInteractionTypes> InteractionTypeWords[]{
    {EngagementType::Select, &BriscaInteractionTypes::Select},
    {EngagementType::Input, &BriscaInteractionTypes::Input},
    {EngagementType::DeepLink, &BriscaInteractionTypes::DeepLink},
    {EngagementType::Focus, &BriscaInteractionTypes::Focus},
    {EngagementType::Scroll, &BriscaInteractionTypes::Scroll},
    {EngagementType::Autoplay, &BriscaInteractionTypes::AutoPlay},
    {EngagementType::GuestAutoplay, &BriscaInteractionTypes::GuestAutoPlay},
};

// Shares its key type with ElementTypeWords but holds only two elements, so asking for another
// one, such as Tile, logs a gap. ToggleButton has a word of its own here although its element type
// is that of a button.
constexpr Word<ElementType, BriscaInputTypes> InputTypeWords[]{
    {ElementType::InputForm, &BriscaInputTypes::InputForm},
    {ElementType::ToggleButton, &BriscaInputTypes::Toggle},
};

// Lists only the exceptions, since GetElementIdType answers with the button word when no row
// matches. An ordinary button needs no row; an element of another sort must get one, because its
// absence raises no warning.
constexpr Word<TileElementType, BriscaElementIdTypes> ElementIdTypeWords[]{
    {TileElementType::SearchInputForm, &BriscaElementIdTypes::InputForm},
    {TileElementType::PinCodeControl, &BriscaElementIdTypes::InputForm},
    {TileElementType::PasswordInput, &BriscaElementIdTypes::InputForm},
    {TileElementType::EmailInput, &BriscaElementIdTypes::InputForm},
    {TileElementType::VirtualPlayButton, &BriscaElementIdTypes::Invisible},
    {TileElementType::ProfileButton, &BriscaElementIdTypes::ProfileId},
    {TileElementType::UnlockNowButton, &BriscaElementIdTypes::ProductSku},
};

// Serves both GetElementName and GetElementId, so a changed row alters both values. Keys may share
// a member: PlayButton, PlayNextButton, VirtualPlayButton and ContentAssetPlayButton all give
// Play. Unlike in ElementIdTypeWords, a missing row is treated as a gap and logged.
constexpr Word<TileElementType, BriscaElementNames> ElementNameWords[]{
    {TileElementType::AddToWatchListButton, &BriscaElementNames::AddToWatchList},
    {TileElementType::DetailsTab, &BriscaElementNames::Details},
    {TileElementType::EpisodesTab, &BriscaElementNames::Episodes},
    {TileElementType::ExtrasTab, &BriscaElementNames::Extras},
    {TileElementType::JoinTandroButton, &BriscaElementNames::JoinTandro},
    {TileElementType::JoinStreamButton, &BriscaElementNames::JoinTandroStream},
    {TileElementType::LeaveTandroButton, &BriscaElementNames::LeaveTandro},
    {TileElementType::PlayButton, &BriscaElementNames::Play},
    {TileElementType::PlayNextButton, &BriscaElementNames::Play},
    {TileElementType::VirtualPlayButton, &BriscaElementNames::Play},
    {TileElementType::ContentAssetPlayButton, &BriscaElementNames::Play},
    {TileElementType::PlayNextEpisodeButton, &BriscaElementNames::PlayNextEpisode},
    {TileElementType::PlayTrailerButton, &BriscaElementNames::PlayTrailer},
    {TileElementType::RemoveFromWatchListButton, &BriscaElementNames::RemoveFromWatchList},
    {TileElementType::RestartButton, &BriscaElementNames::Restart},
    {TileElementType::ResumeButton, &BriscaElementNames::Resume},
    {TileElementType::SearchInputForm, &BriscaElementNames::Search},
    {TileElementType::SeeMoreButton, &BriscaElementNames::SeeMore},
    {TileElementType::StartTandroButton, &BriscaElementNames::StartTandro},
    {TileElementType::StartStreamButton, &BriscaElementNames::StartTandroStream},
    {TileElementType::SuggestedTab, &BriscaElementNames::Suggested},
    {TileElementType::OkButton, &BriscaElementNames::Ok},
    {TileElementType::NotNowButton, &BriscaElementNames::NotNow},
    {TileElementType::EditProfilesButton, &BriscaElementNames::EditProfile},
    {TileElementType::AddProfileButton, &BriscaElementNames::AddProfile},
    {TileElementType::ProfileButton, &BriscaElementNames::Profile},
    {TileElementType::PinCodeControl, &BriscaElementNames::ProfilePin},
    {TileElementType::ContentRestrictionText, &BriscaElementNames::ContentRestriction},
    {TileElementType::StartQuillonPlusButton, &BriscaElementNames::StartQuillonPlus},
    {TileElementType::LicensePlateText, &BriscaElementNames::LicensePlate},
    {TileElementType::PasswordInput, &BriscaElementNames::PasswordInput},
    {TileElementType::ConfirmButton, &BriscaElementNames::Confirm},
    {TileElementType::ArrowUpButton, &BriscaElementNames::ArrowUp},
    {TileElementType::ArrowDownButton, &BriscaElementNames::ArrowDown},
    {TileElementType::ContinueButton, &BriscaElementNames::Continue},
    {TileElementType::ToggleOnButton, &BriscaElementNames::ToggleOn},
    {TileElementType::ToggleOffButton, &BriscaElementNames::ToggleOff},
    {TileElementType::SaveButton, &BriscaElementNames::Save},
    {TileElementType::UrlText, &BriscaElementNames::UrlShown},
    {TileElementType::ChangeButton, &BriscaElementNames::Change},
    {TileElementType::SkipButton, &BriscaElementNames::Skip},
    {TileElementType::ForgotPasswordButton, &BriscaElementNames::ForgotPassword},
    {TileElementType::ChangeEmailButton, &BriscaElementNames::ChangeEmail},
    {TileElementType::ChangePasswordButton, &BriscaElementNames::ChangePassword},
    {TileElementType::LogOutAllDevicesButton, &BriscaElementNames::LogOutAllDevices},
    {TileElementType::LogOutButton, &BriscaElementNames::LogOut},
    {TileElementType::ShowPasswordButton, &BriscaElementNames::ShowPasswordButton},
    {TileElementType::EmailInput, &BriscaElementNames::EmailInput},
    {TileElementType::ContentAssetDetailsButton, &BriscaElementNames::DetailsButton},
    {TileElementType::InlineHeroDetailsButton, &BriscaElementNames::DetailsButton},
    {TileElementType::AgreeAndContinueButton, &BriscaElementNames::AgreeAndContinueButton},
    {TileElementType::LogInButton, &BriscaElementNames::LogIn},
    {TileElementType::SignUpButton, &BriscaElementNames::SignUp},
    {TileElementType::CompleteSubscription, &BriscaElementNames::CompleteSubscription},
    {TileElementType::RestartSubscription, &BriscaElementNames::RestartSubscription},
    {TileElementType::ContentUnavailableText, &BriscaElementNames::ContentUnavailable},
    {TileElementType::AppSettingsButton, &BriscaElementNames::AppSettings},
    {TileElementType::AccountSettingsButton, &BriscaElementNames::Account},
    {TileElementType::HelpButton, &BriscaElementNames::Help},
    {TileElementType::LegalButton, &BriscaElementNames::LegalCenter},
    {TileElementType::VersionsTab, &BriscaElementNames::Versions},
};

// Of virtual containers; all others are shelves.
constexpr Word<TileContainerType, BriscaContainerTypes> ContainerTypeWords[]{
    {TileContainerType::DetailsCallToAction, &BriscaContainerTypes::MenuList},
    {TileContainerType::DetailsMenu, &BriscaContainerTypes::MenuList},
    {TileContainerType::TandroCallToAction, &BriscaContainerTypes::MenuList},
    {TileContainerType::SearchCategories, &BriscaContainerTypes::MenuList},
    {TileContainerType::SearchForm, &BriscaContainerTypes::Form},
    {TileContainerType::OnboardingPasswordCta, &BriscaContainerTypes::Form},
    {TileContainerType::VideoPlayer, &BriscaContainerTypes::VideoPlayer},
    {TileContainerType::VideoPlayerUpNext, &BriscaContainerTypes::VideoPlayer},
    {TileContainerType::MessagePageCallToAction, &BriscaContainerTypes::CtaButton},
    {TileContainerType::SettingsCallToAction, &BriscaContainerTypes::CtaButton},
    {TileContainerType::ContentRestrictionCallToAction, &BriscaContainerTypes::CtaButton},
    {TileContainerType::TandroModal, &BriscaContainerTypes::CtaButton},
    {TileContainerType::AgeVerificationModal, &BriscaContainerTypes::CtaButton},
    {TileContainerType::LicensePlateSuccessCallToAction, &BriscaContainerTypes::CtaButton},
    {TileContainerType::LicensePlatePasswordConfirmation, &BriscaContainerTypes::CtaButton},
    {TileContainerType::SetProfileMaturity, &BriscaContainerTypes::CtaButton},
    {TileContainerType::MaturityReminder, &BriscaContainerTypes::CtaButton},
    {TileContainerType::OnboardingCta, &BriscaContainerTypes::CtaButton},
    {TileContainerType::AccountCallToAction, &BriscaContainerTypes::CtaButton},
    {TileContainerType::ActivationErrorMessage, &BriscaContainerTypes::Overlay},
    {TileContainerType::PconRestrictedErrorMessage, &BriscaContainerTypes::Overlay},
    {TileContainerType::LicensePlate, &BriscaContainerTypes::LicensePlateCode},
    {TileContainerType::LicensePlateCode, &BriscaContainerTypes::LicensePlateCode},
    {TileContainerType::NavigationButton, &BriscaContainerTypes::NavigationButton},
    {TileContainerType::OffDevicePurchase, &BriscaContainerTypes::Text},
    {TileContainerType::ContentRestricted, &BriscaContainerTypes::Text},
    {TileContainerType::ContentUnavailable, &BriscaContainerTypes::Text},
    {TileContainerType::InteractiveHeroFeaturedAreaImage, &BriscaContainerTypes::Hero},
    {TileContainerType::InteractiveHeroFeaturedAreaVideo, &BriscaContainerTypes::Hero},
    {TileContainerType::HeroInlineDetailsCta, &BriscaContainerTypes::Hero},
};

// Gives containers a configured key in place of their own ID. A type without a row is no error, as
// GetContainerKey then uses the ID. Types may share a key and still differ in container type:
// LicensePlate and LicensePlateSuccessCallToAction have the same key, but only the second is
// listed as a CtaButton.
constexpr Word<TileContainerType, BriscaContainerKeys> ContainerKeyWords[]{
    {TileContainerType::DetailsCallToAction, &BriscaContainerKeys::DetailsCta},
    {TileContainerType::ContentRestrictionCallToAction, &BriscaContainerKeys::DetailsCta},
    {TileContainerType::HeroInlineDetailsCta, &BriscaContainerKeys::DetailsCta},
    {TileContainerType::DetailsMenu, &BriscaContainerKeys::DetailsMenu},
    {TileContainerType::SearchForm, &BriscaContainerKeys::SearchForm},
    {TileContainerType::SearchResults, &BriscaContainerKeys::SearchResults},
    {TileContainerType::VideoPlayer, &BriscaContainerKeys::VideoPlayer},
    {TileContainerType::VideoPlayerUpNext, &BriscaContainerKeys::UpNext},
    {TileContainerType::Related, &BriscaContainerKeys::Related},
    {TileContainerType::Extras, &BriscaContainerKeys::Extras},
    {TileContainerType::Episodes, &BriscaContainerKeys::Episodes},
    {TileContainerType::TandroCallToAction, &BriscaContainerKeys::TandroCta},
    {TileContainerType::SettingsCallToAction, &BriscaContainerKeys::SettingsCta},
    {TileContainerType::PconRestrictedErrorMessage, &BriscaContainerKeys::PconRestrictedErrorMessage},
    {TileContainerType::TandroModal, &BriscaContainerKeys::TandroModal},
    {TileContainerType::AgeVerificationModal, &BriscaContainerKeys::AgeVerificationModal},
    {TileContainerType::LicensePlateSuccessCallToAction, &BriscaContainerKeys::LicensePlate},
    {TileContainerType::LicensePlate, &BriscaContainerKeys::LicensePlate},
    {TileContainerType::LicensePlateCode, &BriscaContainerKeys::LicensePlate},
    {TileContainerType::LicensePlatePasswordConfirmation,
     &BriscaContainerKeys::LicensePlatePasswordConfirmation},
    {TileContainerType::NavigationButton, &BriscaContainerKeys::NavigationButton},
    {TileContainerType::SetProfileMaturity, &BriscaContainerKeys::SetProfileMaturity},
    {TileContainerType::MaturityReminder, &BriscaContainerKeys::MaturityRatingReminder},
    {TileContainerType::OnboardingCta, &BriscaContainerKeys::OnboardingCta},
    {TileContainerType::OnboardingPasswordCta, &BriscaContainerKeys::OnboardingCta},
    {TileContainerType::OffDevicePurchase, &BriscaContainerKeys::OffDevicePurchase},
    {TileContainerType::ContentRestricted, &BriscaContainerKeys::ContentUnavailable},
    {TileContainerType::ContentUnavailable, &BriscaContainerKeys::ContentUnavailable},
    {TileContainerType::SearchSuggestions, &BriscaContainerKeys::SearchSuggestions},
    {TileContainerType::AccountCallToAction, &BriscaContainerKeys::AccountCta},
    {TileContainerType::InteractiveHeroFeaturedAreaImage, &BriscaContainerKeys::FeaturedArea},
    {TileContainerType::InteractiveHeroFeaturedAreaVideo, &BriscaContainerKeys::FeaturedArea},
    {TileContainerType::SearchCategories, &BriscaContainerKeys::SearchCategories},
    {TileContainerType::AllSearchResults, &BriscaContainerKeys::AllResults},
    {TileContainerType::MoviesAndSeriesResults, &BriscaContainerKeys::MoviesAndSeries},
    {TileContainerType::SportsResults, &BriscaContainerKeys::Sports},
    {TileContainerType::DetailsVersions, &BriscaContainerKeys::Versions},
};

// The two sides differ in name for Extra, which is sent as Supplement, and for Short, which is
// sent as ShortForm.
constexpr Word<ProgramType, BriscaProgramTypes> ProgramTypeWords[]{
    {ProgramType::Episode, &BriscaProgramTypes::Episode},
    {ProgramType::Movie, &BriscaProgramTypes::Movie},
    {ProgramType::Extra, &BriscaProgramTypes::Supplement},
    {ProgramType::Short, &BriscaProgramTypes::ShortForm},
    {ProgramType::Promotional, &BriscaProgramTypes::Promotional},
    {ProgramType::Sports, &BriscaProgramTypes::Sports},
};

constexpr Word<ProgramContentType, BriscaContentTypes> ContentTypeWords[]{
    {ProgramContentType::Full, &BriscaContentTypes::Full},
    {ProgramContentType::Trailer, &BriscaContentTypes::Trailer},
    {ProgramContentType::Clip, &BriscaContentTypes::Clip},
    {ProgramContentType::Bonus, &BriscaContentTypes::Bonus},
    {ProgramContentType::EasterEgg, &BriscaContentTypes::EasterEgg},
    {ProgramContentType::Audio, &BriscaContentTypes::Audio},
};

// Walks the table from the top and stops at the first row with the key, so a second row for the
// same key would have no effect. Enum and Family are deduced from the table as well as from the
// other arguments, so a table passed with the wrong key type or family doesn't compile. The family
// is dereferenced only on a match and must not be null then.
template <class Enum, class Family, std::size_t Size>
std::optional<QString> Find(const Word<Enum, Family> (&table)[Size], Enum key, const Ref<Family>& family) {
    for (const auto& word : table)
        if (word.Key == key)
            return (*family).*word.Member;
    // No value means no row. A row whose configured text is empty still counts as found, so it
    // brings neither a warning from Translate nor a fallback from the other callers.
    return {};
}

// For lookups in which a missing row is a gap and not a normal case. The gap text has to contain
// %1, which takes the name of the key.
template <class Enum, class Family, std::size_t Size>
QString Translate(
    const Word<Enum, Family> (&table)[Size], Enum key, const Ref<Family>& family, const char* gap
) {
    if (const auto word = Find(table, key, family))
        return *word;
    LogFlaw(QString(gap).arg(NameOf(key)));
    return "";
}
} // namespace

QString BriscaVocabulary::GetElementTypeValue(ElementType type) const {
    const char* gap = "The element type '%1' does not have a value for tracking.";
    return Translate(ElementTypeWords, type, words_.ElementTypes, gap);
}

QString BriscaVocabulary::GetInteractionTypeValue(EngagementType type) const {
    const char* gap = "The interaction type '%1' does not have a value for tracking.";
    return Translate(InteractionTypeWords, type, words_.InteractionTypes, gap);
}

QString BriscaVocabulary::GetInputTypeValue(ElementType type) const {
    const char* gap = "The input type '%1' does not have a value for tracking.";
    return Translate(InputTypeWords, type, words_.InputTypes, gap);
}

// Lets the kind of element override what the tile says. VirtualButton with PlayButton gives
// Invisible; Button with PlayButton goes on to the tile overload, which finds no row and gives
// Button.
QString BriscaVocabulary::GetElementIdType(ElementType type, TileElementType tileType) const {
    const bool isUnseen = type == ElementType::VirtualButton || type == ElementType::DeepLink;
    return isUnseen ? words_.ElementIdTypes->Invisible : GetElementIdType(tileType);
}

QString BriscaVocabulary::GetElementIdType(TileElementType type) const {
    using enum TileElementType;
    // This word belongs to the ElementTypes family, while the rows of ElementIdTypeWords can only
    // point into BriscaElementIdTypes. These four are therefore tested by hand instead of having
    // rows.
    if (Contains(std::array{ContentRestrictionText, LicensePlateText, UrlText, ContentUnavailableText}, type))
        return words_.ElementTypes->TextDetail;
    // Uses Find because a missing row is normal here; Translate would log a warning for each
    // ordinary button.
    return Find(ElementIdTypeWords, type, words_.ElementIdTypes).value_or(words_.ElementIdTypes->Button);
}

QString BriscaVocabulary::GetElementName(TileElementType type) const {
    // The table has no row for this button, so without the early return it would be logged as a
    // gap each time.
    if (type == TileElementType::UnlockNowButton) // known by its product
        return "";
    const char* gap = "The tile element type '%1' does not have an ElementName value for tracking.";
    return Translate(ElementNameWords, type, words_.ElementNames, gap);
}

// Profiles are told apart by their own ID, while other elements are identified through the same
// table as their names. Two PlayButton tiles therefore get the same element ID.
QString BriscaVocabulary::GetElementId(const TileElement& element) const {
    if (element.TileElementType == TileElementType::ProfileButton)
        return element.Id();
    const char* gap = "The tile element type '%1' does not have an ID for tracking";
    return Translate(ElementNameWords, element.TileElementType, words_.ElementNames, gap);
}

// Decides by the class of the container first, then by its kind, and by the table last. Asset rows
// never reach the table, and virtual containers do so only if their kind has not settled the
// matter. Other classes and unlisted types count as shelves, without a warning.
QString BriscaVocabulary::GetContainerType(const Ref<ITileContainer>& container) const {
    const auto& types = words_.ContainerTypes;
    // Shared by asset rows and virtual containers, so that search suggestions laid out as a grid
    // report as a menu list in both cases. SearchSuggestions has no row in ContainerTypeWords, so
    // it gets that word only here.
    const auto grid = [&] {
        return container->TileContainerType == TileContainerType::SearchSuggestions ? types->MenuList
                                                                                    : types->Grid;
    };
    if (const auto row = container.As<ContentAssetContainer>()) {
        using namespace RowKind;
        if (Contains(std::array{Hero, FullBleedHero, InteractiveHero, SingleHero, InlineHero}, row->Kind()))
            return types->Hero;
        // Brand rows report as grids. A kind not named in this block ends up as a shelf, so a new
        // hero kind has to join the list above to be reported as one.
        return row->Kind() == Grid || row->Kind() == Brand ? grid() : types->Shelf;
    }
    const auto made = container.As<VirtualTileContainer>();
    // The null test has to come first, as the kind is read through made. Kind beats type here: a
    // DetailsMenu container of kind Shelf is reported as Shelf, not as the MenuList of its row.
    if (!made || made->Kind == VirtualContainerKind::Shelf)
        return types->Shelf;
    if (made->Kind == VirtualContainerKind::SingleHero)
        return types->Hero;
    if (made->Kind == VirtualContainerKind::ItemsWrapGrid)
        return grid();
    // Here the type decides at last: SearchForm gives Form, while Related has no row and gives
    // Shelf.
    return Find(ContainerTypeWords, made->TileContainerType, types).value_or(types->Shelf);
}

// Goes by the type alone, so the class and kind that matter in GetContainerType play no part.
// VideoPlayerUpNext gives UpNext here, whereas the type table gives it the same word as
// VideoPlayer.
QString BriscaVocabulary::GetContainerKey(const ITileContainer& container) const {
    return Find(ContainerKeyWords, container.TileContainerType, words_.ContainerKeys)
        .value_or(container.Id());
}

// Like GetContentType, this goes through Translate, so a caller can't tell an unlisted value from
// a word configured as empty; only the log shows the difference.
QString BriscaVocabulary::GetProgramType(ProgramType type) const {
    const char* gap = "The program type \"%1\" is not currently being tracked.";
    return Translate(ProgramTypeWords, type, words_.ProgramTypes, gap);
}

QString BriscaVocabulary::GetContentType(ProgramContentType type) const {
    const char* gap = "The content type \"%1\" is not currently being tracked.";
    return Translate(ContentTypeWords, type, words_.ContentTypes, gap);
}

} // namespace Pryx::Logic
