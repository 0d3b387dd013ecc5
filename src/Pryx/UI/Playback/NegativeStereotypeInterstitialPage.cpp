#include "NegativeStereotypeInterstitialPage.h"

#include "moc_NegativeStereotypeInterstitialPage.cpp"
