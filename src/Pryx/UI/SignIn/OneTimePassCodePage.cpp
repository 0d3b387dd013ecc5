#include "OneTimePassCodePage.h"

#include "moc_OneTimePassCodePage.cpp"
