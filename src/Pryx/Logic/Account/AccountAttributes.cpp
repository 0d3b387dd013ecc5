/*
 * Copies the e-mail, the verification flag and the locations from a loosely typed JSON map into a
 * new object, which is returned even if nothing fits.
 */
#include "AccountAttributes.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Orchestration::Models;

Ref<AccountAttributes> ReadAccountAttributes(const Dict<Json>& attributes) {
    // A value of the wrong kind, such as a number under "email", is treated like a missing one.
    const auto find = [&](const char* key, Json::Kind kind) {
        const Json* value = attributes.Find(key);
        return value && value->GetKind() == kind ? *value : Json();
    };
    const auto read = New<AccountAttributes>();
    read->Email = find("email", Json::Kind::Text).ToText();
    read->UserVerified = find("userVerified", Json::Kind::Bool).ToBool();
    if (const Json locations = find("locations", Json::Kind::Object); !locations.IsNull())
        read->Locations = FromJson<Locations>(locations);
    return read;
}

} // namespace Pryx::Logic
