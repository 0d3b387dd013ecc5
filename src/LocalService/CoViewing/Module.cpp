/*
 * Puts the co-viewing service on the event socket and adds two control addresses, one that lists
 * the groups and one that acts for a member without a real phone. One Groups object is shared by
 * the socket handlers and both routes, so each sees what the others did. An act from the control
 * address is turned into the data a phone would send and goes through Groups::Take, as the
 * socket's events do.
 */
#include "Module.h"

#include "Groups.h"
#include "LocalService/Catalogue/Catalogue.h"

namespace LocalService {

namespace {
const QHash<QString, QString> RequestsOfPhones{
    {"create", "group:createRequested"},
    {"join", "group:joinRequested"},
    {"leave", "group:profileLeaveRequested"},
    {"choose", "playhead:createRequested"},
    {"play", "playhead:playRequested"},
    {"pause", "playhead:pauseRequested"},
    {"seek", "playhead:seekRequested"},
    {"react", "reactions:reactionSent"},
};

// Goes through the accounts in their order and stops at the first match, so of two profiles with
// one name the later cannot be reached.
std::pair<Ref<Account>, Ref<Profile>> FindByName(const Server& server, const QString& name) {
    for (const Ref<Account>& account : server.State.Accounts)
        for (const Ref<Profile>& profile : account->Profiles)
            if (profile->Name == name)
                return {account, profile};
    throw Refusal(404, "not-found", "Nobody has this name: " + name);
}

// What a phone would know of the group that is asked for, or else of the newest.
Json KnownOfGroup(const Groups& groups, const QString& groupId) {
    // The list has the newest first, so an empty id matches at once and gives the newest group.
    // With no match the object stays empty, and "create" can go on without a group.
    for (const Ref<Group>& group : groups.All())
        if (groupId.isEmpty() || group->Id == groupId)
            return Fields({
                {"groupId", group->Id},
                {"playheadId", group->Playhead.Id},
                {"currentPlayheadId", group->Playhead.Id},
                {"playheadPositionMs", qint64(group->Playhead.PositionNow() / 1ms)},
            });
    return Json::Object();
}

// Stands in for the phone on which somebody accepts an invitation, reacts, or does what any member may.
Answer ActAsPhone(const Server& server, Groups& groups, const Request& request) {
    const QString verb = request.Parts["verb"];
    if (!RequestsOfPhones.contains(verb))
        throw Refusal(404, "not-found");
    const Json wanted = request.Content();
    const auto [account, profile] = FindByName(server, TextAt(wanted, "who"));
    // May be null, and the duration below is then 0.
    const auto title = Catalogue::Get().Find(wanted[u"contentId"].ToText());
    const Json own = Fields({
        {"requestId", NewId()},
        {"profileName", profile->Name},
        {"profileAvatarId", At(profile->Attributes, "avatar.id")},
        {"deviceName", "Phone"},
        {"playState", verb == "seek" ? "playing" : "paused"},
        {"contentDurationMs", qint64(title ? title->Length() / 1ms : 0)},
    });
    Claims phone;
    // Made from the profile's id, so that somebody's later acts come from the same phone as the
    // first.
    phone.Device = "phone-" + profile->Id;
    phone.Account = account->Id;
    phone.Profile = profile->Id;
    const Json known = Merged(own, KnownOfGroup(groups, request.Value("groupId")));
    groups.Take(RequestsOfPhones[verb], phone, Merged(known, wanted));
    return Answer(204);
}

Json Overview(const Groups& groups) {
    Json all = Json::Array();
    for (const Ref<Group>& group : groups.All()) {
        // Shown as the first member sees it, so a group in the list must have at least one.
        const Json state = group->ShownTo(*group->Members[0], {})[u"groupState"];
        all.Add(Merged(state, Fields({{"playhead", group->ShownPlayhead()}})));
    }
    return all;
}
} // namespace

void AddCoViewing(Server& server) {
    const auto groups = New<Groups>(server);
    // Each handler keeps its own copy of the short name, which Take expects without the prefix
    // that the socket uses.
    for (const QString& request : Groups::Requests())
        server.Socket.Add(
            "urn:pryx:event:tandro:fed:" + request,
            [=](const Claims& caller, const Json& data) { groups->Take(request, caller, data); }
        );
    const auto list = [groups](const Request&) { return Overview(*groups); };
    const auto act = [groups, &server](const Request& request) {
        return ActAsPhone(server, *groups, request);
    };
    server.Routes.Add({.Method = "GET", .Path = "/control/groups"}, list);
    server.Routes.Add({.Method = "POST", .Path = "/control/groups/{verb}"}, act);
}

} // namespace LocalService
