#include "PageBase.h"

#include "moc_PageBase.cpp"
