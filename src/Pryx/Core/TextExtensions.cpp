#include "TextExtensions.h"

#include <QRegularExpression>
#include <QTextDocumentFragment>

namespace Pryx::Core {

// Between two bars, since white space at the ends of a document is dropped.
static QString DecodeEntity(const QString& entity) {
    return QTextDocumentFragment::fromHtml("<pre>|" + entity + "|</pre>").toRawText().mid(1).chopped(1);
}

QString HtmlDecode(const QString& text) {
    static const QRegularExpression entity(R"(&#?\w+;)");
    QString decoded;
    qsizetype copied = 0;
    for (const auto& found : entity.globalMatch(text)) {
        decoded += text.mid(copied, found.capturedStart() - copied) + DecodeEntity(found.captured());
        copied = found.capturedEnd();
    }
    return decoded + text.mid(copied);
}

QString RemoveNonDigits(QString text) {
    return text.removeIf([](QChar letter) { return !letter.isDigit(); });
}

} // namespace Pryx::Core
