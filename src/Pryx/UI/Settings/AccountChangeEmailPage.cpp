#include "AccountChangeEmailPage.h"

#include "moc_AccountChangeEmailPage.cpp"
