#include "XmlElement.h"

#include <QStringDecoder>

namespace Pryx::Media::Advertising {

static constexpr qsizetype MaxBytes = 4 << 20;
static constexpr int MaxDepth = 128;
static constexpr int MaxAttributes = 1000;

// Qt compares each attribute of a tag with all others, which can take minutes. A tag has no "<" inside.
static bool HasCrowdedTag(const QByteArray& document) {
    const auto encoding =
        QStringConverter::encodingForData(document, u'<').value_or(QStringConverter::Latin1);
    const QString text = QStringDecoder(encoding).decode(document);
    int attributes = 0;
    QChar before;
    for (const QChar character : text) {
        if (character == u'<')
            attributes = 0;
        else if (before == u'=' && (character == u'"' || character == u'\'') && ++attributes > MaxAttributes)
            return true;
        if (!character.isSpace())
            before = character;
    }
    return false;
}

static QXmlStreamReader::TokenType ReadNext(QXmlStreamReader& reader) {
    const auto token = reader.readNext();
    if (token == QXmlStreamReader::DTD && reader.text().contains(u'['))
        reader.raiseError("The document has declarations of its own.");
    if (token == QXmlStreamReader::EntityReference)
        reader.raiseError("The document uses an unknown entity.");
    if (reader.hasError())
        throw XmlFailure(QStringLiteral("Line %1: %2").arg(reader.lineNumber()).arg(reader.errorString()));
    return token;
}

XmlElement XmlElement::Parse(const QByteArray& document) {
    if (document.size() > MaxBytes || HasCrowdedTag(document))
        throw XmlFailure("The document is too large.");
    QXmlStreamReader reader(document);
    XmlElement root;
    while (!reader.atEnd())
        if (ReadNext(reader) == QXmlStreamReader::StartElement)
            root.Read(reader, 1);
    return root;
}

void XmlElement::Read(QXmlStreamReader& reader, int depth) {
    if (depth > MaxDepth)
        throw XmlFailure("The document is nested too deeply.");
    localName_ = reader.name().toString();
    isInNamespace_ = !reader.namespaceUri().isEmpty();
    // A plain copy would pin the reader's buffer.
    for (const QXmlStreamAttribute& attribute : reader.attributes())
        attributes_.append(attribute.qualifiedName().toString(), attribute.value().toString());

    QString run; // may arrive in several pieces
    for (;;) {
        const auto token = ReadNext(reader);
        if (token == QXmlStreamReader::Characters && !reader.isCDATA()) {
            run += reader.text();
            continue;
        }
        if (QString text = std::exchange(run, {}); !IsBlank(text))
            AddText(std::move(text));
        if (token == QXmlStreamReader::Characters)
            AddText(reader.text().toString());
        else if (token == QXmlStreamReader::StartElement)
            content_.emplace_back().Read(reader, depth + 1);
        else if (token == QXmlStreamReader::EndElement)
            return;
    }
}

void XmlElement::AddText(QString text) {
    content_.emplace_back().text_ = std::move(text);
}

const XmlElement& XmlElement::Missing() {
    static const XmlElement missing;
    return missing;
}

QString XmlElement::Attribute(const QString& name) const {
    return attributes_.hasAttribute(name) ? QString("").append(attributes_.value(name)) : QString();
}

const XmlElement& XmlElement::Child(QStringView path) const {
    const auto found = Children(path);
    return found.empty() ? Missing() : *found.front();
}

std::vector<const XmlElement*> XmlElement::Children(QStringView path) const {
    if (const qsizetype slash = path.indexOf(u'/'); slash >= 0)
        return Child(path.left(slash)).Children(path.mid(slash + 1));
    std::vector<const XmlElement*> found;
    for (const XmlElement& child : content_)
        if (child.Is(path))
            found.push_back(&child);
    return found;
}

const XmlElement& XmlElement::FirstChild() const {
    const auto found = std::ranges::find_if(content_, &XmlElement::operator bool);
    return found == content_.end() ? Missing() : *found;
}

qint64 XmlElement::CountElements() const {
    qint64 count = *this ? 1 : 0;
    for (const XmlElement& part : content_)
        count += part.CountElements();
    return count;
}

QString XmlElement::Text() const {
    if (!*this)
        return text_;
    QString text = "";
    for (const XmlElement& part : content_)
        text += part.Text();
    return text;
}

bool XmlElement::HasOwnText() const {
    return !std::ranges::all_of(content_, &XmlElement::operator bool);
}

} // namespace Pryx::Media::Advertising
