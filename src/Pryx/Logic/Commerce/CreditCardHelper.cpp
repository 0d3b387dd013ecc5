#include "CreditCardHelper.h"

namespace Pryx::Logic::CreditCardHelper {

static Dict<CreditCardInfo> MakeTable() {
    List<QString> ecmc{"51", "52", "53", "54", "55"};
    for (int prefix = 2221; prefix <= 2720; ++prefix)
        ecmc.Add(QString::number(prefix));
    const List<QString> discover{"6011", "644", "645", "646", "647", "648", "649", "65"};
    return {
        {CreditCardIssuerAmex, {.Gaps = {4, 10}, .Lengths = {15}, .Prefixes = {"34", "37"}}},
        {CreditCardIssuerDiscover, {.Gaps = {4, 8, 12}, .Lengths = {16, 19}, .Prefixes = discover}},
        {CreditCardIssuerEcmc, {.Gaps = {4, 8, 12}, .Lengths = {16}, .Prefixes = ecmc}},
        {CreditCardIssuerVisa, {.Gaps = {4, 8, 12}, .Lengths = {16, 18, 19}, .Prefixes = {"4"}}},
    };
}

static Dict<CreditCardInfo>& Table() {
    static Dict<CreditCardInfo> table = MakeTable();
    return table;
}

const Dict<CreditCardInfo>& CreditCards() {
    return Table();
}

const CreditCardInfo& DefaultCreditCardInfo() {
    static const CreditCardInfo info{.Gaps = {4, 8, 12}, .Lengths = {16}};
    return info;
}

void OverrideDefaultCreditCards(Dict<CreditCardInfo> creditCards) {
    Table() = std::move(creditCards);
}

void AddCreditCard(const QString& issuer, CreditCardInfo info) {
    REQUIRE(issuer);
    if (Table().Find(issuer))
        throw ArgumentFailure("issuer", "This issuer is known already: " + issuer);
    Table()[issuer] = std::move(info);
}

void RemoveCreditCard(const QString& issuer) {
    REQUIRE(issuer);
    Table().Remove(issuer);
}

QStringList GetMatchingIssuers(const QString& number, Checks checks) {
    QStringList issuers;
    for (const auto& [issuer, info] : Table())
        if (CheckNumber(info, number, checks))
            issuers += issuer;
    return issuers;
}

bool CheckNumber(const QString& issuer, const QString& number, Checks checks) {
    REQUIRE(issuer);
    const CreditCardInfo* info = Table().Find(issuer);
    return info && CheckNumber(*info, number, checks);
}

static bool HasPrefixOf(const CreditCardInfo& info, const QString& number) {
    const auto begins = [&](const QString& prefix) { return CheckPrefix(number, prefix); };
    const auto rulesOut = [&](const QString& exception) { return CheckPrefixException(number, exception); };
    return (!info.Prefixes || std::ranges::any_of(info.Prefixes, begins)) &&
        std::ranges::none_of(info.PrefixExceptions, rulesOut);
}

bool CheckNumber(const CreditCardInfo& info, QString number, Checks checks) {
    number.remove(u' ');
    if (checks.Length)
        Require("Lengths", info.Lengths);
    return (!checks.Luhn || CheckLuhn(number)) && (!checks.Length || Contains(info.Lengths, number.size())) &&
        (!checks.Prefix || HasPrefixOf(info, number));
}

bool CheckLuhn(const QString& number) {
    if (DigitsOf(number) != number)
        return false;
    int sum = 0;
    for (qsizetype place = 0; place < number.size(); ++place) {
        const int value = number[number.size() - 1 - place].digitValue() * (place % 2 ? 2 : 1);
        sum += value > 9 ? value - 9 : value;
    }
    return sum % 10 == 0;
}

bool CheckPrefix(const QString& number, const QString& prefix) {
    return number.isEmpty() || number.startsWith(prefix) || prefix.startsWith(number);
}

bool CheckPrefixException(const QString& number, const QString& exception) {
    return !exception.isEmpty() && number.startsWith(exception);
}

QString DigitsOf(const QString& text) {
    return QString(text).removeIf([](QChar letter) { return letter < u'0' || letter > u'9'; });
}

QString ToCreditCardNumber(const QString& value) {
    QString text = DigitsOf(value);
    const QStringList issuers = GetMatchingIssuers(text, {.Luhn = false, .Length = false});
    const CreditCardInfo& info = issuers.size() == 1 ? Table().At(issuers[0]) : DefaultCreditCardInfo();
    if (!info.Lengths.empty())
        text.truncate(std::ranges::max(info.Lengths));
    int spaces = 0;
    for (const int gap : info.Gaps)
        if (gap + spaces <= text.size())
            text.insert(gap + spaces++, u' ');
    return text;
}

} // namespace Pryx::Logic::CreditCardHelper
