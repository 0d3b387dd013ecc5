#include "CtvActivationPairingPage.h"

#include "moc_CtvActivationPairingPage.cpp"
