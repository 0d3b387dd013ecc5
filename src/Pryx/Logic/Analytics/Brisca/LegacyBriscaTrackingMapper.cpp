/*
 * Turns app launches, ends of playback and page errors into events for the provider.
 * RegisterEvents ties the source events to their handlers, and for errors the ErrorEvents table
 * supplies the URN to send and the page to name. A handler starts with GlobalVariables, lets the
 * helpers above it add their fields to the same Values, and hands the result to the provider last.
 * Optional fields that the source event lacks are left out and not sent as empty.
 */
#include "LegacyBriscaTrackingMapper.h"

#include "BriscaHelper.h"
#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Analytics/PageNames.h"
#include "Pryx/Logic/Analytics/ReportedName.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/PlaybackExitedReason.h"

namespace Pryx::Logic {

namespace {
namespace Keys = TrackingKeys;

constexpr char AccountErrorUrn[] = "urn:pryx:event:fed:account:errored";
constexpr char PurchaseErrorUrn[] = "urn:pryx:event:fed:purchase:errored";
constexpr char PlaybackExitedUrn[] = "urn:pryx:event:fed:media:playback:exited";

struct ErrorEvent {
    const char* EventUrn;
    const char* SentAs;
    ReportedName Page;
};

// A new row is enough to have another error tracked. SentAs can't be derived from the page:
// NotEntitledPage sends its logout and refresh errors as account errors, but its unexpected error
// as a purchase error. Page is resolved through For when the event arrives, as the name may depend
// on the variables.
constexpr ErrorEvent ErrorEvents[]{
    {WelcomePageUrns::UnexpectedErrorUrn, PurchaseErrorUrn, PageNames::Welcome},
    {WelcomePageUrns::PurchaseErrorUrn, PurchaseErrorUrn, PageNames::Welcome},
    {AccountChangeEmailPageUrns::UnexpectedErrorUrn, AccountErrorUrn, PageNames::AccountChangeEmail},
    {AccountChangeEmailPageUrns::InvalidCredentialsErrorUrn, AccountErrorUrn, PageNames::AccountChangeEmail},
    {AccountChangeEmailPageUrns::InvalidEmailErrorUrn, AccountErrorUrn, PageNames::AccountChangeEmail},
    {AccountChangeEmailPageUrns::InvalidPasswordErrorUrn, AccountErrorUrn, PageNames::AccountChangeEmail},
    {ProfileSelectionPageUrns::ProfileSelectionErrorUrn, AccountErrorUrn, PageNames::ProfileSwitcher},
    {EditProfilePageUrns::UnexpectedErrorUrn, AccountErrorUrn, PageNames::EditProfile},
    {EditProfilePageUrns::SaveProfileErrorUrn, AccountErrorUrn, PageNames::EditProfile},
    {AddProfilePageUrns::SaveProfileErrorUrn, AccountErrorUrn, PageNames::AddProfile},
    {LogInPageUrns::UnexpectedErrorUrn, AccountErrorUrn, PageNames::GetLogInPageName},
    {LogInPageUrns::InvalidCredentialsErrorUrn, AccountErrorUrn, PageNames::GetLogInPageName},
    {LogInPageUrns::InvalidEmailSyntaxErrorUrn, AccountErrorUrn, PageNames::GetLogInPageName},
    {LogInPageUrns::InvalidPasswordErrorUrn, AccountErrorUrn, PageNames::GetLogInPageName},
    {AccountChangePasswordPageUrns::UnexpectedErrorUrn, AccountErrorUrn, PageNames::AccountChangePassword},
    {AccountChangePasswordPageUrns::InvalidCredentialsErrorUrn,
     AccountErrorUrn,
     PageNames::AccountChangePassword},
    {AccountChangePasswordPageUrns::InvalidPasswordErrorUrn, AccountErrorUrn, PageNames::AccountChangePassword
    },
    {OffDeviceSuccessPageUrns::UnexpectedErrorUrn, PurchaseErrorUrn, PageNames::FreeTrialConfirmed},
    {CtvActivationPageUrns::LoginFailedUrn, AccountErrorUrn, PageNames::CtvActivation},
    {OneTimePassCodePageUrns::UnexpectedErrorUrn, AccountErrorUrn, PageNames::OneTimePassCode},
    {OneTimePassCodePageUrns::InvalidPasscodeErrorUrn, AccountErrorUrn, PageNames::OneTimePassCode},
    {UpdatePasswordPageUrns::UnexpectedErrorUrn, AccountErrorUrn, PageNames::UpdatePassword},
    {UpdatePasswordPageUrns::InvalidCredentialsErrorUrn, AccountErrorUrn, PageNames::UpdatePassword},
    {UpdatePasswordPageUrns::InvalidPasswordErrorUrn, AccountErrorUrn, PageNames::UpdatePassword},
    {UpdatePasswordPageUrns::PasswordRequiredErrorUrn, AccountErrorUrn, PageNames::UpdatePassword},
    {NotEntitledPageUrns::LogoutErrorUrn, AccountErrorUrn, PageNames::GetNotEntitledPageName},
    {NotEntitledPageUrns::RefreshErrorUrn, AccountErrorUrn, PageNames::GetNotEntitledPageName},
    {NotEntitledPageUrns::UnexpectedErrorUrn, PurchaseErrorUrn, PageNames::GetNotEntitledPageName},
};

// Leaves the key out when there is no such text but keeps an empty one, unlike CopyUnlessEmpty.
void CopyText(Values& data, const char* key, const Values& variables, const char* name) {
    if (const auto text = Read<QString>(variables, name))
        data[key] = *text;
}

void CopyUnlessEmpty(Values& data, const char* key, const Values& variables, const char* name) {
    if (const QString text = ReadText(variables, name); !text.isEmpty())
        data[key] = text;
}

void CopyDate(Values& data, const char* key, const Values& variables, const char* name) {
    if (const auto date = Read<DateTime>(variables, name))
        data[key] = BriscaHelper::FormatDateTimeOffset(*date);
}

void AddViewLoadedVariables(Values& data, const QString& pageName, const Values& variables) {
    data["pageName"] = pageName;
    // Both keys get the same value, in whole milliseconds and as text: a load time of 1.2346
    // seconds becomes "1235" in each.
    if (const auto time = Read<TimeSpan>(variables, Keys::PageLoadTime))
        for (const char* key : {"fullLoadTime", "requestTime"})
            data[key] = QString::number(qRound64(ToSeconds(*time) * 1000));
    if (const Value* tokens = variables.Find(Keys::ExperimentTokens))
        data["experimentTokens"] = *tokens;
    if (const auto link = Read<QUrl>(variables, Keys::DeepLink))
        data["inboundUrl"] = Value(*link).ToText();
    data["loadType"] = "full";
    CopyUnlessEmpty(data, "xContentTransactionId", variables, Keys::ContentTransactionId);
}

void AddPurchasingVariables(Values& data, const Values& variables) {
    CopyText(data, "paywallHash", variables, Keys::PaywallHash);
    CopyText(data, "sku", variables, Keys::SubscriptionSku);
}

// Adds nothing if the variables hold no failure. Otherwise it writes all its keys, with empty
// texts where no service exception was found, so that errorData keeps the same shape. A Failure is
// keyed by its name in lower case, anything else by "exception".
void AddErrorVariables(Values& data, const Values& variables) {
    const Caught failure = FailureOf(variables);
    if (!failure)
        return;
    const auto* refusal = FindServiceException(failure);
    auto reasons = Value::Items::Empty();
    for (const auto& reason : GetErrorReasons(failure))
        reasons.Add(Values{{"errorCode", reason->Code}, {"description", reason->Description}});
    data["errorLocalizationKey"] = failure.As<Failure>() ? failure->Name().toLower() : QString("exception");
    data["errorData"] = Values{
        {"source", refusal ? "sdk" : "app"},
        {"errorMessage", refusal ? refusal->Message : QString("")},
        {"serviceErrorCode", refusal ? refusal->Case : QString("")},
        {"serviceErrorData", reasons},
    };
}

void AddPlaybackExitedVariables(Values& data, const Values& variables) {
    // Indexed by the numeric value of PlaybackExitedReason, so the order has to follow that enum:
    // value 2 gives "playedToEnd". A value beyond the four texts makes at() throw.
    static constexpr std::array Reasons{"user", "error", "playedToEnd", "applicationBackground"};
    if (const auto reason = Read<PlaybackExitedReason>(variables, Keys::PlaybackExitReason))
        data["exitReason"] = Reasons.at(std::size_t(*reason));
    const Value content = ValueOf(variables, Keys::ContentAsset);
    // The content may be an asset or an UpNextContent; if it is neither, both IDs are left out.
    if (const auto media = AssetOf(content).As<KavoMedia>()) {
        data["contentId"] = media->ContentId;
        data["mediaId"] = media->MediaId();
    } else if (const auto next = content.To<UpNextContent>()) {
        data["contentId"] = next->ContentId;
        data["mediaId"] = next->MediaId;
    }
    // The cast drops the fraction: 61.9 seconds become 61.
    if (const auto position = Read<TimeSpan>(variables, Keys::PlaybackPosition))
        data["playheadPosition"] = int(ToSeconds(*position));
    CopyText(data, "fguid", variables, Keys::ViewerId);
    CopyUnlessEmpty(data, "xContentTransactionId", variables, Keys::ContentTransactionId);
    CopyText(data, "playbackSessionId", variables, Keys::PlaybackSessionId);
    data["error"] = "unknown";
}
} // namespace

void LegacyBriscaTrackingMapper::RegisterEvents(const Registrar& on) {
    using Self = LegacyBriscaTrackingMapper;
    on(AppStartupUrns::AppLaunchCompletedUrn, std::bind_front(&Self::TrackAppLaunched, this));
    // The bound flag tells the shared handler whether to add the error fields.
    on(VideoPageUrns::PlaybackEndedUrn, std::bind_front(&Self::TrackPlaybackExited, this, false));
    on(VideoPageUrns::PlaybackEndedErrorUrn, std::bind_front(&Self::TrackPlaybackExited, this, true));
    // The handlers keep a reference to the row, which stays valid because ErrorEvents has static
    // storage. Looping over copies would leave them with dangling references.
    for (const ErrorEvent& event : ErrorEvents)
        on(event.EventUrn, [this, &event](const Values& variables) {
            Values data = GlobalVariables(variables);
            AddViewLoadedVariables(data, event.Page.For(variables), variables);
            // Compares addresses, not texts; the plus turns the array into a pointer. This works
            // because the rows name this very constant, so a row with an equal literal of its own
            // would go without the purchase fields.
            if (event.SentAs == +PurchaseErrorUrn)
                AddPurchasingVariables(data, variables);
            AddErrorVariables(data, variables);
            needs_.Provider->TrackEvent(event.SentAs, BriscaTrackingCategory::Legacy, data);
        });
}

void LegacyBriscaTrackingMapper::TrackAppLaunched(const Values& variables) {
    Values data = GlobalVariables(variables);
    data["appName"] = Configuration().AppName;
    data["appVersion"] = variables.At(Keys::AppVersion);
    // Each date goes only with the launch it belongs to: the install date with the first run, the
    // update date with a launch after an update. On other launches the keys are missing, even if
    // the variables hold the dates.
    if (IsSet(variables, Keys::IsFirstRun))
        CopyDate(data, "installTimestamp", variables, Keys::AppInstallDate);
    if (IsSet(variables, Keys::WasAppUpdated))
        CopyDate(data, "updateTimestamp", variables, Keys::AppUpdatedDate);
    BriscaHelper::AddDeviceIdVariables(data, variables);
    needs_.Provider->TrackEvent(BriscaEvent::AppLaunched, data);
}

// The session test comes before all else, so even a failed playback sends nothing without a
// session ID.
void LegacyBriscaTrackingMapper::TrackPlaybackExited(bool hasFailed, const Values& variables) {
    if (!Read<QString>(variables, Keys::PlaybackSessionId)) // the playback never began
        return;
    Values data = GlobalVariables(variables);
    AddPlaybackExitedVariables(data, variables);
    if (hasFailed)
        AddErrorVariables(data, variables);
    const QString interactionId = ReadText(variables, Keys::InteractionId);
    // An ID that came with the event wins; the current one from the state service fills in only
    // when that is missing or blank.
    data["interactionId"] = IsBlank(interactionId) ? needs_.State->CurrentInteractionId() : interactionId;
    needs_.Provider->TrackEvent(PlaybackExitedUrn, BriscaTrackingCategory::Legacy, data);
}

// Starts the data of each event sent from here. The time is read with Require, so the source event
// must bring one, whereas a missing or empty AdobeMid is just left out.
Values LegacyBriscaTrackingMapper::GlobalVariables(const Values& variables) const {
    Values data{
        {"timestamp", BriscaHelper::FormatDateTimeOffset(Require<DateTime>(variables, Keys::TimeOfEvent))}
    };
    CopyUnlessEmpty(data, "adobeMID", variables, Keys::AdobeMid);
    data["kochavaAppId"] = Configuration().KochavaAppId;
    return data;
}

} // namespace Pryx::Logic
