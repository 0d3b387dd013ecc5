/*
 * Keeps the per-title entries of states.json and lays them over what the catalogue answers:
 * changes are merged into an asset, and labels are tested or rewritten with dates counted from
 * now.
 */
#include "States.h"

#include "LocalService/Server/Data.h"

namespace LocalService {

const Json& StateOf(const Title& title) {
    return ReadData("states.json")[title.Id];
}

Json InItsState(const Server& server, const Item& item, const Json& asset) {
    const Json& changes = StateOf(*item.Title)[item.IsEpisode() ? u"episode" : u"asset"];
    if (changes.IsNull() || item.IsExtra())
        return asset;
    // The address is filled in on the written text, before parsing, so the placeholder is replaced
    // at any depth.
    const QByteArray pictures = (server.Origin() + "/v1/variant/quillon/").toUtf8();
    return Merged(asset, Json::Parse(changes.Write().replace("{pictures}", pictures)));
}

bool IsOut(const Title& title) {
    // A season still to come does not hold back its series.
    return std::ranges::none_of(StateOf(title)[u"labels"].Members(), [](const Json& label) {
        return label[u"type"].ToText() == "ComingSoon" && label[u"subType"].ToText() != "season";
    });
}

Json PromoLabelsOf(const Title& title) {
    Json labels = Json::Array();
    for (const Json& label : StateOf(title)[u"labels"].Members()) {
        Json shown = Json::Object();
        // A "days" of 2 becomes a "sunset" 48 hours from now; fractions of a day are dropped.
        for (const Json& member : label.Members())
            if (member.Name == "days")
                shown.Add(
                    "sunset",
                    (Clock::Now() + 24h * qint64(member.ToDouble())).ToText(DateTime::Form::Milliseconds)
                );
            else
                shown.Add(member.Name, member);
        labels.Add(shown);
    }
    return labels;
}

} // namespace LocalService
