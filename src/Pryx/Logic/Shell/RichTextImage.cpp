#include "RichTextImage.h"

#include "moc_RichTextImage.cpp"
