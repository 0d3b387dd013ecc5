#include "LogInPage.h"

#include "moc_LogInPage.cpp"
