#pragma once
// SignedOut: the message that the account has left this device. Whatever holds data of an account follows
// it, with a line in its module:
//     app.On<SignedOut, ActionGrants>(&ActionGrants::Clear);

namespace Pryx::Logic {

struct SignedOut {};

} // namespace Pryx::Logic
