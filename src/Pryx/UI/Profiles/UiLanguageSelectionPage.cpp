#include "UiLanguageSelectionPage.h"

#include "moc_UiLanguageSelectionPage.cpp"
