#pragma once
// MediaFormatViewModel: the badge of one format of a title, such as UHD or audio description.

#include "Platform/Ui/ViewModel.h"

#include <QUrl>

namespace Pryx::Logic {

class MediaFormatViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Name, name) // of one that has no picture
    PROPERTY(QUrl, IconUri, iconUri)
    PROPERTY(QString, AccessibilityText, accessibilityText)
};

} // namespace Pryx::Logic
