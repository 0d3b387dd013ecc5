#include "LogoutAllDevicesPasswordPage.h"

#include "moc_LogoutAllDevicesPasswordPage.cpp"
