#include "AddProfilePinGatePage.h"

#include "moc_AddProfilePinGatePage.cpp"
