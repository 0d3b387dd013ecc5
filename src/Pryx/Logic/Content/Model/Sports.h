#pragma once
// Who plays, where, and in which league: for sports programmes and for the pages of sports, leagues and
// teams.

#include "CommonRecords.h"
#include "KavoImages.h"
#include "KavoText.h"

namespace Pryx::Logic {

ENUM(EventType, Unknown, FullSportEvent)
FALLBACK(EventType, Unknown)
ENUM(CompetitorType, Unknown, Team)
FALLBACK(CompetitorType, Unknown)
ENUM(HomeAway, Unknown, Home, Away)
FALLBACK(HomeAway, Unknown)

struct SportEntityDetail : RecordOf<SportEntityDetail> {
    List<Ref<Slug>> Slugs;
    KavoImages Images;
    KavoText Texts;
    List<Ref<SportEntityDetail>> Leagues;
    Dict<Json> AdditionalProperties; // entities of kinds that have no member of their own

    // Absent when there is none of that kind, or when it cannot be read.
    Ref<SportEntityDetail> GetNestedSportEntity(const QString& kind) const;

    RECORD(
        FIELD(Slugs, "slugs", SkipBroken),
        FIELD(Images, "image"),
        FIELD(Texts, "text"),
        FIELD(Leagues, "leagues", SkipBroken),
        FIELD(AdditionalProperties, "", Rest)
    )
};

struct CompetitorRef : RecordOf<CompetitorRef> {
    QString CompetitorId;
    Logic::CompetitorType CompetitorType = Logic::CompetitorType::Unknown;
    Ref<SportEntityDetail> Detail;
    Logic::HomeAway HomeAway = Logic::HomeAway::Unknown;

    RECORD(
        FIELD(CompetitorId, "competitorId"),
        FIELD(CompetitorType, "competitorType"),
        FIELD(Detail, "data"),
        FIELD(HomeAway, "homeAway")
    )
};

struct SportEvent : RecordOf<SportEvent> {
    Logic::EventType EventType = Logic::EventType::Unknown;
    List<Ref<CompetitorRef>> Competitors;
    Ref<SportEntityDetail> League;
    Ref<SportEntityDetail> Sport;
    Ref<SportEntityDetail> Venue;

    RECORD(
        FIELD(EventType, "eventType"),
        FIELD(Competitors, "competitors", SkipBroken),
        FIELD(League, "league"),
        FIELD(Sport, "sport"),
        FIELD(Venue, "venue")
    )
};

struct SportTag : RecordOf<SportTag, Tag> {
    Ref<SportEntityDetail> Data;

    RECORD(FIELD(Data, "data"))
};

} // namespace Pryx::Logic
