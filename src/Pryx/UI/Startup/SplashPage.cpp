#include "SplashPage.h"

#include "moc_SplashPage.cpp"
