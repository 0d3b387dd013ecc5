#include "HomePage.h"

#include "moc_HomePage.cpp"
