#include "LegalCenterPage.h"

#include "moc_LegalCenterPage.cpp"
