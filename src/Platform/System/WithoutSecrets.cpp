/*
 * Writes the record twice, in full and as for a log, and walks both trees side by side to drop
 * what only the log masks.
 */
#include "WithoutSecrets.h"

namespace System {

static bool IsHidden(const Json& json) {
    return json.IsText() && json.ToText() == "***";
}

// Written for a log, the record differs only in its secrets.
static Json KeepCommon(const Json& json, const Json& logged) {
    const bool isObject = json.GetKind() == Json::Kind::Object;
    if (!isObject && json.GetKind() != Json::Kind::Array)
        return json;
    Json kept = isObject ? Json::Object() : Json::Array();
    for (std::size_t i = 0; i < json.Members().size(); ++i) {
        const Json& member = json.Members()[i];
        const Json& loggedMember = logged.Members()[i];
        // A text that really is "***" reads the same in both and stays; "abc" beside "***" goes. A
        // masked object goes here too, before the walk could look for members in its mask.
        if (IsHidden(member) || !IsHidden(loggedMember))
            kept.Add(member.Name, KeepCommon(member, loggedMember));
    }
    return kept;
}

Json WithoutSecrets(const Record& record) {
    return KeepCommon(ToJson(record), ToJson(record, Use::Log));
}

} // namespace System
