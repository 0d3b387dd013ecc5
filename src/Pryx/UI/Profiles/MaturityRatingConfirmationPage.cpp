#include "MaturityRatingConfirmationPage.h"

#include "moc_MaturityRatingConfirmationPage.cpp"
