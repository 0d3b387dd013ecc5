/*
 * Turns the text of a master playlist into a list of items and back. ParseMasterPlaylist splits
 * the text into lines; each tag line becomes an item whose type depends on the tag, and the lines
 * after it are attached to that item until a blank line or the next tag. Attributes reads the list
 * behind a tag's colon and refuses contradictory ones. Writing uses only the stored text, so
 * changing a parsed field such as Bandwidth does not change the output.
 */
#include "HlsParser.h"

#include "Platform/Streaming/HlsAttributes.h"

#include <QRegularExpression>

namespace Kest::Sdk::Media::Hls {

// Joins attached lines and ends written ones, so a playlist read with bare line feeds is written
// back with this break instead.
static const QString LineBreak = "\r\n";

QString HlsContent::AsHlsStream() const {
    if (Tag.isNull())
        return AdditionalInfo;
    return AdditionalInfo.isEmpty() ? Tag : Tag + LineBreak + AdditionalInfo;
}

// Each item ends with a break, the last one included, whether or not the text that was read ended
// with one.
QString MasterPlaylist::AsHlsStream() const {
    QString text;
    for (const Ref<HlsContent>& item : Items)
        text += item->AsHlsStream() + LineBreak;
    return text;
}

std::optional<int> AudioRendition::NumericChannels() const {
    bool isNumber = false;
    // The whole text has to be a number: "6" gives 6, while "16/JOC" and a missing value give
    // nothing.
    const int number = Channels.toInt(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

// ---- Attributes

namespace {
class Attributes {
public:
    explicit Attributes(const QString& tag) {
        // Everything after the first colon is taken, so colons inside a value, as in an address,
        // stay in it.
        const QString list = tag.section(u':', 1);
        const auto attributes = Streaming::ReadHlsAttributes(list);
        for (const Streaming::HlsAttribute& attribute : attributes) {
            // Names are stored in upper case, so the lookups below must use upper case too. It
            // also means that "Name" and "NAME" in one tag count as a duplicate and are refused.
            const QString name = attribute.Name.toUpper();
            if (attribute.Name.isNull() || values_.contains(name))
                throw InvalidOperation("An attribute has no name, or one that is taken: " + tag);
            values_.insert(name, attribute.Value);
        }
        // Catches a list cut off after the sign, such as "BANDWIDTH=". The test for null spares a
        // last value that merely ends with the same sign.
        if (list.endsWith(u'=') && !attributes.isEmpty() && attributes.back().Value.isNull())
            throw InvalidOperation("An attribute has no value: " + tag);
    }

    // Null when the attribute is absent, which Flag reads as false and the number readers as no
    // value.
    QString Text(const char* name) const { return values_.value(name); }
    bool Flag(const char* name) const { return Text(name) == "YES"; }

    std::optional<qint64> Integer(const char* name) const {
        bool isNumber = false;
        const qint64 number = Text(name).toLongLong(&isNumber);
        return isNumber ? std::optional(number) : std::nullopt;
    }

    std::optional<double> Number(const char* name) const {
        bool isNumber = false;
        const double number = Text(name).toDouble(&isNumber);
        return isNumber ? std::optional(number) : std::nullopt;
    }

private:
    QHash<QString, QString> values_;
};
} // namespace

static Ref<HlsContent> ReadVariant(const Attributes& attributes) {
    const auto variant = New<Variant>();
    variant->AudioGroupId = attributes.Text("AUDIO");
    variant->Bandwidth = attributes.Integer("BANDWIDTH").value_or(0);
    variant->AverageBandwidth = attributes.Integer("AVERAGE-BANDWIDTH");
    variant->Codecs = attributes.Text("CODECS");
    variant->Resolution = attributes.Text("RESOLUTION");
    variant->FrameRate = attributes.Number("FRAME-RATE");
    variant->CaptionsGroupId = attributes.Text("CLOSED-CAPTIONS");
    variant->SubtitlesGroupId = attributes.Text("SUBTITLES");
    return variant;
}

template <class T>
static Ref<T> Common(const Attributes& attributes) {
    const auto rendition = New<T>();
    rendition->GroupId = attributes.Text("GROUP-ID");
    rendition->Name = attributes.Text("NAME");
    rendition->Language = attributes.Text("LANGUAGE");
    rendition->Uri = attributes.Text("URI");
    rendition->Default = attributes.Flag("DEFAULT");
    rendition->AutoSelect = attributes.Flag("AUTOSELECT");
    return rendition;
}

static Ref<HlsContent> ReadRendition(const Attributes& attributes) {
    const QString type = attributes.Text("TYPE").toUpper();
    if (type == "AUDIO") {
        const auto audio = Common<AudioRendition>(attributes);
        audio->Channels = attributes.Text("CHANNELS");
        return audio;
    }
    if (type == "SUBTITLES") {
        const auto subtitles = Common<SubtitleRendition>(attributes);
        subtitles->Forced = attributes.Flag("FORCED");
        subtitles->Characteristics = attributes.Text("CHARACTERISTICS");
        return subtitles;
    }
    if (type == "CLOSED-CAPTIONS") {
        const auto captions = Common<CaptionsRendition>(attributes);
        captions->InstreamId = attributes.Text("INSTREAM-ID");
        return captions;
    }
    // A rendition of another type is no error: it stays a plain item and keeps its line through
    // the Tag set in ReadTag.
    return New<HlsContent>();
}

// ---- Lines

static Ref<HlsContent> ReadTag(const QString& line) {
    Ref<HlsContent> content;
    if (line.startsWith("#EXT-X-STREAM-INF:", Qt::CaseInsensitive))
        content = ReadVariant(Attributes(line));
    else if (line.startsWith("#EXT-X-MEDIA:", Qt::CaseInsensitive))
        content = ReadRendition(Attributes(line));
    else
        content = New<HlsContent>();
    // Set for every kind of item, and with the line exactly as read, because this is what gets
    // written back.
    content->Tag = line;
    return content;
}

static Ref<MasterPlaylist> Read(const QString& text) {
    static const QRegularExpression lineEnd("\r\n|\r|\n");
    // The pair comes first in the pattern; otherwise "\r\n" would count as two breaks and add a
    // blank line after each line.
    QStringList lines = text.split(lineEnd);
    // A split gives at least one element, so last is valid. "a\n" splits into "a" and "", and the
    // second is dropped; of several blank lines at the end only one goes.
    if (lines.last().isEmpty())
        lines.removeLast(); // the end of the last line begins no other
    const auto playlist = New<MasterPlaylist>();
    Ref<HlsContent> open; // the tag to which the next lines belong
    for (const QString& line : lines) {
        if (line.startsWith("#EXT", Qt::CaseInsensitive)) {
            open = playlist->Items.Add(ReadTag(line));
        } else if (open && !IsBlank(line)) {
            // The first line is stored as it is and later ones follow after a break. Lines that
            // begin with # but not with #EXT are attached in the same way.
            open->AdditionalInfo += open->AdditionalInfo.isNull() ? line : LineBreak + line;
        } else {
            // A blank line closes the tag. After "#EXT-X-STREAM-INF:BANDWIDTH=1", "low.m3u8", ""
            // and "x", the variant holds "low.m3u8", and the blank line and "x" become items of
            // their own.
            open = nullptr;
            playlist->Items.Add(New<HlsContent>())->AdditionalInfo = line;
        }
    }
    return playlist;
}

Ref<MasterPlaylist> ParseMasterPlaylist(const QString& text) {
    // Blank text is a mistake of the caller and is thrown outside the try block, so it does not
    // appear as a parse failure.
    if (IsBlank(text))
        throw ArgumentNull("hls");
    try {
        return Read(text);
    } catch (const InvalidOperation&) {
        // Only InvalidOperation, which Attributes throws, is wrapped, with the original kept as
        // the cause. Other exceptions pass unchanged.
        throw ParseMasterPlaylistFailedException(Caught::Current());
    }
}

} // namespace Kest::Sdk::Media::Hls
