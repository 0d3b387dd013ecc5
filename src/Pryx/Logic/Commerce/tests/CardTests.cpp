#include "../CreditCardHelper.h"
#include "../MaskHelper.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Logic;
using namespace Pryx::Logic::CreditCardHelper;

TEST(Cards, NumbersArePrintedInTheGroupsOfTheirIssuer) {
    const std::pair<const char*, const char*> cases[]{
        {"", ""},
        {"1234", "1234 "},
        {"4111-1111-1111-1111", "4111 1111 1111 1111"},
        {"378282246310005", "3782 822463 10005"},
        {"41111111111111111111", "4111 1111 1111 1111111"},
        {"11111111111111111111", "1111 1111 1111 1111"},
    };
    for (const auto& [typed, shown] : cases)
        EXPECT_EQ(ToCreditCardNumber(typed), shown);
}

TEST(Cards, IssuersAreToldByPrefixLengthAndSum) {
    const Checks begun{.Luhn = false, .Length = false};
    const std::tuple<const char*, Checks, const char*> cases[]{
        {"", begun, "AMEX DISCOVER ECMC VISA"},
        {"2", begun, "ECMC"},
        {"2721", begun, ""},
        {"4111 1111 1111 1111", {}, "VISA"},
        {"4111 1111 1111 1112", {}, ""},
        {"4111 1111 1111 111;", {}, ""}, // by its code this sign would count as 11, and pass
        {"4242", {}, ""},
    };
    for (const auto& [number, checks, issuers] : cases)
        EXPECT_EQ(GetMatchingIssuers(number, checks).join(u' '), issuers) << number;

    AddCreditCard("OWN", {.Prefixes = {"9"}, .PrefixExceptions = {"91"}});
    EXPECT_TRUE(CheckNumber("OWN", "9", begun));
    EXPECT_FALSE(CheckNumber("OWN", "912", begun));
    EXPECT_THROW(AddCreditCard("OWN", {}), ArgumentFailure);
    RemoveCreditCard("OWN");
    EXPECT_FALSE(CheckNumber("OWN", "9", begun));
}

TEST(Cards, TheMaskKeepsSpacesAndCaretInPlace) {
    const struct {
        MaskHelper::FieldState Before, Edited, Shown;
    } cases[]{
        {{"411", 3}, {"4111", 4}, {"4111 ", 5}},
        {{"4111 ", 5}, {"4111 1", 6}, {"4111 1", 6}},
        {{"41", 2}, {"41x", 3}, {"41", 2}},
        {{"", 0}, {"4111-2222-3", 11}, {"4111 2222 3", 11}},
        {{"4111 22", 1, 5}, {"492", 2}, {"492", 2}},
        {{"4111 22", 1, 5}, {"42", 1}, {"42", 1}},
        {{"4111 1", 6}, {"4111 ", 5}, {"4111 ", 5}},
        {{"4111 ", 5}, {"4111", 4}, {"411", 3}},
        {{"4111 23", 4}, {"411123", 4}, {"4111 3", 5}},
        {{"4111 ", 4}, {"4111", 4}, {"4111", 4}},
        {{"4123 4", 1}, {"423 4", 1}, {"4234 ", 1}},
    };
    for (const auto& [before, edited, expected] : cases) {
        const auto shown = MaskHelper::Execute(MaskType::CreditCardNumber, before, edited);
        EXPECT_EQ(shown.Text, expected.Text);
        EXPECT_EQ(shown.SelectionStart, expected.SelectionStart) << qPrintable(edited.Text);
    }
}
