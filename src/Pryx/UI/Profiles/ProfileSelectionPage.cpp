#include "ProfileSelectionPage.h"

#include "moc_ProfileSelectionPage.cpp"
