#include "UpdateMaturityRatingPage.h"

#include "moc_UpdateMaturityRatingPage.cpp"
