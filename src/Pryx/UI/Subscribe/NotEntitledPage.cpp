#include "NotEntitledPage.h"

#include "moc_NotEntitledPage.cpp"
