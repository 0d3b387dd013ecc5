#pragma once
// How places are written for the user.

#include "Kest/Sdk/Commerce/OrderModels.h"

namespace Pryx::Logic {

inline QString ToShortLocationString(const Kest::Sdk::Commerce::ZipLocation& location) {
    return location.City + ", " + location.State;
}

inline QString ToLongLocationString(const Kest::Sdk::Commerce::ZipLocation& location) {
    return ToShortLocationString(location) + ", " + location.Country;
}

} // namespace Pryx::Logic
