#pragma once
// What reaches a person or a device by another way than an answer: pass codes by mail, a code on the screen.

#include "LocalService/Server/Server.h"

namespace LocalService {

void SendPasscode(Server& server, const QString& email); // refused when nobody has this address
Ref<Account> RedeemPasscode(Server& server, const QString& email, const QString& passcode);
void CheckNewPassword(const QString& password);

QString AddPlate(Server& server, const Claims& caller, TimeSpan lifetime);
QString DeviceWithPlate(const Server& server, const QString& plate);
Ref<Device> DeviceOfGrant(const Server& server, const Json& input);
void TellSignedIn(Server& server, const QString& device, const Account& account, bool isNew = false);

} // namespace LocalService
