#include "AgeVerificationPage.h"

#include "moc_AgeVerificationPage.cpp"
