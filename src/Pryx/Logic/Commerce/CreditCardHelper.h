#pragma once
// CreditCardHelper: the issuers of payment cards, and how their numbers are checked and printed.
//     CreditCardHelper::ToCreditCardNumber("378282246310005") == "3782 822463 10005"

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic::CreditCardHelper {

struct CreditCardInfo {
    List<int> Gaps; // a space follows after so many digits
    List<int> Lengths;
    List<QString> Prefixes; // absent: any
    List<QString> PrefixExceptions;
};

struct Checks {
    bool Luhn = true;
    bool Length = true;
    bool Prefix = true;
};

inline constexpr char CreditCardIssuerAmex[] = "AMEX";
inline constexpr char CreditCardIssuerDiscover[] = "DISCOVER";
inline constexpr char CreditCardIssuerEcmc[] = "ECMC";
inline constexpr char CreditCardIssuerVisa[] = "VISA";

// One table of issuers serves the whole process.
const Dict<CreditCardInfo>& CreditCards();
const CreditCardInfo& DefaultCreditCardInfo(); // for a number whose issuer cannot be told
void OverrideDefaultCreditCards(Dict<CreditCardInfo> creditCards);
void AddCreditCard(const QString& issuer, CreditCardInfo info); // fails when it is there
void RemoveCreditCard(const QString& issuer);

// Spaces in the number do not count.
QStringList GetMatchingIssuers(const QString& number, Checks checks);
bool CheckNumber(const QString& issuer, const QString& number, Checks checks);
bool CheckNumber(const CreditCardInfo& info, QString number, Checks checks);

bool CheckLuhn(const QString& number);
bool CheckPrefix(const QString& number, const QString& prefix); // an incomplete number may still get it
bool CheckPrefixException(const QString& number, const QString& exception);

QString DigitsOf(const QString& text);
QString ToCreditCardNumber(const QString& value); // in groups; a complete one ends with its space

} // namespace Pryx::Logic::CreditCardHelper
