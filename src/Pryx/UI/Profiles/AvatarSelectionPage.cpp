#include "AvatarSelectionPage.h"

#include "moc_AvatarSelectionPage.cpp"
