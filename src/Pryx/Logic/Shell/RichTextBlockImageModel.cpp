#include "RichTextBlockImageModel.h"

#include "moc_RichTextBlockImageModel.cpp"
