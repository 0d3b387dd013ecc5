#include "AppSettingsPage.h"

#include "moc_AppSettingsPage.cpp"
