#include "Pryx/Logic/Commerce/Locations.h"

#include <gtest/gtest.h>

using namespace Pryx::Logic;

TEST(Locations, EndWithTheCountryOrThePostalCode) {
    Kest::Sdk::Commerce::ZipLocation found;
    found.City = "Rome";
    found.Country = "IT";
    EXPECT_EQ(ToLongLocationString(found), "Rome, , IT"); // no part is left out
    LocationItem item;
    item.City = "Springfield";
    item.State = "IL";
    item.PostalCode = "62701";
    EXPECT_EQ(ToShortLocationString(item), "Springfield, IL");
    EXPECT_EQ(ToLongLocationString(item), "Springfield, IL, 62701");
}
