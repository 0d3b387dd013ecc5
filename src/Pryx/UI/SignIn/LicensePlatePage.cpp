#include "LicensePlatePage.h"

#include "moc_LicensePlatePage.cpp"
