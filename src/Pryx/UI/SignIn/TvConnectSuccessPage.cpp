#include "TvConnectSuccessPage.h"

#include "moc_TvConnectSuccessPage.cpp"
