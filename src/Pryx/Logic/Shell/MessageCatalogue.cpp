/*
 * Turns a kind of message into a filled MessageViewModel and a container that describes its
 * buttons to tracking. A constant table holds functions that fetch texts rather than the texts
 * themselves, so each string is asked of its service at the moment a message is made. MakeMessage
 * finds the row for the kind, resolves its texts through the services in MessageTexts, puts the
 * caller's own text in the one place the row allows, and has Describe build the container. Nothing
 * is kept from one call to the next.
 */
#include "MessageCatalogue.h"

#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"

namespace Pryx::Logic {

namespace {
using enum MessageType;

using Text = QString (*)(const MessageTexts& texts);
using AppKeys = Logic::AppKeys;
using ErrorsKeys = SdkErrorsKeys;
using SpokenKeys = AccessibilityKeys;

// The key is a pointer to a member function and a template argument, so every key gives a plain
// function of its own. That function fits the Text pointer and can stand in a constexpr table,
// which a lambda with captures or a QString could not do here.
template <auto Key>
QString App(const MessageTexts& texts) {
    return (texts.App.Get()->*Key)();
}

// Works as App does, but asks the SdkErrors service. The four templates differ just in the service
// they ask, so a key has to be paired with the template whose service has that member; a wrong
// pair does not compile.
template <auto Key>
QString Errors(const MessageTexts& texts) {
    return (texts.SdkErrors.Get()->*Key)();
}

template <auto Key>
QString Pcon(const MessageTexts& texts) {
    return (texts.Pcon.Get()->*Key)();
}

// Gives the names for screen readers. In the table just the two buttons of DeleteProfile use it.
template <auto Key>
QString Spoken(const MessageTexts& texts) {
    return (texts.Accessibility.Get()->*Key)();
}

enum class Override { Nothing, Message, Title }; // what the caller's own text replaces
// Short names for the rows and for MakeMessage. In a row, ".Override = Message" means this
// constant, not the field called Message.
constexpr auto Message = Override::Message;
constexpr auto Title = Override::Title;

// Describe looks at this value alone, while the view model gets its buttons from the Primary and
// Secondary texts alone. Changing one does not change the other.
enum class Buttons { Ok, OkCancel, JoinNotNow, AgeVerification }; // for reports

// The rows use designated initializers, which have to follow the order of the fields here; moving
// a field means reordering the rows too. A field that a row leaves out keeps its default.
struct Row {
    MessageType Type;
    // Null where the kind has no text of its own. MakeMessage then sets an empty string, unless
    // the caller's text takes the place.
    Text Message = nullptr;
    Text Title = nullptr;
    // Has no default, and every row sets it: whatever the kind, there is a text for the button
    // that answers or dismisses the message.
    Text Primary;
    // Null means a message with one button: its text stays empty and MakeMessage attaches no
    // command to it.
    Text Secondary = nullptr;
    // A row names one place at most, so the caller's text can never replace both message and
    // title. With Nothing the text is ignored.
    Override Override = Override::Nothing;
    Buttons Buttons = Buttons::Ok;
    Text PrimaryName = nullptr; // for screen readers, where the button's text is not enough
    Text SecondaryName = nullptr;
    bool IsDangerous = false;
    // Takes its default from IsDangerous, which must therefore be declared before it.
    // DeleteProfile becomes quiet this way, while StartNewTandro, LeaveTandro and EndTandro ask
    // for it without being dangerous.
    bool BeginsQuietly = IsDangerous; // the key that asked may be pressed twice
};

// The first row must stay UnexpectedError, because Find falls back to Rows[0]. Otherwise the order
// is free as long as no kind appears twice: the search stops at the first match, so a second row
// for a kind would never be used. RejoinTandro has no message of its own but allows an override,
// so its message is exactly what the caller passes, or empty. R21UnderageError and
// R21CancelVerifyAge have a title alone and ignore the caller's text.
constexpr Row Rows[] = {
    {.Type = UnexpectedError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = BlackoutError,
     .Message = Errors<&ErrorsKeys::blackoutexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = DrmError,
     .Message = Errors<&ErrorsKeys::drmerror>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = LocationAcquisitionError,
     .Message = Errors<&ErrorsKeys::locationacquisitionexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = LocationNotAllowedError,
     .Message = Errors<&ErrorsKeys::locationnotallowedexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = NetworkError,
     .Message = Errors<&ErrorsKeys::networkconnectionexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = NoInternetConnectionError,
     .Message = App<&AppKeys::network_error_message>,
     .Title = App<&AppKeys::no_internet_connection>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = NotEntitledError,
     .Message = Errors<&ErrorsKeys::notentitledexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = CorventError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = ParentalControlError,
     .Message = Errors<&ErrorsKeys::parentalcontrolsexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = EditParentalControls,
     .Message = Pcon<&PconKeys::profile_settings_body_cd>,
     .Title = Pcon<&PconKeys::profile_settings_header_cd>,
     .Primary = Pcon<&PconKeys::profile_settings_body_btn>,
     .Override = Message},
    {.Type = StreamConcurrencyError,
     .Message = Errors<&ErrorsKeys::streamconcurrencyexception>,
     .Title = Errors<&ErrorsKeys::streamconcurrency_title>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = ContactCustomerService,
     .Message = App<&AppKeys::contact_csr_subtitle>,
     .Title = App<&AppKeys::contact_csr_title>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = LogInNotFound,
     .Message = App<&AppKeys::log_in_noaccount_subcopy>,
     .Title = App<&AppKeys::log_in_noaccount>,
     .Primary = App<&AppKeys::btn_try_again>,
     .Secondary = App<&AppKeys::btn_signup>,
     .Override = Message,
     .Buttons = Buttons::OkCancel},
    {.Type = AccountNotFound,
     .Message = App<&AppKeys::login_email_legal_prompt>,
     .Title = App<&AppKeys::login_email_legal_prompt_header>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = FinishSubscribingLater,
     .Message = App<&AppKeys::interrupt_subscription>,
     .Title = App<&AppKeys::interrupt_subscription_title>,
     .Primary = App<&AppKeys::btn_finish_later>,
     .Secondary = App<&AppKeys::btn_resume>,
     .Buttons = Buttons::OkCancel},
    {.Type = DeleteProfile,
     .Message = App<&AppKeys::delete_profile_copy>,
     .Title = App<&AppKeys::delete_profile_title>,
     .Primary = App<&AppKeys::btn_delete>,
     .Secondary = App<&AppKeys::btn_cancel>,
     .Override = Title,
     .Buttons = Buttons::OkCancel,
     .PrimaryName = Spoken<&SpokenKeys::profileeditor_confirmdelete>,
     .SecondaryName = Spoken<&SpokenKeys::profileeditor_canceldelete>,
     .IsDangerous = true},
    {.Type = ContentNotFoundError,
     .Message = App<&AppKeys::error_collection_unavailable>,
     .Primary = App<&AppKeys::btn_action_1_pagenolongeravailable>,
     .Override = Message},
    {.Type = ContentUnavailableError,
     .Message = App<&AppKeys::error_collection_unavailable>,
     .Primary = App<&AppKeys::btn_action_1_pagenolongeravailable>,
     .Override = Message},
    {.Type = WatchlistAddError,
     .Message = App<&AppKeys::error_add_remove_watchlist_copy>,
     .Title = App<&AppKeys::error_addtowatchlist_title>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = WatchlistRemoveError,
     .Message = App<&AppKeys::error_add_remove_watchlist_copy>,
     .Title = App<&AppKeys::error_removefromwatchlist_title>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = EmailResentConfirmation,
     .Message = App<&AppKeys::resend_email_copy>,
     .Title = App<&AppKeys::email_resend_title>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = AccountBlocked,
     .Message = App<&AppKeys::contact_csr_subtitle>,
     .Title = App<&AppKeys::contact_csr_title>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = MediaUnavailableError,
     .Message = Errors<&ErrorsKeys::mediaunavailableexception>,
     .Primary = App<&AppKeys::btn_action_1_pagenolongeravailable>,
     .Override = Message},
    {.Type = RequestBlockedError,
     .Message = Errors<&ErrorsKeys::requestblockedexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = BrandContentNotFoundError,
     .Message = App<&AppKeys::error_collection_unavailable>,
     .Primary = App<&AppKeys::btn_action_1_pagenolongeravailable>,
     .Override = Message},
    {.Type = AccountGrantInvalidError,
     .Message = Errors<&ErrorsKeys::unexpectederrorexception>,
     .Primary = App<&AppKeys::btn_logout>,
     .Override = Message},
    {.Type = StartNewTandro,
     .Message = App<&AppKeys::tandro_start_multiple_groups_body>,
     .Title = App<&AppKeys::tandro_start_multiple_groups_header>,
     .Primary = App<&AppKeys::tandro_continue_cta>,
     .Secondary = App<&AppKeys::tandro_never_mind_cta>,
     .Override = Title,
     .Buttons = Buttons::OkCancel,
     .BeginsQuietly = true},
    {.Type = LeaveTandro,
     .Message = App<&AppKeys::tandro_leave_group_confirm_body_rejoin>,
     .Title = App<&AppKeys::tandro_leave_group_confirm_header>,
     .Primary = App<&AppKeys::tandro_leave_group_confirm_leave_cta>,
     .Secondary = App<&AppKeys::btn_cancel>,
     .Override = Title,
     .Buttons = Buttons::OkCancel,
     .BeginsQuietly = true},
    {.Type = EndTandro,
     .Message = App<&AppKeys::tandro_leave_group_confirm_body_end>,
     .Title = App<&AppKeys::tandro_leave_group_confirm_header>,
     .Primary = App<&AppKeys::tandro_leave_group_confirm_leave_cta>,
     .Secondary = App<&AppKeys::btn_cancel>,
     .Override = Title,
     .Buttons = Buttons::OkCancel,
     .BeginsQuietly = true},
    {.Type = TandroError, .Message = Errors<&ErrorsKeys::generic>, .Primary = App<&AppKeys::btn_ok>},
    {.Type = TandroHasEnded,
     .Message = App<&AppKeys::tandro_group_ended_body>,
     .Title = App<&AppKeys::tandro_group_ended_header>,
     .Primary = App<&AppKeys::tandro_ok_cta>},
    {.Type = RejoinTandro,
     .Title = App<&AppKeys::tandro_rejoin_group_modal_header>,
     .Primary = App<&AppKeys::tandro_rejoin_group_modal_join_group_cta>,
     .Secondary = App<&AppKeys::tandro_rejoin_group_modal_not_now_cta>,
     .Override = Message,
     .Buttons = Buttons::JoinNotNow},
    {.Type = ClientUpgradeRequiredError,
     .Message = Errors<&ErrorsKeys::clientupgraderequiredexception>,
     .Title = Errors<&ErrorsKeys::clientupgraderequired_title>,
     .Primary = App<&AppKeys::btn_update_app>,
     .Secondary = App<&AppKeys::btn_cancel>,
     .Buttons = Buttons::OkCancel},
    {.Type = SubscriberNotFoundError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = SubscriptionNotFoundError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = ProfilePinRetrievalFailedError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = DeleteProfilePinFailedError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = PconRestrictedError,
     .Message = Errors<&ErrorsKeys::parentalcontrolsrestrictedexception>,
     .Title = Errors<&ErrorsKeys::parentalcontrolsrestricted_title>,
     .Primary = Pcon<&PconKeys::btn_rating_restriction_playback>},
    {.Type = PconTravelMessage,
     .Message = Pcon<&PconKeys::travel_message_body>,
     .Title = Pcon<&PconKeys::travel_message_title>,
     .Primary = Pcon<&PconKeys::btn_travel_message_ok>},
    {.Type = ProfileNotFoundError,
     .Message = Errors<&ErrorsKeys::userprofilenotfoundexception>,
     .Primary = App<&AppKeys::btn_ok>,
     .Override = Message},
    {.Type = R21UnderageError,
     .Title = Pcon<&PconKeys::r21_verifyage_modal_header>,
     .Primary = Pcon<&PconKeys::r21_verifyage_modal_button>},
    {.Type = R21AgePrompt,
     .Message = Pcon<&PconKeys::r21_verifyage_subtitle>,
     .Title = Pcon<&PconKeys::r21_verifyage_question>,
     .Primary = Pcon<&PconKeys::r21_verifyage_21>,
     .Secondary = Pcon<&PconKeys::r21_verifyage_21_not>},
    {.Type = R21CancelCreatePin,
     .Message = Pcon<&PconKeys::r21_createpin_modal_manage>,
     .Title = Pcon<&PconKeys::r21_createpin_modal_youmust>,
     .Primary = Pcon<&PconKeys::r21_createpin_modal_continue>,
     .Secondary = Pcon<&PconKeys::r21_createpin_modal_notnow>},
    {.Type = R21CancelVerifyAge,
     .Title = Pcon<&PconKeys::r21_back_youmust_modal>,
     .Primary = Pcon<&PconKeys::r21_createpin_modal_continue>,
     .Secondary = Pcon<&PconKeys::r21_createpin_modal_notnow>},
    {.Type = SecurityFlaggedRedirect,
     .Message = Errors<&ErrorsKeys::securityflag_redirect_prompt>,
     .Title = Errors<&ErrorsKeys::securityflag_redirect_prompt_header>,
     .Primary = App<&AppKeys::btn_ok>},
    {.Type = KoreaVerifyAgeMessage,
     .Message = Pcon<&PconKeys::kr_age_verification_line3_cd>,
     .Title = Pcon<&PconKeys::kr_age_verification_line1>,
     .Primary = Pcon<&PconKeys::kr_age_verification_ok_btn>,
     .Buttons = Buttons::AgeVerification},
    {.Type = PlaybackError,
     .Message = Errors<&ErrorsKeys::generic>,
     .Primary = App<&AppKeys::btn_try_again>,
     .Secondary = App<&AppKeys::btn_cancel>,
     .Buttons = Buttons::OkCancel},
    {.Type = PlaybackNetworkError,
     .Message = Errors<&ErrorsKeys::networkconnectionexception>,
     .Primary = App<&AppKeys::btn_try_again>,
     .Secondary = App<&AppKeys::btn_cancel>,
     .Buttons = Buttons::OkCancel},
};

// The reference points into the constant table, so it stays valid for as long as the program runs
// and the caller need not copy the row.
const Row& Find(MessageType type) {
    // Searches row by row and compares the Type field through the projection. The table is short
    // and a message is a rare event, so it needs no index.
    const Row* row = std::ranges::find(Rows, type, &Row::Type);
    if (row != std::end(Rows))
        return *row;
    Alert("Unknown type in MessagePageViewModel. Using default UnexpectedErrorMessageViewModel");
    // An unknown kind is still shown, as the general error. As that row allows an override of the
    // message, a text from the caller is not lost.
    return Rows[0];
}

// Makes new tiles on every call. They must not be shared between messages, since
// MessagePageViewModel::DescribeButtons writes positions into them. The order counts as well:
// TrackAnswer takes element 0 for the primary button and element 1 for the secondary one.
Ref<VirtualTileContainer> Describe(Buttons buttons) {
    const auto container = [](TileContainerType type, std::initializer_list<TileElementType> elements) {
        List<Ref<ITile>> tiles;
        for (const TileElementType element : elements)
            tiles.Add(New<TileElement>(element));
        return New<VirtualTileContainer>(type, tiles);
    };
    using enum TileElementType;
    switch (buttons) {
    case Buttons::OkCancel:
        return container(TileContainerType::MessagePageCallToAction, {OkButton, CancelButton});
    // The row for RejoinTandro uses this, so that reports can tell joining and "not now" from an
    // ordinary OK and Cancel.
    case Buttons::JoinNotNow:
        return container(TileContainerType::TandroModal, {JoinTandroButton, NotNowButton});
    case Buttons::AgeVerification: return container(TileContainerType::AgeVerificationModal, {OkButton});
    // Serves Buttons::Ok. It would also catch a new enumerator without a case of its own and
    // report it as a single OK button, with no warning from the compiler about the missing case.
    default: return container(TileContainerType::MessagePageCallToAction, {OkButton});
    }
}
} // namespace

// The caller owns the meaning of the two commands; they are only attached here. For example,
// DeleteProfile with the text "Delete Ann?" gets that as its title, keeps delete_profile_copy as
// its message, is marked dangerous, starts on the secondary button and is described by an OkButton
// and a CancelButton. AccountBlocked with the same text shows its usual title and message, because
// its row allows no override.
CataloguedMessage MakeMessage(
    MessageType type,
    const QString& overriddenMessage,
    const MessageTexts& texts,
    const Ref<Ui::Command>& primary,
    const Ref<Ui::Command>& secondary
) {
    const Row& row = Find(type);
    // Resolves one text of the row. Inside the lambda "text" is the function pointer, not the
    // lambda. Callers that fill a button leave out the place, so a button never takes the caller's
    // text.
    const auto text = [&](Text text, Override place = Override::Nothing) {
        // The first test is needed: for a button in a row without an override, both sides of the
        // comparison are Nothing and would match, and the caller's text would land on the button.
        // An empty text counts as no override, so the usual one is shown.
        const bool isReplaced =
            place != Override::Nothing && row.Override == place && !overriddenMessage.isEmpty();
        // The replacement is tried before the null check, so it also works where the row has no
        // text, as with RejoinTandro. A null pointer without a replacement gives an empty string
        // and is never called.
        return isReplaced ? overriddenMessage : text ? text(texts) : QString();
    };
    const auto message = New<MessageViewModel>();
    message->SetMessage(text(row.Message, Message));
    message->SetTitle(text(row.Title, Title));
    message->SetPrimaryButtonContent(text(row.Primary));
    message->SetPrimaryButtonAccessibleName(text(row.PrimaryName));
    message->SetPrimaryButtonCommand(primary);
    message->SetIsPrimaryButtonDangerous(row.IsDangerous);
    // Without this the view model keeps its own default, Primary. Rows that begin quietly need a
    // secondary button to take the focus, and the four that do so all have one.
    if (row.BeginsQuietly)
        message->SetDefaultButton(ContentDialogButton::Secondary);
    message->SetSecondaryButtonContent(text(row.Secondary));
    message->SetSecondaryButtonAccessibleName(text(row.SecondaryName));
    // Tests the row's pointer rather than the fetched string, so a message with one button leaves
    // the secondary command unset even though the caller always passes one.
    if (row.Secondary)
        message->SetSecondaryButtonCommand(secondary);
    // The container travels beside the view model because it serves the reports, not the display.
    return {message, Describe(row.Buttons)};
}

} // namespace Pryx::Logic
