#include "AddProfileUpdateMaturityRatingPage.h"

#include "moc_AddProfileUpdateMaturityRatingPage.cpp"
