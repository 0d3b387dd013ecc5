#include "LumraIntroPage.h"

#include "moc_LumraIntroPage.cpp"
