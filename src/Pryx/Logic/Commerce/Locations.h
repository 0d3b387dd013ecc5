#pragma once
// How places are written for the user.

#include "Kest/Sdk/Commerce/OrderModels.h"

namespace Pryx::Logic {

// A place in a list from which the user chooses.
struct LocationItem : Object {
    QString City;
    QString State;
    QString PostalCode;
};

template <class Location>
QString ToShortLocationString(const Location& location) {
    return location.City + ", " + location.State;
}

inline QString ToLongLocationString(const Kest::Sdk::Commerce::ZipLocation& location) {
    return ToShortLocationString(location) + ", " + location.Country;
}

inline QString ToLongLocationString(const LocationItem& location) {
    return ToShortLocationString(location) + ", " + location.PostalCode;
}

} // namespace Pryx::Logic
