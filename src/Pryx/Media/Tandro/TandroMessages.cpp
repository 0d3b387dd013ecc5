/*
 * Finds and removes the profiles of a group by their id, passing over null entries in the list.
 */
#include "TandroMessages.h"

namespace Pryx::Media::Tandro {

Ref<GroupProfile> GroupState::FindProfile(const QUuid& groupProfileId) const {
    for (const Ref<GroupProfile>& profile : Profiles)
        if (profile && profile->GroupProfileId == groupProfileId)
            return profile;
    return {};
}

bool GroupState::RemoveProfile(const QUuid& groupProfileId) {
    const Ref<GroupProfile> member = FindProfile(groupProfileId);
    // The member was just taken from this list, so the search cannot reach the end and the index
    // is valid.
    if (member)
        Profiles.RemoveAt(std::ranges::find(Profiles, member) - Profiles.begin());
    return bool(member);
}

} // namespace Pryx::Media::Tandro
