#include "UpdatePasswordPage.h"

#include "moc_UpdatePasswordPage.cpp"
