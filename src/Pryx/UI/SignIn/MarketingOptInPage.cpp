#include "MarketingOptInPage.h"

#include "moc_MarketingOptInPage.cpp"
