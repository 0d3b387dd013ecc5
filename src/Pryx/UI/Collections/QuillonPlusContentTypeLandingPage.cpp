#include "QuillonPlusContentTypeLandingPage.h"

#include "moc_QuillonPlusContentTypeLandingPage.cpp"
