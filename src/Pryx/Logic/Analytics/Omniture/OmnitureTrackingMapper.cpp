/*
 * Turns events into beacons by a table with one row per event: the page, the action, the section
 * and what else to add. CreateOmnitureTracker connects a handler for each row that the kill switch
 * leaves on. When its event comes, SendAsync lets OmnitureContextData build the common data, adds
 * the row's extra and passes the result to OmnitureService as a page view or an action. Supporting
 * a further event usually takes no more than a new row.
 */
#include "OmnitureTrackingMapper.h"

#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Analytics/KillSwitch.h"
#include "Pryx/Logic/Analytics/PageNames.h"
#include "Pryx/Logic/Analytics/ReportedName.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace {
// What a row adds to the common data. ErrorCodes takes the codes from the event's failure, while
// Purchase and ProductView set ".s.events" to a fixed word.
enum class Extra { None, ErrorCodes, Purchase, ProductView };
}

// One row of the table. The rows are filled by position, so the order of these fields must match
// theirs. Page and Section hold either a fixed text or a function of the event's variables, and
// are worked out anew for each event.
struct OmnitureTrackingMapper::Beacon {
    const char* EventUrn;
    // May be blank for an action, which is then reported without a page. A page view needs a name,
    // since the provider throws on a blank one.
    ReportedName Page;
    // Null marks a page view; otherwise this is the part of the reported action that follows the
    // page's name.
    const char* Action;
    ReportedName Section;
    // The default lets rows without an extra leave the field out.
    Extra Adds = Extra::None;
};

namespace {
// A string literal is never null, so SendAsync can tell the two kinds of beacon apart by comparing
// pointers.
constexpr const char* PageView = nullptr; // in place of an action
constexpr char LogInSection[] = "Log In";
constexpr char OnboardingSection[] = "Onboarding";
constexpr char WelcomeSection[] = "Welcome";

// The section of a page that is shown while logging in as well as while signing up.
QString GetSectionName(const Values& variables) {
    // A flag that is absent or not a bool counts as false and leads to the onboarding section.
    return IsSet(variables, TrackingKeys::IsAppInLogIn) ? LogInSection : OnboardingSection;
}

// clang-format off
constexpr OmnitureTrackingMapper::Beacon Beacons[]{
    {CtvActivationPageUrns::LoginSuccessUrn, PageNames::CtvActivation, "Success", OnboardingSection},
    {CtvActivationPageUrns::LoginFailedUrn, PageNames::CtvActivation, "Failure", OnboardingSection, Extra::ErrorCodes},

    {OffDeviceSuccessPageUrns::PageActivatedUrn, PageNames::FreeTrialConfirmed, PageView, OnboardingSection},
    {OffDeviceSuccessPageUrns::StartWatchingClickedUrn, PageNames::FreeTrialConfirmed, "Start Watching Click", OnboardingSection},

    {LogInPageUrns::PageActivatedUrn, PageNames::LogInEnterEmail, PageView, LogInSection},
    {LogInPageUrns::ContinueClickedUrn, PageNames::LogInEnterEmail, "Continue Click", LogInSection},
    {LogInPageUrns::BackFromEmailClickedUrn, PageNames::LogInEnterEmail, "Back Click", LogInSection},
    {LogInPageUrns::PasswordEntryDisplayedUrn, PageNames::LogInEnterPassword, PageView, LogInSection},
    {LogInPageUrns::LogInClickedUrn, PageNames::LogInEnterPassword, "Continue Click", LogInSection},
    {LogInPageUrns::ShowPasswordClickedUrn, PageNames::LogInEnterPassword, "Show Click", LogInSection},
    {LogInPageUrns::ForgotPasswordClickedUrn, PageNames::LogInEnterPassword, "Forgot Password Click", LogInSection},
    {LogInPageUrns::InvalidEmailSyntaxErrorUrn, PageNames::GetLogInPageName, "Error", LogInSection, Extra::ErrorCodes},
    {LogInPageUrns::InvalidCredentialsErrorUrn, PageNames::GetLogInPageName, "Error", LogInSection, Extra::ErrorCodes},
    {LogInPageUrns::InvalidPasswordErrorUrn, PageNames::GetLogInPageName, "Error", LogInSection, Extra::ErrorCodes},
    {LogInPageUrns::UnexpectedErrorUrn, PageNames::GetLogInPageName, "Error", LogInSection, Extra::ErrorCodes},

    {OnboardingUrns::LogInSuccessUrn, "", "Log In Success", OnboardingSection},
    {OnboardingUrns::SignUpSuccessUrn, "", "Sign Up Success", OnboardingSection},
    {OnboardingUrns::OneTimePasscodeSuccessUrn, "", "OTP Success", OnboardingSection},
    {OnboardingUrns::CreateNewPasswordSuccessUrn, "", "Create New Password Success", OnboardingSection},
    {OnboardingUrns::PurchaseSuccessUrn, "", "Purchase Success", OnboardingSection, Extra::Purchase},

    {OneTimePassCodePageUrns::PageActivatedUrn, PageNames::OneTimePassCode, PageView, GetSectionName},
    {OneTimePassCodePageUrns::ContinueClickedUrn, PageNames::OneTimePassCode, "Continue Click", GetSectionName},
    {OneTimePassCodePageUrns::ResendClickedUrn, PageNames::OneTimePassCode, "Resend Click", GetSectionName},
    {OneTimePassCodePageUrns::InvalidPasscodeErrorUrn, PageNames::OneTimePassCode, "Error", OnboardingSection, Extra::ErrorCodes},
    {OneTimePassCodePageUrns::UnexpectedErrorUrn, PageNames::OneTimePassCode, "Error", OnboardingSection, Extra::ErrorCodes},

    {UpdatePasswordPageUrns::PageActivatedUrn, PageNames::UpdatePassword, PageView, GetSectionName},
    {UpdatePasswordPageUrns::ContinueClickedUrn, PageNames::UpdatePassword, "Continue Click", GetSectionName},
    {UpdatePasswordPageUrns::ShowPasswordClickedUrn, PageNames::UpdatePassword, "Show Click", GetSectionName},
    {UpdatePasswordPageUrns::InvalidCredentialsErrorUrn, PageNames::UpdatePassword, "Error", OnboardingSection, Extra::ErrorCodes},
    {UpdatePasswordPageUrns::InvalidPasswordErrorUrn, PageNames::UpdatePassword, "Error", OnboardingSection, Extra::ErrorCodes},
    {UpdatePasswordPageUrns::PasswordRequiredErrorUrn, PageNames::UpdatePassword, "Error", OnboardingSection, Extra::ErrorCodes},
    {UpdatePasswordPageUrns::UnexpectedErrorUrn, PageNames::UpdatePassword, "Error", OnboardingSection, Extra::ErrorCodes},

    {NotEntitledPageUrns::PageActivatedUrn, PageNames::GetNotEntitledPageName, PageView, OnboardingSection},
    {NotEntitledPageUrns::CompleteClickedUrn, PageNames::GetNotEntitledPageName, "Continue Click", OnboardingSection},
    {NotEntitledPageUrns::LogOutClickedUrn, PageNames::GetNotEntitledPageName, "Log Out Click", OnboardingSection},

    {WelcomePageUrns::PageActivatedUrn, PageNames::Welcome, PageView, WelcomeSection, Extra::ProductView},
    {WelcomePageUrns::FreeTrialClickedEventUrn, PageNames::Welcome, "Continue Click", WelcomeSection},
    {WelcomePageUrns::LogInClickedEventUrn, PageNames::Welcome, "Log In Click", WelcomeSection},
};
// clang-format on
} // namespace

Ref<EventTransformTracker> OmnitureTrackingMapper::CreateOmnitureTracker() {
    // The patterns are consulted only while connecting, so a tracker keeps the choice made here
    // for as long as it lives. A bad pattern throws before any event is connected.
    const KillSwitch killSwitch(*needs_.Configuration->Omniture->AnalyticsKillswitches);
    const auto tracker = New<EventTransformTracker>();
    // The handlers keep a reference to their row after the loop has ended. That works because the
    // table has static storage; a copy made per iteration would be gone by the time an event
    // arrives. The purchase row is connected without asking the switch, so even the pattern ".*"
    // leaves it on.
    for (const Beacon& beacon : Beacons)
        if (beacon.Adds == Extra::Purchase ||
            !killSwitch.Disables(beacon.EventUrn)) // a purchase always counts
            tracker->ConnectAsync(this, beacon.EventUrn, [this, &beacon](const Values& variables) {
                return SendAsync(beacon, variables);
            });
    return tracker;
}

// Not a coroutine: everything needed from the variables is read before the task is returned, so
// the reference need not outlive the call. For the same reason a missing required variable throws
// from the call itself and not through the task.
Task<> OmnitureTrackingMapper::SendAsync(const Beacon& beacon, const Values& variables) const {
    Values data = needs_.ContextData->Create(beacon.Section.For(variables), variables);
    // The second branch covers both remaining extras, with "prodView" as the fallback. A new
    // enumerator needs a branch of its own, or it would be sent as a product view.
    if (beacon.Adds == Extra::ErrorCodes)
        OmnitureContextData::AddExceptionVariables(data, variables);
    else if (beacon.Adds != Extra::None)
        data[".s.events"] = beacon.Adds == Extra::Purchase ? "purchase" : "prodView";

    const QString page = beacon.Page.For(variables);
    // The page's name travels as an argument and is put into the address by the provider, so the
    // data does not repeat it.
    if (beacon.Action == PageView)
        return needs_.Service->TrackPageViewAsync(page, std::move(data));
    // Page "P" with "Back Click" gives "P : Back Click". A row with a blank page reports the bare
    // action, such as "Purchase Success".
    const QString action = page.isEmpty() ? QString(beacon.Action) : QString(page + " : " + beacon.Action);
    // The action is sent twice: here in the data, where the dot makes it "action" in group "a",
    // and through the argument below, which fills the configured action format.
    data["a.action"] = action;
    return needs_.Service->TrackActionAsync(action, std::move(data));
}

} // namespace Pryx::Logic
