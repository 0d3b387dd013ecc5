#pragma once
// RichTextBlockImageControl: a text with one small picture in it, such as the sign of a rating, in the place
// that the text names "${key}".

#include "Platform/Ui/Control.h"
#include "Pryx/Logic/Shell/RichTextBlockImageModel.h"
#include "Pryx/UI/Common/PictureStore.h"

namespace Pryx::UI {

class RichTextBlockImageControl : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(RichTextBlockImageControlCode)
    PROPERTY(QString, Text, text)
    PROPERTY(Pryx::Logic::RichTextBlockImageModel*, RichTextBlockImageModel, richTextBlockImageModel, nullptr)
    PROPERTY(double, ImageVerticalOffset, imageVerticalOffset, 0)   // downwards; counts from the next change
    PROPERTY(QColor, PictureGround, pictureGround, Qt::transparent) // where the text stands on a bright one
    PROPERTY(QString, Content, content)                             // as styled text
    PROPERTY(QString, Spoken, spoken)                               // as a screen reader says it

public:
    using Control::Control;

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void FetchPicture();
    void Rebuild();

    Ref<StoredPicture> picture_;
    QImage sign_;
    Connection arrived_;
};

} // namespace Pryx::UI
