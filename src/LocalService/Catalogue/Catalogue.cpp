/*
 * Loads the titles once and answers what is asked of them: lookup by id, episodes, extras,
 * likeness, search and German texts. Item::Id writes the ids that Catalogue::Find takes apart, so
 * the two must change together. Episode names, stories, lengths and people are not stored with a
 * title: they are drawn from generators seeded with its Number, so the same title gives the same
 * answers each time. Moving a title within titles.json changes its Number and with it all that is
 * drawn.
 */
#include "Catalogue.h"

#include "LocalService/Server/Data.h"
#include "States.h"

#include <QRandomGenerator>
#include <QRegularExpression>

namespace LocalService {

namespace {
// Id is what follows the dot in the item's id, and %1 in Name takes the title's name.
struct ExtraKind {
    const char* Id;
    const char* Name;
    const char* Brief;
    int Minutes;
};
constexpr ExtraKind ExtraKinds[] = {
    {"trailer", "%1: Trailer", "The official trailer.", 2},
    {"making",
     "The Making of %1",
     "On set with the people who made it, and the weather that nearly did not.",
     18},
    {"scenes", "%1: Deleted Scenes", "What had to go, with a word on why it hurt.", 9},
};
// Kept out of ExtraKinds because FindExtra matches it by prefix, not by the whole id.
constexpr ExtraKind Clip{"clip", "%1: Clip", "A scene from it.", 3}; // followed by its number

// Different uses of one title get different numbers.
QRandomGenerator Dice(const Title& title, int use) {
    // Title 1 with use 3 gives the seed 7919 + 314187 + 17 = 322123. Uses 1 and 2 shuffle episode
    // names and stories, 3 draws people, and from 100 on come episode lengths. A new use needs a
    // number of its own, or its draws will follow those of another.
    return QRandomGenerator(quint32(title.Number * 7919 + use * 104729 + 17));
}

// The order of the tests decides: a comedy for children takes its stories from kids, and a comedy
// that is also about food takes them from light.
const Json& StoriesFor(const Title& title) {
    const Json& all = ReadData("episodes.json");
    if (title.IsForChildren())
        return all[u"kids"];
    if (Contains(title.Genres, "comedy"))
        return all[u"light"];
    const bool isReal = std::ranges::any_of(title.Genres, [](const QString& genre) {
        return QStringList{"documentary", "food", "sport", "music"}.contains(genre);
    });
    return all[isReal ? u"real" : u"serious"];
}

// The title must have at least two leads.
QString WithLeads(const Title& title, QString story) {
    return story.replace("{a}", title.Leads[0]).replace("{b}", title.Leads[1]);
}

// Which of the texts an episode gets: each once before any comes again.
const Json& ChoiceFor(const Title& title, const std::vector<Json>& texts, int episode, int use) {
    // A shuffle with a fixed seed: the order comes out the same at each call, so neighbouring
    // episodes step through it without repeats. With 10 texts, episode 12 gets order[2], the same
    // as episode 2. There must be at least one text, and the result refers into the caller's
    // vector.
    std::vector<int> order(texts.size());
    std::iota(order.begin(), order.end(), 0);
    QRandomGenerator dice = Dice(title, use);
    for (int i = int(order.size()) - 1; i > 0; --i)
        std::swap(order[i], order[dice.bounded(i + 1)]);
    return texts[order[episode % order.size()]];
}

// From the first episode of all.
int RunningNumber(const Item& item) {
    // Counts from 0 across seasons. With 8 episodes in season 1, s2.e3 is 2 + 8 = 10.
    int number = item.Episode - 1;
    for (int season = 1; season < item.Season; ++season)
        number += item.Title->Episodes[season - 1];
    return number;
}

QString EpisodeName(const Item& item) {
    const auto& names = StoriesFor(*item.Title)[u"titles"].Members();
    const int number = RunningNumber(item);
    // When the names run out they start over with a part number. With 20 names, running number 20
    // gets the name of number 0 and "part 2".
    const int part = 1 + number / int(names.size());
    const QString name = ChoiceFor(*item.Title, names, number, 1).ToText();
    return part == 1 ? name : QString("%1, part %2").arg(name).arg(part);
}

// As they stand on the pages, in each language.
QString GenreNames(const Title& title) {
    const Json& english = ReadData("dictionaries.json");
    QStringList names;
    // Both languages go in whatever the client speaks, so a search finds a genre by its English or
    // its German name.
    for (const QString& genre : title.Genres)
        for (const Json* texts : {&english, &english[u"de"]})
            names += (*texts)[u"application"][QString("genre_" + genre)].ToText();
    return names.join(' ');
}

// As somebody types it: without case, accents and apostrophes, and other signs are spaces.
QString Folded(QString text) {
    static const QRegularExpression silent("[\\p{Mn}'’]");
    static const QRegularExpression signs("[^\\p{L}\\p{N}]+");
    // The decomposition has to come first: it splits an accented letter into the letter and a
    // mark, which is then removed. "Léa's Bar & Grill" becomes "leas bar and grill".
    text = text.normalized(QString::NormalizationForm_KD).toCaseFolded().replace('&', " and ");
    return text.remove(silent).replace(signs, " ").trimmed();
}

// Null when there is no such extra, also for the empty id of an item that is none. Any id that
// starts with clip counts as a clip.
const ExtraKind* FindExtra(const QString& id) {
    if (id.startsWith(Clip.Id))
        return &Clip;
    const auto found = std::ranges::find(ExtraKinds, id, [](auto& kind) { return QString(kind.Id); });
    return found == std::end(ExtraKinds) ? nullptr : found;
}
} // namespace

int Title::EpisodeCount() const {
    return std::accumulate(Episodes.begin(), Episodes.end(), 0);
}

QString Item::Id() const {
    if (IsEpisode())
        return QString("%1.s%2.e%3").arg(Title->Id).arg(Season).arg(Episode);
    return IsExtra() ? Title->Id + '.' + Extra : Title->Id;
}

QString Item::Name() const {
    if (IsEpisode())
        return EpisodeName(*this);
    // The number of a clip is whatever follows the prefix, so clip2 ends the name with "Clip 2".
    if (FindExtra(Extra) == &Clip)
        return QString(Clip.Name).arg(Title->Name) + ' ' + Extra.mid(qstrlen(Clip.Id));
    return IsExtra() ? QString(FindExtra(Extra)->Name).arg(Title->Name) : Title->Name;
}

QString Item::Brief() const {
    if (IsExtra())
        return FindExtra(Extra)->Brief;
    if (!IsEpisode())
        return Title->Brief;
    // Use 2 shuffles apart from the names, which have use 1, so a repeated name need not bring its
    // old story along.
    const auto& stories = StoriesFor(*Title)[u"stories"].Members();
    return WithLeads(*Title, ChoiceFor(*Title, stories, RunningNumber(*this), 2).ToText());
}

TimeSpan Item::Length() const {
    if (IsExtra())
        return std::chrono::minutes(FindExtra(Extra)->Minutes);
    if (!IsEpisode())
        return std::chrono::minutes(Title->Minutes);
    // The draw adds 0 to 11 minutes: 11 to 22 for children, 26 to 37 for TV-PG, 43 to 54 for the
    // rest. Title->Minutes plays no part for episodes.
    const int shortest = Title->IsForChildren() ? 11 : Title->Rating == "TV-PG" ? 26 : 43;
    return std::chrono::minutes(shortest + Dice(*Title, 100 + RunningNumber(*this)).bounded(12));
}

const Catalogue& Catalogue::Get() {
    static const Catalogue catalogue;
    return catalogue;
}

Catalogue::Catalogue() {
    for (const Json& json : ReadData("titles.json").Members()) {
        const Ref<Title> title = titles_.Add(FromJson<Title>(json));
        // Taken after the title is added, so the first one has number 1.
        title->Number = int(titles_.size());
        byId_.insert(title->Id, title);
    }
}

Ref<Title> Catalogue::FindTitle(const QString& id) const {
    // An id from the harness is exchanged for a real one first; any other id is looked up as it
    // stands.
    static const Json& testSeries = ReadData("staff.json")[u"testSeries"]; // under the test harness's ids
    const Json& alias = testSeries[id];
    return byId_.value(alias.IsNull() ? id : alias.ToText());
}

// Takes an id of one part for a title, two for an extra and three for an episode. A season's id,
// such as the-varn-ferry.s1, names no item.
std::optional<Item> Catalogue::Find(const QString& id) const {
    const QStringList parts = id.split('.');
    const Ref<Title> title = FindTitle(parts[0]);
    if (!title)
        return {};
    if (parts.size() == 1)
        return Item{title};
    if (parts.size() == 2 && FindExtra(parts[1]))
        return Item{.Title = title, .Extra = parts[1]};
    // Drops the letter before each number. What is not a number becomes 0, which the range check
    // below turns away along with seasons and episodes that the title lacks.
    const int season = parts[1].mid(1).toInt();
    const int episode = parts.size() == 3 ? parts[2].mid(1).toInt() : 0;
    if (season < 1 || season > int(title->Episodes.size()) || episode < 1 ||
        episode > title->Episodes[season - 1])
        return {};
    return Item{title, season, episode};
}

std::vector<Item> Catalogue::Episodes(const Ref<Title>& series, int season) const {
    std::vector<Item> episodes;
    if (season >= 1 && season <= int(series->Episodes.size()))
        for (int episode = 1; episode <= series->Episodes[season - 1]; ++episode)
            episodes.push_back({series, season, episode});
    return episodes;
}

// Shorts and events have no trailer and the like, but any title can have clips when its state
// gives a number of them.
std::vector<Item> Catalogue::Extras(const Ref<Title>& title) const {
    std::vector<Item> extras;
    if (title->Kind == TitleKind::Film || title->Kind == TitleKind::Series)
        for (const ExtraKind& kind : ExtraKinds)
            extras.push_back({.Title = title, .Extra = kind.Id});
    for (int number = 1; number <= StateOf(*title)[u"clips"].ToDouble(); ++number)
        extras.push_back({.Title = title, .Extra = Clip.Id + QString::number(number)});
    return extras;
}

// Goes on into the next season: after s1.e8 of 8 comes s2.e1. Films, extras and the very last
// episode have nothing after them.
std::optional<Item> Catalogue::After(const Item& item) const {
    if (!item.IsEpisode())
        return {};
    if (item.Episode < item.Title->Episodes[item.Season - 1])
        return Item{item.Title, item.Season, item.Episode + 1};
    if (item.Season < int(item.Title->Episodes.size()))
        return Item{item.Title, item.Season + 1, 1};
    return {};
}

List<Ref<Title>> Catalogue::Like(const Title& title, int count) const {
    // A shared genre is required, else the other points do not count. Two shared genres, the same
    // kind and the same audience make 8 + 2 + 5 = 15.
    const auto likeness = [&](const Title& other) {
        int shared = 0;
        for (const QString& genre : other.Genres)
            shared += Contains(title.Genres, genre) ? 4 : 0;
        if (shared == 0)
            return 0;
        shared += other.Kind == title.Kind ? 2 : 0;
        shared += other.IsForChildren() == title.IsForChildren() ? 5 : 0;
        return shared + (other.Scene == title.Scene ? 1 : 0);
    };
    std::vector<Ref<Title>> others;
    for (const auto& other : titles_)
        if (other->Id != title.Id && other->Kind != TitleKind::Event)
            others.push_back(other);
    // Being stable, the sort keeps catalogue order among equals. Titles without likeness stay at
    // the end, so they fill up the list when few are alike.
    std::ranges::stable_sort(others, std::greater(), [&](auto& other) { return likeness(*other); });
    auto like = List<Ref<Title>>::Empty();
    for (int i = 0; i < count && i < int(others.size()); ++i)
        like.Add(others[i]);
    return like;
}

List<Ref<Title>> Catalogue::Search(const QString& text, bool isGerman) const {
    const QStringList words = Folded(text).split(' ', Qt::SkipEmptyParts);
    // Each word counts once, at the best place where it is found, and one word found nowhere rules
    // the title out. A later word of the name and a genre together make 20 + 10 = 30. A query
    // without letters or digits has no words and finds nothing.
    const auto scoreOf = [&](const Title& title) {
        const QString name = Folded(title.Name);
        const QStringList leads(title.Leads.begin(), title.Leads.end());
        // The leading space lets the first name match too, since words are looked for with a space
        // before them.
        const QString people =
            ' ' + Folded((leads + Cast(title, 6) + QStringList(Director(title))).join(' '));
        const QString genres = Folded(GenreNames(title));
        const QString german = isGerman ? GermanFor(title.Brief) : QString();
        const QString brief = Folded(german.isNull() ? title.Brief : german);
        int score = 0;
        for (const QString& word : words) {
            const int found = name.startsWith(word) ? 40
                : name.contains(' ' + word)         ? 20
                : genres.contains(word)             ? 10
                : people.contains(' ' + word)       ? 8
                : brief.contains(' ' + word)        ? 3
                                                    : 0;
            if (found == 0)
                return 0;
            score += found;
        }
        return score;
    };
    std::vector<std::pair<int, Ref<Title>>> found;
    for (const auto& title : titles_)
        if (const int score = scoreOf(*title); score > 0)
            found.emplace_back(score, title);
    std::ranges::stable_sort(found, std::greater(), [](auto& entry) { return entry.first; });
    auto titles = List<Ref<Title>>::Empty();
    for (const auto& [score, title] : found)
        titles.Add(title);
    return titles;
}

QStringList Catalogue::Cast(const Title& title, int count) const {
    const auto& first = ReadData("names.json")[u"first"].Members();
    const auto& last = ReadData("names.json")[u"last"].Members();
    // The same draws come in the same order whatever the count, so a shorter cast is the start of
    // a longer one. The loop ends only if the name lists can make that many different names.
    QRandomGenerator dice = Dice(title, 3);
    QStringList names;
    while (names.size() < count) {
        const QString name = first[dice.bounded(int(first.size()))].ToText() + ' ' +
            last[dice.bounded(int(last.size()))].ToText();
        if (!names.contains(name))
            names += name;
    }
    return names;
}

QString Catalogue::Director(const Title& title) const {
    // The eighth name drawn, hence never one of a cast of up to seven.
    return Cast(title, 8).last();
}

static QHash<QString, QString> GermanTexts() {
    const Json& known = ReadData("german.json");
    QHash<QString, QString> texts;
    // Fills the English key and the German text alike, so that a sentence is found with its names
    // already in place.
    const auto add = [&](const Json& text, const auto& fill) {
        texts.insert(fill(text.Name), fill(text.ToText()));
    };
    for (const Json& text : known.Members()) {
        add(text, [](const QString& each) { return each; });
        if (text.Name.contains("{title}"))
            for (const auto& title : Catalogue::Get().Titles())
                add(text, [&](QString each) { return each.replace("{title}", title->Name); });
    }
    for (const auto& title : Catalogue::Get().Titles()) {
        // Needs the loop above to be done, as it reads the German brief from there. The long text
        // gets the translation of the brief alone.
        texts.insert(title->Brief + ' ' + title->More, texts.value(title->Brief));
        if (title->IsSeries())
            for (const Json& story : StoriesFor(*title)[u"stories"].Members())
                if (const Json* german = known.Find(story.ToText()))
                    add(*german, [&](const QString& each) { return WithLeads(*title, each); });
    }
    return texts;
}

QString GermanFor(const QString& text) {
    static const QHash<QString, QString> texts = GermanTexts();
    return texts.value(text);
}

int RankOf(const QString& rating) {
    static const QStringList ranks[] = {
        {"TV-Y"}, {"TV-Y7"}, {"TV-G", "G"}, {"TV-PG", "PG"}, {"TV-14", "PG-13"}, {"TV-MA", "R"}
    };
    // Television and film ratings share a row, so TV-14 and PG-13 both rank 4. An unknown rating
    // ranks 6, above all the known ones.
    for (int i = 0; i < int(std::size(ranks)); ++i)
        if (ranks[i].contains(rating))
            return i;
    return int(std::size(ranks));
}

QString ChosenLanguage(const QStringList& preferred) {
    // The caller's order goes before the service's. Only the part before the hyphen is compared,
    // so de-AT finds any German, and the answer is spelled as the service lists it.
    for (const QString& wanted : preferred)
        for (const Json& language : ReadData("globalization.json")[u"supportedUiLanguages"].Members())
            if (wanted.section('-', 0, 0) == language.ToText().section('-', 0, 0))
                return language.ToText();
    return "en";
}

} // namespace LocalService
