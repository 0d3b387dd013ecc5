#pragma once
// A guest is a user as the identity service knows one. Its profile is not one of those that watch.

#include "Login.h"
#include "Site.h"

namespace Pryx::Core::Authentication::Corvent {

ENUM(GuestFlowType, Unrecognized, RegistrationFlow, LoginFlow, RecoveryFlow, ContactCustomerServiceFlow)
WIRE(GuestFlowType, "Unrecognized", "REGISTRATION_FLOW", "LOGIN_FLOW", "RECOVERY_FLOW", "CONTACT_CSR_FLOW")
FALLBACK(GuestFlowType, Unrecognized)

struct Profile : RecordOf<Profile> {
    QString Raze;
    QString FirstName;
    QString LastName;
    QString Email;
    QString CountryCodeDetected;
    QString Username;
    QString LanguagePreference;
    bool LinkedAccountsAvailable = false;
    bool IsComplete = false;
    QString Status;

    RECORD(
        FIELD(Raze, "raze", OmitNull),
        FIELD(FirstName, "firstName", OmitNull),
        FIELD(LastName, "lastName", OmitNull),
        FIELD(Email, "email", OmitNull),
        FIELD(CountryCodeDetected, "countryCodeDetected", OmitNull),
        FIELD(Username, "username", OmitNull),
        FIELD(LanguagePreference, "languagePreference", OmitNull),
        FIELD(LinkedAccountsAvailable, "linkedAccountsAvailable"),
        FIELD(IsComplete, "complete"),
        FIELD(Status, "status", OmitNull)
    )
};

struct Guest : RecordOf<Guest> {
    QString ETag; // a change of the profile names the state that it is based on
    Ref<Profile> Profile;

    RECORD(FIELD(ETag, "etag"), FIELD(Profile, "profile"))
};

using UpdateGuardianManagedChild = Guest;

struct InputProfile : RecordOf<InputProfile> {
    QString FirstName;
    QString LastName;
    QString Email;
    QString Username;
    QString LanguagePreference;

    static Ref<InputProfile> FromProfile(const Profile& profile) {
        const auto input = New<InputProfile>();
        input->FirstName = profile.FirstName;
        input->LastName = profile.LastName;
        input->Email = profile.Email;
        input->Username = profile.Username;
        input->LanguagePreference = profile.LanguagePreference;
        return input;
    }

    RECORD(
        FIELD(FirstName, "firstName"),
        FIELD(LastName, "lastName"),
        FIELD(Email, "email"),
        FIELD(Username, "username"),
        FIELD(LanguagePreference, "languagePreference")
    )
};

struct InputGuest : RecordOf<InputGuest> {
    QString Password;
    Ref<InputProfile> Profile;
    List<Ref<MarketingStatus>> Marketing;
    List<QString> LegalAssertions;

    RECORD(
        FIELD(Password, "password", Secret),
        FIELD(Profile, "profile"),
        FIELD(Marketing, "marketing"),
        FIELD(LegalAssertions, "legalAssertions")
    )
};

struct RegisterGuestResult : RecordOf<RegisterGuestResult, LoginGuest> {
    Ref<Profile> Profile;

    RECORD(FIELD(Profile, "profile"))
};

struct InputUpdateGuest : RecordOf<InputUpdateGuest> {
    QString ETag;
    List<Ref<MarketingStatus>> Marketing;
    List<QString> LegalAssertions;
    Ref<Profile> Profile;

    RECORD(
        FIELD(ETag, "etag", OmitNull),
        FIELD(Marketing, "marketing", OmitNull),
        FIELD(LegalAssertions, "legalAssertions", OmitNull),
        FIELD(Profile, "profile", OmitNull)
    )
};

struct Validation : RecordOf<Validation> {
    QString Email;
    QString Username;
    QString DisplayName;
    QString Password;

    RECORD(
        FIELD(Email, "email"),
        FIELD(Username, "username"),
        FIELD(DisplayName, "displayName"),
        FIELD(Password, "password", Secret)
    )
};

struct GuestEmail : RecordOf<GuestEmail> {
    QString Email;

    RECORD(FIELD(Email, "email"))
};

struct GuestFlow : RecordOf<GuestFlow> {
    Corvent::GuestFlowType GuestFlowType{};

    RECORD(FIELD(GuestFlowType, "guestFlow"))
};

} // namespace Pryx::Core::Authentication::Corvent
