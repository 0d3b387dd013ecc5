#include "AccountPage.h"

#include "moc_AccountPage.cpp"
