#include "EarlyAccessPurchasePage.h"

#include "moc_EarlyAccessPurchasePage.cpp"
