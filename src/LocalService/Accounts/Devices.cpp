/*
 * Makes and checks the proofs that lead a person or a device to an account: passcodes for an
 * e-mail address, plates for a device, and off-device grants. Passcodes and plates are kept in
 * maps of the server, where one function writes an entry and another looks it up. TellSignedIn
 * pushes a refresh token to the device over its socket.
 */
#include "Devices.h"

#include "People.h"

#include <QRandomGenerator>

namespace LocalService {

// bounded(n) gives 0 to n - 1, so each index is valid as long as letters is not empty.
static QString RandomCode(const QString& letters, int count) {
    QString code;
    for (int i = 0; i < count; ++i)
        code += letters[QRandomGenerator::system()->bounded(int(letters.size()))];
    return code;
}

void SendPasscode(Server& server, const QString& email) {
    const Ref<Account> account = server.State.FindByEmail(email);
    if (!account)
        throw Refusal(404, "idp.error.identity.not-found");
    // The key is the address as the account has it, not as it was typed, so that RedeemPasscode
    // finds the entry. A new code replaces the earlier one.
    server.Passcodes[account->Email] = RandomCode("0123456789", 6);
}

Ref<Account> RedeemPasscode(Server& server, const QString& email, const QString& passcode) {
    const Ref<Account> account = server.State.FindByEmail(email);
    if (!account)
        throw Refusal(404, "idp.error.identity.not-found");
    const QString* sent = server.Passcodes.Find(account->Email);
    // A wrong code leaves the entry in place; the right one removes it and so works once.
    if (!sent || *sent != passcode)
        throw Refusal(400, "idp.error.otp.invalid-passcode");
    server.Passcodes.Remove(account->Email);
    return account;
}

void CheckNewPassword(const QString& password) {
    constexpr int Least = 6;
    if (password.size() < Least)
        throw Refusal(400, "idp.error.password.invalid-value", "A password has at least six characters.");
}

QString AddPlate(Server& server, const Claims& caller, TimeSpan lifetime) {
    // The letters leave out I, O, 0 and 1, which are easily confused when read and typed.
    const QString plate = RandomCode("ABCDEFGHJKLMNPQRSTUVWXYZ23456789", 8);
    server.Plates[plate] = {caller.Device, Clock::Now() + lifetime, caller.Profile};
    return plate;
}

QString DeviceWithPlate(const Server& server, const QString& plate) {
    // Plates are made in capitals, so typed text such as "abcd2345 " has to become "ABCD2345"
    // first.
    const auto* found = server.Plates.Find(plate.trimmed().toUpper());
    if (!found || found->Expires < Clock::Now())
        throw Refusal(404, "device.error.license.not.found");
    return found->Device;
}

Ref<Device> DeviceOfGrant(const Server& server, const Json& input) {
    const Tokens::Reading reading =
        server.Tokens().Read(TokenKind::OffDevice, TextAt(input, "offDeviceGrant"));
    if (reading.State != Tokens::State::Valid)
        throw Refusal(400, "device.error.offdevicegrant.invalid");
    return server.State.Devices.At(reading.Claims->Device);
}

void TellSignedIn(Server& server, const QString& device, const Account& account, bool isNew) {
    Claims claims;
    claims.Device = device;
    QString profile; // a device that only asked for a grant keeps its own
    // Only a profile of this account counts. Without one, profile stays null and SignedIn may
    // choose a sole profile that has no PIN.
    for (const auto& [code, plate] : server.Plates)
        if (plate.Device == device && account.Find(plate.Profile))
            profile = plate.Profile;
    claims = SignedIn(account, claims, profile);
    server.Socket.Send(
        device,
        "urn:pryx:event:offDeviceLogin:refresh",
        Fields({
            {"refreshToken", server.Tokens().Issue(TokenKind::Refresh, claims, server.Options.RefreshLifetime)
            },
            {"actionGrant", ActionGrantFor(server, account)},
            {"offDeviceRedemptionFlow", isNew ? "REGISTER" : "Login"},
        })
    );
}

} // namespace LocalService
