#include "SetMaturityForOthersPage.h"

#include "moc_SetMaturityForOthersPage.cpp"
