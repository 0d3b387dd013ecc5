#include "PasswordLicensePlatePage.h"

#include "moc_PasswordLicensePlatePage.cpp"
