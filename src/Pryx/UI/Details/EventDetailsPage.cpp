#include "EventDetailsPage.h"

#include "moc_EventDetailsPage.cpp"
