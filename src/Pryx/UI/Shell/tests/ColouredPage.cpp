#include "ColouredPage.h"

#include "moc_ColouredPage.cpp"
