#include "AddProfilePage.h"

#include "moc_AddProfilePage.cpp"
