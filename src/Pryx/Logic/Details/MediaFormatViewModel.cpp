#include "MediaFormatViewModel.h"

#include "moc_MediaFormatViewModel.cpp"
