#include "Device.h"

#include "moc_Device.cpp"
