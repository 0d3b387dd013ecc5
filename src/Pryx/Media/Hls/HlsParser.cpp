/*
 * Turns the text of an HLS playlist into typed items. ReadAll checks the text, ReadBlocks cuts it
 * into tags with the lines that belong to them, and the reader passed in makes an object of each
 * block. ReadItem falls back to a plain HlsContent for what it does not know, while ReadKey
 * returns null, which ReadAll leaves out.
 */
#include "HlsParser.h"

#include "Platform/Streaming/HlsAttributes.h"

namespace Pryx::Media::Hls {

namespace {
QStringList ReadLines(QString text) {
    // The pair must go first: replacing '\r' alone would turn "\r\n" into two line ends and add
    // blank lines, which close blocks.
    text.replace("\r\n", "\n").replace('\r', '\n');
    // Only one final line end is dropped, so that split does not add an empty last line.
    if (text.endsWith('\n'))
        text.chop(1);
    return text.split('\n');
}

// A tag takes the lines after it until a blank line or the next tag. A blank line gets a block of
// its own, and so does each line after it until a tag comes: "#EXTINF:4,", "a.ts", "", "b" make
// three blocks.
std::vector<HlsBlock> ReadBlocks(const QString& text) {
    std::vector<HlsBlock> blocks;
    bool isOpen = false; // the last block is a tag whose lines may go on
    for (const QString& line : ReadLines(text)) {
        if (line.startsWith("#EXT")) {
            blocks.push_back({line, {}});
            isOpen = true;
            continue;
        }
        const bool isBlank = IsBlank(line);
        if (isBlank || !isOpen) {
            blocks.push_back({});
            isOpen = false;
        }
        blocks.back().AddAdditionalInfo(line);
    }
    return blocks;
}

ExtTagAttributes ReadAttributes(const QString& tag) {
    ExtTagAttributes attributes;
    // Takes what follows the first colon; later colons, as in a URI, stay in the values.
    for (const auto& [name, value, isQuoted] : Streaming::ReadHlsAttributes(tag.section(':', 1))) {
        if (name.isNull())
            throw ArgumentNull("key");
        // Without this check the assignment below would silently replace the earlier value.
        if (attributes.Find(name))
            throw ArgumentFailure("key", "An item with the same key has already been added. Key: " + name);
        attributes[name] = {value, isQuoted};
    }
    return attributes;
}

bool IsTag(const HlsBlock& block, const char* name, Qt::CaseSensitivity sensitivity = Qt::CaseSensitive) {
    return block.Tag.startsWith(QLatin1StringView(name), sensitivity);
}

// A missing attribute gives a null string, which matches none of the names compared with it.
QString TextOf(const ExtTagAttributes& attributes, const QString& name) {
    const ExtTagAttributeValue* attribute = attributes.Find(name);
    return attribute ? attribute->Value : QString();
}

bool IsPrefetchKey(const ExtTagAttributes& attributes) {
    return TextOf(attributes, "X-TYPE").compare(u"PREFETCH-KEY", Qt::CaseInsensitive) == 0;
}

// TYPE is compared with regard to case; another value, such as VIDEO, keeps the block as plain
// content.
Ref<HlsContent> ReadMedia(const HlsBlock& block) {
    const ExtTagAttributes attributes = ReadAttributes(block.Tag);
    const QString type = TextOf(attributes, "TYPE");
    if (type == "AUDIO")
        return New<AudioRendition>(block, attributes);
    if (type == "SUBTITLES")
        return New<SubtitleRendition>(block, attributes);
    if (type == "CLOSED-CAPTIONS")
        return New<CaptionsRendition>(block, attributes);
    return New<HlsContent>(block);
}

Ref<HlsContent> ReadItem(const HlsBlock& block) {
    // The colon belongs to the prefix: without it "#EXT-X-MEDIA-SEQUENCE:" would be taken for a
    // rendition.
    if (IsTag(block, "#EXT-X-MEDIA:"))
        return ReadMedia(block);
    if (IsTag(block, "#EXT-X-STREAM-INF:"))
        return New<Variant>(block, ReadAttributes(block.Tag));
    if (IsTag(block, "#EXT-X-DATERANGE:")) {
        const ExtTagAttributes attributes = ReadAttributes(block.Tag);
        if (IsPrefetchKey(attributes))
            return New<PrefetchKey>(block, attributes);
        return New<DateRange>(block, attributes);
    }
    if (IsTag(block, "#EXT-X-KEY:", Qt::CaseInsensitive))
        return New<Key>(block, ReadAttributes(block.Tag));
    if (IsTag(block, "#EXT-X-SESSION-KEY:", Qt::CaseInsensitive))
        return New<SessionKey>(block, ReadAttributes(block.Tag));
    return New<HlsContent>(block);
}

// Gives null for session keys and for date ranges that are not prefetch keys.
Ref<IKey> ReadKey(const HlsBlock& block) {
    if (IsTag(block, "#EXT-X-KEY:", Qt::CaseInsensitive))
        return New<Key>(block, ReadAttributes(block.Tag));
    if (IsTag(block, "#EXT-X-DATERANGE:", Qt::CaseInsensitive)) {
        const ExtTagAttributes attributes = ReadAttributes(block.Tag);
        if (IsPrefetchKey(attributes))
            return New<PrefetchKey>(block, attributes);
    }
    return {};
}

template <class Item>
List<Ref<Item>> ReadAll(const QString& hls, qsizetype longest, Ref<Item> (*read)(const HlsBlock&)) {
    // Both checks stand outside the try, so blank text is reported as a bad argument and not as a
    // failed parse.
    if (IsBlank(hls))
        throw ArgumentFailure("hls", "Value cannot be null or white space.");
    if (hls.size() > longest) // the window stands still while it is read
        throw ParseHlsPlaylistFailedException("The playlist is too long.");
    auto items = List<Ref<Item>>::Empty();
    // One unreadable block fails the whole text; the items read before it are not returned.
    try {
        for (const HlsBlock& block : ReadBlocks(hls))
            if (const Ref<Item> item = read(block))
                items.Add(item);
    } catch (const Failure&) {
        throw ParseHlsPlaylistFailedException(Caught::Current());
    }
    return items;
}
} // namespace

Ref<HlsPlaylist> HlsParser::ParseHlsPlaylist(const QString& hls) {
    // The limit is 1,048,576 UTF-16 units, not bytes; ParseKeys allows eight times as many.
    return New<HlsPlaylist>(ReadAll<HlsContent>(hls, 1 << 20, &ReadItem));
}

List<Ref<IKey>> HlsParser::ParseKeys(const QString& hls) {
    return ReadAll<IKey>(hls, 8 << 20, &ReadKey);
}

} // namespace Pryx::Media::Hls
