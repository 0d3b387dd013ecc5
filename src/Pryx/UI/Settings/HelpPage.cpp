#include "HelpPage.h"

#include "moc_HelpPage.cpp"
