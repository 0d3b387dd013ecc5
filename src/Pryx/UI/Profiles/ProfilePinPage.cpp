#include "ProfilePinPage.h"

#include "moc_ProfilePinPage.cpp"
