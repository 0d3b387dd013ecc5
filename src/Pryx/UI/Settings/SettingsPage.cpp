#include "SettingsPage.h"

#include "moc_SettingsPage.cpp"
