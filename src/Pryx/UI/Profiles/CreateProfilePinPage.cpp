#include "CreateProfilePinPage.h"

#include "moc_CreateProfilePinPage.cpp"
