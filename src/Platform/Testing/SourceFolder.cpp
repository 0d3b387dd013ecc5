#include "Testing.h"

#include <QDir>

QString Testing::SourceFolderOf(const char* file) {
    return QFileInfo(QDir(CHECKOUT), file).absolutePath();
}
