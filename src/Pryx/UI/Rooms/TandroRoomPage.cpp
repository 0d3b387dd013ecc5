#include "TandroRoomPage.h"

#include "moc_TandroRoomPage.cpp"
