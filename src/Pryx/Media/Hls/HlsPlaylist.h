/*
 * Holds a playlist as a list of items in document order, each a plain line or a tag with typed
 * access to its attributes. Every item keeps its source text in Content; ExtTag adds the parsed
 * attributes, and the getters and setters of its subclasses work on those alone. IKey gives the
 * different key tags one way to ask for key data. Callers pick items with ItemsOf, change them in
 * place and turn the whole into text with AsHlsString or into bytes with AsStream.
 */
#pragma once
// A master playlist as an editable document. What nobody changes is written back as it was read; only a tag
// whose attributes were changed is put together anew.
//     const Ref<HlsPlaylist> playlist = HlsParser::ParseHlsPlaylist(text);
//     for (const auto& audio : playlist->ItemsOf<AudioRendition>())
//         audio->SetDefault(audio->Language() == "en");

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media {

// What an adaptive source can be opened from in place of an address.
class IAdaptiveManifest {
public:
    virtual ~IAdaptiveManifest() = default;
    virtual QByteArray AsStream() const = 0;
};

} // namespace Pryx::Media

namespace Pryx::Media::Hls {

// One tag with the lines that belong to it, or a line without a tag.
struct HlsBlock {
    QString Tag;            // null without one
    QString AdditionalInfo; // null without any

    void AddAdditionalInfo(const QString& line);
};

class HlsContent : public Object {
public:
    explicit HlsContent(HlsBlock content) : Content(std::move(content)) {}

    virtual QString AsHlsString() const;

    // Const, because it is the text as read: a changed tag takes only AdditionalInfo from it, and
    // Tag then still holds the old attributes.
    const HlsBlock Content;
};

struct ExtTagAttributeValue {
    // Without the quotes, which ExtTag::AsHlsString puts round it again when RequiresQuotes is
    // set: en becomes "en".
    QString Value;
    bool RequiresQuotes = false;
};
using ExtTagAttributes = Dict<ExtTagAttributeValue>;

class ExtTag : public HlsContent {
public:
    bool IsDirty() const { return isDirty_; }
    QString GetAttribute(const QString& name, const QString& fallback = {}) const;
    bool GetYesNoAttribute(const QString& name) const;
    Dict<QString> GetAttributes() const; // for logs

    QString AsHlsString() const override;

protected:
    ExtTag(const char* type, HlsBlock content, ExtTagAttributes attributes)
        : HlsContent(std::move(content)),
          type_(type),
          attributes_(std::move(attributes)) {}

    // An attribute that is already there keeps its place and its quotes.
    void SetAttribute(const QString& name, const QString& value, bool requiresQuotes);
    void SetFlag(const QString& name, bool value); // false removes it
    bool Mentions(const QString& name, const char* word) const;

private:
    // Kept as a bare pointer, so the text has to outlive the tag, as the literals passed by the
    // subclasses do. It ends with the colon, because the attributes are appended directly.
    const char* type_; // "#EXT-X-MEDIA:"
    ExtTagAttributes attributes_;
    bool isDirty_ = false;
};

// The attributes of a tag as members: Language(), SetLanguage().
#define HLS_TEXT(Name_, Attribute_) \
    QString Name_() const { \
        return GetAttribute(QStringLiteral(Attribute_)); \
    } \
    void Set##Name_(const QString& value) { \
        SetAttribute(QStringLiteral(Attribute_), value, true); \
    }

// Reads true for YES in upper or lower case and false for anything else or a missing attribute.
// Setting false takes the attribute out instead of writing NO.
#define HLS_FLAG(Name_, Attribute_) \
    bool Name_() const { \
        return GetYesNoAttribute(QStringLiteral(Attribute_)); \
    } \
    void Set##Name_(bool value) { \
        SetFlag(QStringLiteral(Attribute_), value); \
    }

// Numbers and the resolution are added without quotes, codecs and group names with them. A number
// that cannot be read comes back as none. AudioGroupId refers to the GroupId of AudioRendition
// items, and the filter by supported sound relies on that link.
class Variant : public ExtTag {
public:
    Variant(HlsBlock content, ExtTagAttributes attributes)
        : ExtTag("#EXT-X-STREAM-INF:", std::move(content), std::move(attributes)) {}

    std::optional<qint64> Bandwidth() const { return GetInteger("BANDWIDTH"); }
    void SetBandwidth(std::optional<qint64> value) { SetInteger("BANDWIDTH", value); }
    std::optional<qint64> AverageBandwidth() const { return GetInteger("AVERAGE-BANDWIDTH"); }
    void SetAverageBandwidth(std::optional<qint64> value) { SetInteger("AVERAGE-BANDWIDTH", value); }
    QString Resolution() const { return GetAttribute("RESOLUTION"); } // "1920x1080"
    void SetResolution(const QString& value) { SetAttribute("RESOLUTION", value, false); }
    std::optional<double> FrameRate() const;
    void SetFrameRate(std::optional<double> value);
    HLS_TEXT(Codecs, "CODECS")
    HLS_TEXT(AudioGroupId, "AUDIO")
    HLS_TEXT(SubtitlesGroupId, "SUBTITLES")
    HLS_TEXT(CaptionsGroupId, "CLOSED-CAPTIONS")

private:
    std::optional<qint64> GetInteger(const QString& name) const;
    void SetInteger(const QString& name, std::optional<qint64> value);
};

// Shares its tag with SubtitleRendition and CaptionsRendition. Here only the class tells them
// apart; the TYPE attribute has no member of its own.
class AudioRendition : public ExtTag {
public:
    AudioRendition(HlsBlock content, ExtTagAttributes attributes)
        : ExtTag("#EXT-X-MEDIA:", std::move(content), std::move(attributes)) {}

    HLS_TEXT(GroupId, "GROUP-ID")
    HLS_TEXT(Channels, "CHANNELS")
    HLS_TEXT(Name, "NAME")
    HLS_TEXT(Language, "LANGUAGE")
    HLS_FLAG(Default, "DEFAULT")
    HLS_FLAG(AutoSelect, "AUTOSELECT")
    HLS_TEXT(Characteristics, "CHARACTERISTICS")
    HLS_TEXT(Uri, "URI")

    bool IsAtmos() const { return Mentions("CHANNELS", "JOC"); }
    bool IsDescriptiveAudio() const {
        return Mentions("CHARACTERISTICS", "public.accessibility.describes-video");
    }
    std::optional<int> NumericChannels() const; // none for "16/JOC"
};

class SubtitleRendition : public ExtTag {
public:
    SubtitleRendition(HlsBlock content, ExtTagAttributes attributes)
        : ExtTag("#EXT-X-MEDIA:", std::move(content), std::move(attributes)) {}

    HLS_TEXT(GroupId, "GROUP-ID")
    HLS_TEXT(Name, "NAME")
    HLS_TEXT(Language, "LANGUAGE")
    HLS_TEXT(Uri, "URI")
    HLS_TEXT(Characteristics, "CHARACTERISTICS")
    HLS_FLAG(AutoSelect, "AUTOSELECT")
    HLS_FLAG(Forced, "FORCED")

    bool IsSdh() const {
        return Mentions("CHARACTERISTICS", "public.accessibility.describes-music-and-sound");
    }
};

class CaptionsRendition : public ExtTag {
public:
    CaptionsRendition(HlsBlock content, ExtTagAttributes attributes)
        : ExtTag("#EXT-X-MEDIA:", std::move(content), std::move(attributes)) {}

    HLS_TEXT(GroupId, "GROUP-ID")
    HLS_TEXT(Name, "NAME")
    HLS_TEXT(Language, "LANGUAGE")
    HLS_TEXT(InStreamId, "INSTREAM-ID")
    HLS_TEXT(Uri, "URI")
    HLS_FLAG(AutoSelect, "AUTOSELECT")
    HLS_FLAG(Default, "DEFAULT")
    HLS_FLAG(Forced, "FORCED")
};

#undef HLS_TEXT
#undef HLS_FLAG

// Hides which attributes the key data comes from: Key reads KEYFORMAT, PrefetchKey reads
// X-KEYFORMAT.
class IKey {
public:
    virtual ~IKey() = default;
    virtual QString KeyFormat() const = 0;
    virtual QString KeyFormatVersion() const = 0;
    virtual QString Uri() const = 0;

    bool IsPlayReady() const {
        return KeyFormat().compare(u"com.microsoft.playready", Qt::CaseInsensitive) == 0;
    }
};

// The constructor taken over from ExtTag also accepts the start of the tag, which lets SessionKey
// pass its own while it shares the getters.
class Key : public ExtTag, public IKey {
public:
    Key(HlsBlock content, ExtTagAttributes attributes)
        : Key("#EXT-X-KEY:", std::move(content), std::move(attributes)) {}

    QString KeyFormat() const override { return GetAttribute("KEYFORMAT"); }
    QString KeyFormatVersion() const override { return GetAttribute("KEYFORMATVERSIONS"); }
    QString Uri() const override { return GetAttribute("URI"); }

protected:
    using ExtTag::ExtTag;
};

// Is a Key too, so code that takes a Key accepts session keys as well; test for SessionKey first
// where the two must differ.
class SessionKey : public Key {
public:
    SessionKey(HlsBlock content, ExtTagAttributes attributes)
        : Key("#EXT-X-SESSION-KEY:", std::move(content), std::move(attributes)) {}
};

class DateRange : public ExtTag {
public:
    DateRange(HlsBlock content, ExtTagAttributes attributes)
        : ExtTag("#EXT-X-DATERANGE:", std::move(content), std::move(attributes)) {}

    QString Id() const { return GetAttribute("ID"); }
    QString Type() const { return GetAttribute("X-TYPE"); }
};

// A key announced ahead of its use, with the time in which to ask for it.
class PrefetchKey : public DateRange, public IKey {
public:
    using DateRange::DateRange;

    // Attributes that HLS does not itself define for a date range must begin with X-. The version
    // is singular here, X-KEYFORMATVERSION, but plural in Key.
    QString KeyFormat() const override { return GetAttribute("X-KEYFORMAT"); }
    QString KeyFormatVersion() const override { return GetAttribute("X-KEYFORMATVERSION"); }
    QString Uri() const override { return GetAttribute("X-URI"); }
    std::optional<DateTime> StartDate() const { return DateTime::Parse(GetAttribute("START-DATE")); }
    std::optional<DateTime> EndDate() const { return DateTime::Parse(GetAttribute("END-DATE")); }
};

class HlsPlaylist : public Object, public IAdaptiveManifest {
public:
    explicit HlsPlaylist(List<Ref<HlsContent>> items) : Items(std::move(items)) {}

    List<Ref<HlsContent>> Items;

    // Gives a new list that refers to the same items: changing an item changes the playlist, but
    // adding to the result or removing from it does not.
    template <class T>
    List<Ref<T>> ItemsOf() const {
        List<Ref<T>> found;
        for (const Ref<HlsContent>& item : Items)
            if (const Ref<T> match = item.As<T>())
                found.Add(match);
        return found;
    }

    QString AsHlsString() const;
    // Builds the text anew at each call, so the bytes show the changes made up to then.
    QByteArray AsStream() const override { return AsHlsString().toUtf8(); }
};

} // namespace Pryx::Media::Hls
