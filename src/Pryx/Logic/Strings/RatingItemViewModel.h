#pragma once
// RatingItemViewModel: the badge of one maturity rating.

#include "Platform/Ui/ViewModel.h"

#include <QUrl>

namespace Pryx::Logic {

class RatingItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QUrl, ImageUri, imageUri)
    PROPERTY(QString, AccessibilityText, accessibilityText)
};

} // namespace Pryx::Logic
