#include "MessagePage.h"

#include "moc_MessagePage.cpp"
