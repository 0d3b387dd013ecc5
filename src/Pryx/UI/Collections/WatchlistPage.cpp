#include "WatchlistPage.h"

#include "moc_WatchlistPage.cpp"
