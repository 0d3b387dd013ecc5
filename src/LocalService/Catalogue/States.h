#pragma once
// States: what sets a few titles apart from the rest, from data/states.json: they are still to come, sold
// early, on the air, or have versions. docs/local-service.md lists them.

#include "Assets.h"

namespace LocalService {

const Json& StateOf(const Title& title); // null for most

Json InItsState(const Server& server, const Item& item, const Json& asset);
bool IsOut(const Title& title);         // may be watched by everybody, of a series at least one season
Json PromoLabelsOf(const Title& title); // their dates move with today's

} // namespace LocalService
