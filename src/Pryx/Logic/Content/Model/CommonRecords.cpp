#include "CommonRecords.h"

namespace Pryx::Logic {

void Participants::Read(const Json& json) {
    Clear();
    for (const Json& person : json.Members()) {
        const Json& order = person[u"order"];
        const QString name = person[u"displayName"].ToText();
        if (!name.isEmpty())
            Add({name, order.ToInteger() ? std::optional(int(*order.ToInteger())) : std::nullopt});
    }
}

Json Participants::Write() const {
    Json people = Json::Array();
    for (const Participant& participant : *this) {
        Json& person = people.Add(Json::Object());
        person.Add("displayName", participant.DisplayName);
        if (participant.Order)
            person.Add("order", *participant.Order);
    }
    return people;
}

void GenreIds::Read(const Json& json) {
    Clear();
    for (const Json& genre : json.Members())
        if (const QString id = genre[u"partnerId"].ToText(); !id.isEmpty())
            Add(id);
}

Json GenreIds::Write() const {
    Json genres = Json::Array();
    for (const QString& id : *this)
        genres.Add(Json::Object()).Add("partnerId", id);
    return genres;
}

void ParentReference::Read(const Json& json) {
    EncodedSeriesId = json[u"encodedSeriesId"].ToText();
}

Json ParentReference::Write() const {
    Json reference = Json::Object();
    reference.Add("encodedSeriesId", EncodedSeriesId);
    return reference;
}

} // namespace Pryx::Logic
