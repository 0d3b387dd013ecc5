#pragma once
// Catalogue: everything there is to watch, from data/titles.json. Whatever has an id is an Item: a film, a
// series, an episode "the-varn-ferry.s1.e3", an extra "low-orbit.trailer".

#include "Platform/Foundation/Foundation.h"

namespace LocalService {

ENUM(TitleKind, Film, Short, Event, Series)
WIRE(TitleKind, "film", "short", "event", "series")

struct Title : RecordOf<Title> {
    QString Id;
    TitleKind Kind = TitleKind::Film;
    QString Name;
    int Year = 0;
    QString Rating;
    int Minutes = 0;
    List<int> Episodes; // by season
    List<QString> Genres;
    QString Scene; // what its pictures show
    QString Tone;  // in which light
    List<QString> Leads;
    QString Brief;
    QString More;
    int Number = 0; // its place in the catalogue

    RECORD(
        FIELD(Id, "id"),
        FIELD(Kind, "kind"),
        FIELD(Name, "title"),
        FIELD(Year, "year"),
        FIELD(Rating, "rating"),
        FIELD(Minutes, "minutes"),
        FIELD(Episodes, "episodes"),
        FIELD(Genres, "genres"),
        FIELD(Scene, "scene"),
        FIELD(Tone, "tone"),
        FIELD(Leads, "leads"),
        FIELD(Brief, "brief"),
        FIELD(More, "more"),
        LOCAL(Number)
    )

    bool IsSeries() const { return Kind == TitleKind::Series; }
    bool IsForChildren() const {
        return Rating == "G" || Rating == "TV-Y" || Rating == "TV-Y7" || Rating == "TV-G";
    }
    int EpisodeCount() const;
};

struct Item {
    Ref<Title> Title;
    int Season = 0; // of an episode, from 1
    int Episode = 0;
    QString Extra; // "trailer"

    QString Id() const;
    QString Name() const;
    QString Brief() const;
    TimeSpan Length() const;
    bool IsEpisode() const { return Episode > 0; }
    bool IsExtra() const { return !Extra.isEmpty(); }
};

class Catalogue {
public:
    static const Catalogue& Get(); // read once

    const List<Ref<Title>>& Titles() const { return titles_; }
    Ref<Title> FindTitle(const QString& id) const;     // absent when there is none
    std::optional<Item> Find(const QString& id) const; // any item

    std::vector<Item> Episodes(const Ref<Title>& series, int season) const;
    std::vector<Item> Extras(const Ref<Title>& title) const;
    std::optional<Item> After(const Item& item) const; // the next episode
    List<Ref<Title>> Like(const Title& title, int count) const;
    List<Ref<Title>> Search(const QString& text, bool isGerman = false) const; // the best first

    QStringList Cast(const Title& title, int count) const;
    QString Director(const Title& title) const;

private:
    Catalogue();

    List<Ref<Title>> titles_;
    QHash<QString, Ref<Title>> byId_;
};

// The rank of a rating, for what a profile may watch.
int RankOf(const QString& rating);

// Of a text that the catalogue shows; null when it stays in English, as titles do.
QString GermanFor(const QString& text);

// The first of these that the service speaks, else English.
QString ChosenLanguage(const QStringList& preferred);

} // namespace LocalService
