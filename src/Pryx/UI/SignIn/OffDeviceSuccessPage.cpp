#include "OffDeviceSuccessPage.h"

#include "moc_OffDeviceSuccessPage.cpp"
