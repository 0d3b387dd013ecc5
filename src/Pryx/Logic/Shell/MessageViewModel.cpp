#include "MessageViewModel.h"

#include "moc_MessageViewModel.cpp"
