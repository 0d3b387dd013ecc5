#include "RichTextBlockImageControl.h"

#include "Platform/System/WebAddress.h"

namespace Pryx::UI {

void RichTextBlockImageControl::OnPropertyChanged(const QString& name) {
    if (name == TextProperty || name == ImageAspectRatioProperty || name == RichTextBlockImageModelProperty)
        Rebuild();
}

void RichTextBlockImageControl::Rebuild() {
    const auto* image = RichTextBlockImageModel();
    const QString placeholder = image && !image->Key().isEmpty() ? "${" + image->Key() + '}' : QString();
    const qsizetype at = placeholder.isEmpty() ? -1 : Text().indexOf(placeholder);
    const auto before = [&] { return at < 0 ? Text() : Text().left(at); };
    const QString after = at < 0 ? QString() : Text().mid(at + placeholder.size());
    if (!placeholder.isEmpty() && (before() + after).contains("${"))
        Alert("Unprocessed placeholders found: '" + before() + after + "'.");

    SetImageSource(image && System::IsWebAddress(image->ImageUri()) ? image->ImageUri() : QUrl());
    QString picture;
    if (at >= 0 && !ImageSource().isEmpty())
        picture = QStringLiteral("<img src=\"%1\" height=\"%2\" width=\"%3\" align=\"middle\">")
                      .arg(ImageSource().toString(QUrl::FullyEncoded).toHtmlEscaped())
                      .arg(qRound(image->ImageHeight()))
                      .arg(qRound(image->ImageHeight() * (ImageAspectRatio() > 0 ? ImageAspectRatio() : 1))
                      ); // or the height is ignored
    SetSpoken(at < 0 ? Text() : before() + image->ImageAccessibilityText() + after);
    SetContent(before().toHtmlEscaped() + picture + after.toHtmlEscaped());
}

} // namespace Pryx::UI

#include "moc_RichTextBlockImageControl.cpp"
