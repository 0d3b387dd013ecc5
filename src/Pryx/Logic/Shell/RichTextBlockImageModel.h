#pragma once
// RichTextBlockImageModel: a small picture that stands in a text in place of "${key}".

#include "Platform/Ui/ViewModel.h"

#include <QUrl>

namespace Pryx::Logic {

class RichTextBlockImageModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Key, key)
    PROPERTY(QUrl, ImageUri, imageUri)
    PROPERTY(double, ImageHeight, imageHeight, DefaultImageHeight)
    PROPERTY(QString, ImageAccessibilityText, imageAccessibilityText)
    PROPERTY(QString, AccessibilityText, accessibilityText) // of the whole text

public:
    static constexpr double DefaultImageHeight = 11.5;
};

} // namespace Pryx::Logic
