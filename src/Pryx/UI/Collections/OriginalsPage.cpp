#include "OriginalsPage.h"

#include "moc_OriginalsPage.cpp"
