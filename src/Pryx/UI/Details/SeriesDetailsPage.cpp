#include "SeriesDetailsPage.h"

#include "moc_SeriesDetailsPage.cpp"
