#include "WelcomePage.h"

#include "moc_WelcomePage.cpp"
