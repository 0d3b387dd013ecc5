#include "Guests.h"
#include "LocalService/Accounts/Devices.h"
#include "Module.h"

namespace LocalService {

namespace {
constexpr TimeSpan RecoveryLifetime = 15min;

Answer SendCode(Server& server, const Request& request) {
    const Ref<Account> account = GuestWithEmail(server, TextAt(request.Content(), "lookupValue"));
    SendPasscode(server, account->Email);
    const QString session = GuestToken(server, TokenKind::PasscodeSession, *account, RecoveryLifetime);
    return WithData(Fields({{"broadcastId", 1}, {"sessionId", session}}));
}

Answer RedeemCode(Server& server, const Request& request) {
    const Json content = request.Content();
    const Ref<Account> account = GuestOf(server, TokenKind::PasscodeSession, TextAt(content, "sessionId"));
    const QString* sent = account ? server.Passcodes.Find(account->Email) : nullptr;
    if (!sent || *sent != TextAt(content, "passcode"))
        throw Refusal(400, "NOTIFICATION_OTP_CODE_INVALID", "This code is wrong or too old.");
    server.Passcodes.Remove(account->Email);
    const Json token = Fields({
        {"access_token", GuestToken(server, TokenKind::GuestRecovery, *account, RecoveryLifetime)},
        {"raze", account->Id},
        {"ttl", qint64(ToSeconds(RecoveryLifetime))},
        {"loginValue", account->Email},
    });
    return WithData(Fields(
        {{"recoveryToken", token},
         {"accountRecoveryProfiles", Items(std::vector<Json>{GuestProfile(*account)})}}
    ));
}

Answer ChangePasswordByCode(Server& server, const Request& request) {
    const Ref<Account> account = BearerOf(server, TokenKind::GuestRecovery, request);
    const Json content = request.Content();
    if (GuestWithEmail(server, TextAt(content, "loginValue")) != account)
        throw Refusal(400, "EMAIL_AUTHORIZATION_FAILED", "The code was sent to another address.");
    SetGuestPassword(server, *account, TextAt(content, "newPassword"));
    return WithData({});
}

Answer LoginByCode(Server& server, const Request& request) {
    const Json content = request.Content();
    const QString token = TextAt(content, "recoveryToken");
    const Ref<Account> account = GuestOf(server, TokenKind::GuestRecovery, token);
    if (!account || account->Id != TextAt(content, "raze"))
        throw Refusal(400, "AUTHORIZATION_INVALID_OR_USED_CLICKBACK_TOKEN", "Please ask for a new code.");
    server.RevokedTokens += token;
    return LoggedIn(server, *account, request);
}
} // namespace

void AddRecovery(Server& server) {
    AddGuestRoute(server, "POST", "/notification/otp/recovery", SendCode);
    AddGuestRoute(server, "POST", "/otp/redeem", RedeemCode);
    AddGuestRoute(server, "POST", "/clickback-token/change-password", ChangePasswordByCode);
    AddGuestRoute(server, "POST", "/guest/login/recoveryToken", LoginByCode);
}

} // namespace LocalService
