#pragma once
// KavoText: the texts of a title, a collection or a set. Each is found by what it is, its form, and the thing
// that it speaks of: {"title": {"full": {"series": {"default": {"content": "Harbour Lights"}}}}}.
//     texts.Get(TextType::Title, TextForm::Full, TextSource::Series)
// What cannot be read is left out with an alert: a broken text never costs the title.

#include "CustomJson.h"

namespace Pryx::Logic {

ENUM(TextType, Title, Description, Name)
ENUM(TextForm, Brief, Medium, Full, Slug, Sort, City, State, Country, Home)

// The first six stand in for each other in this order.
ENUM(TextSource, Avatar, Collection, Null, Program, Series, Set, Team, League, Sport, Venue)

struct AssetText {
    QString Content;
    QString Language;
    QString SourceEntity;
};

class KavoText {
public:
    std::optional<AssetText> Find(TextType type, TextForm form, TextSource source) const;

    // Null when there is none.
    QString Get(TextType type, TextForm form, TextSource source) const;
    QString First(TextType type, TextForm form) const;
    QString First(TextType type) const; // brief, medium, full, slug, sort

    explicit operator bool() const { return !texts_.empty(); }
    void Set(TextType type, TextForm form, TextSource source, const QString& content);

    void Read(const Json& json);
    Json Write() const;

private:
    struct Text {
        TextType Type;
        TextForm Form;
        TextSource Source;
        qint8 Language; // a place in names_, as the next; -1 without one
        qint8 SourceEntity;
        QString Content;
    };

    void Set(TextType type, TextForm form, TextSource source, const AssetText& text);
    qint8 PlaceOf(const QString& name);

    std::vector<Text> texts_;
    QStringList names_; // most texts of a title share them
};

} // namespace Pryx::Logic
