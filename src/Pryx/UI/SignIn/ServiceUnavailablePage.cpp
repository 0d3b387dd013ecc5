#include "ServiceUnavailablePage.h"

#include "moc_ServiceUnavailablePage.cpp"
