#include "SubscriptionItemViewModel.h"

#include "moc_SubscriptionItemViewModel.cpp"
