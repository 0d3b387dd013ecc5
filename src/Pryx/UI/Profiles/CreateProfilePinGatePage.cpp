#include "CreateProfilePinGatePage.h"

#include "moc_CreateProfilePinGatePage.cpp"
