#include "KidProofExitPage.h"

#include "moc_KidProofExitPage.cpp"
