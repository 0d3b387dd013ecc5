/*
 * Reads and writes people and genres as plain values in lists, without a record object for each.
 * Both Read methods clear the list first and drop entries that lack their key text, so Write can
 * put that text out unchecked.
 */
#include "CommonRecords.h"

#include "Interning.h"

namespace Pryx::Logic {

void Participants::Read(const Json& json) {
    Clear();
    for (const Json& person : json.Members()) {
        const std::optional<qint64> order = person[u"order"].ToInteger();
        const QString name = person[u"displayName"].ToText();
        // A person without a name is dropped, whatever else is given.
        if (name.isEmpty())
            continue;
        Add({
            .DisplayName = name,
            .Order = order ? std::optional(int(*order)) : std::nullopt,
            .ParticipantId = person[u"participantId"].ToText(),
            .SortName = person[u"sortName"].ToText(),
            .Role = Intern(person[u"role"].ToText()),
        });
    }
}

Json Participants::Write() const {
    Json people = Json::Array();
    for (const Participant& participant : *this) {
        Json& person = people.Add(Json::Object());
        person.Add("displayName", participant.DisplayName);
        // Tests for presence, not for the value, so an order of 0 is written too.
        if (participant.Order)
            person.Add("order", *participant.Order);
        AddIfPresent(person, "participantId", participant.ParticipantId);
        AddIfPresent(person, "sortName", participant.SortName);
        AddIfPresent(person, "role", participant.Role);
    }
    return people;
}

void TypedGenres::Read(const Json& json) {
    Clear();
    // The genre needs its partnerId; type and name may be empty, and Write then leaves them out.
    for (const Json& genre : json.Members())
        if (const QString id = genre[u"partnerId"].ToText(); !id.isEmpty())
            Add({Intern(id), Intern(genre[u"type"].ToText()), Intern(genre[u"name"].ToText())});
}

Json TypedGenres::Write() const {
    Json genres = Json::Array();
    for (const TypedGenre& genre : *this) {
        Json& written = genres.Add(Json::Object());
        written.Add("partnerId", genre.GenreId);
        AddIfPresent(written, "type", genre.Type);
        AddIfPresent(written, "name", genre.Name);
    }
    return genres;
}

} // namespace Pryx::Logic
