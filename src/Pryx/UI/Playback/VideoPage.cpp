#include "VideoPage.h"

#include "moc_VideoPage.cpp"
