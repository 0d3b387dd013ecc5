#include "CollectionPage.h"

#include "moc_CollectionPage.cpp"
