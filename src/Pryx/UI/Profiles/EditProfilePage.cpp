#include "EditProfilePage.h"

#include "moc_EditProfilePage.cpp"
