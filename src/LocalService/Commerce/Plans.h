#pragma once
// What can be bought, and what follows for an account that has bought it.

#include "LocalService/Accounts/People.h"

namespace LocalService {

const Json& Shop();              // data/commerce.json
Json PlanOf(const QString& sku); // refused when there is none

// Its subscription runs, and includes the title or else the account has bought it.
bool MayPlay(const Account& account, const QString& media);

// Devices hear that their tokens are out of date, and with the new ones of the change.
void SetStanding(Server& server, Account& account, Standing standing, const QString& sku = {});

using ShopHandler = std::function<Answer(Server& server, const Request& request)>;
void AddShopRoute(
    Server& server, const char* endpoint, const char* method, const char* path, Caller who, ShopHandler run
);

} // namespace LocalService
