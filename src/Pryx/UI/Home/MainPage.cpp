#include "MainPage.h"

#include "moc_MainPage.cpp"
