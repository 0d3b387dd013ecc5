/*
 * Turns parsed tags back into playlist text and reads or edits their attributes on the way.
 * Setters go through SetAttribute or SetFlag, which mark a tag as changed; AsHlsString looks at
 * that mark and gives either the text as read or one built from the attributes. HlsPlaylist
 * strings its items together in their order.
 */
#include "HlsPlaylist.h"

#include <QLocale>

namespace Pryx::Media::Hls {

static const QString endOfLine = "\r\n";

void HlsBlock::AddAdditionalInfo(const QString& line) {
    // Null means no line yet, while "" is one blank line. So a blank line followed by "a" gives
    // "\r\na", and the break between them is not lost.
    if (AdditionalInfo.isNull())
        AdditionalInfo = "";
    else
        AdditionalInfo += endOfLine;
    AdditionalInfo += line;
}

static QString Join(const QString& tag, const HlsBlock& block) {
    return block.AdditionalInfo.isEmpty() ? tag : tag + endOfLine + block.AdditionalInfo;
}

QString HlsContent::AsHlsString() const {
    return Content.Tag.isNull() ? Content.AdditionalInfo : Join(Content.Tag, Content);
}

// The fallback stands in only for a missing attribute; one that is there with an empty value comes
// back empty.
QString ExtTag::GetAttribute(const QString& name, const QString& fallback) const {
    const ExtTagAttributeValue* attribute = attributes_.Find(name);
    return attribute ? attribute->Value : fallback;
}

bool ExtTag::GetYesNoAttribute(const QString& name) const {
    return GetAttribute(name).compare(u"YES", Qt::CaseInsensitive) == 0;
}

bool ExtTag::Mentions(const QString& name, const char* word) const {
    return GetAttribute(name).contains(QLatin1StringView(word), Qt::CaseInsensitive);
}

Dict<QString> ExtTag::GetAttributes() const {
    auto attributes = Dict<QString>::Empty();
    for (const auto& [name, attribute] : attributes_)
        attributes[name] = attribute.Value;
    return attributes;
}

void ExtTag::SetAttribute(const QString& name, const QString& value, bool requiresQuotes) {
    if (const ExtTagAttributeValue* known = attributes_.Find(name)) {
        // An equal value leaves the tag unmarked, so it keeps its exact original text.
        if (known->Value == value)
            return;
        attributes_[name].Value = value;
    } else {
        attributes_[name] = {value, requiresQuotes};
    }
    isDirty_ = true;
}

// The result of Remove is or-ed in, so that a removal without effect cannot clear the mark of an
// earlier change.
void ExtTag::SetFlag(const QString& name, bool value) {
    if (value)
        SetAttribute(name, "YES", false);
    else
        isDirty_ |= attributes_.Remove(name);
}

QString ExtTag::AsHlsString() const {
    if (!isDirty_)
        return HlsContent::AsHlsString();
    // A NAME with quotes and a DEFAULT without them become
    // #EXT-X-MEDIA:NAME="English",DEFAULT=YES; the lines that belong to the tag follow unchanged.
    QStringList attributes;
    for (const auto& [name, attribute] : attributes_) {
        const QString quote = attribute.RequiresQuotes ? "\"" : "";
        attributes += name + '=' + quote + attribute.Value + quote;
    }
    return Join(type_ + attributes.join(','), Content);
}

template <class Number>
static std::optional<Number> Read(Number number, bool isValid) {
    return isValid ? std::optional(number) : std::nullopt;
}

std::optional<qint64> Variant::GetInteger(const QString& name) const {
    bool isValid = false;
    const qint64 number = GetAttribute(name).toLongLong(&isValid);
    return Read(number, isValid);
}

void Variant::SetInteger(const QString& name, std::optional<qint64> value) {
    SetAttribute(name, value ? QString::number(*value) : QString(), false);
}

std::optional<double> Variant::FrameRate() const {
    bool isValid = false;
    const double number = GetAttribute("FRAME-RATE").toDouble(&isValid);
    return Read(number, isValid);
}

void Variant::SetFrameRate(std::optional<double> value) {
    // The shortest text that reads back as the same double: 29.97 gives "29.97".
    const QString text = value ? QString::number(*value, 'g', QLocale::FloatingPointShortest) : QString();
    SetAttribute("FRAME-RATE", text, false);
}

std::optional<int> AudioRendition::NumericChannels() const {
    bool isValid = false;
    const int number = Channels().toInt(&isValid);
    return Read(number, isValid);
}

QString HlsPlaylist::AsHlsString() const {
    QString text;
    for (const Ref<HlsContent>& item : Items)
        text += item->AsHlsString() + endOfLine;
    return text;
}

} // namespace Pryx::Media::Hls
