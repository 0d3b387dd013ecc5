#include "LogoutAllDevicesPage.h"

#include "moc_LogoutAllDevicesPage.cpp"
