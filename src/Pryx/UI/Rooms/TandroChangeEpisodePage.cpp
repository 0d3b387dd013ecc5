#include "TandroChangeEpisodePage.h"

#include "moc_TandroChangeEpisodePage.cpp"
