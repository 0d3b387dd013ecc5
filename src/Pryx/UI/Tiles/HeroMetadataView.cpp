#include "HeroMetadataView.h"

#include "moc_HeroMetadataView.cpp"
