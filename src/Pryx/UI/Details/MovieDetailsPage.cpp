#include "MovieDetailsPage.h"

#include "moc_MovieDetailsPage.cpp"
