/*
 * Two records, one naming a group by its QUuid, the other a series, season and episode by text;
 * left unset, these are a null QUuid and null strings, which nothing here rejects.
 */
#pragma once
// What the pages for watching together are opened with.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

struct TandroNavigation : RecordOf<TandroNavigation> {
    QUuid GroupId;
    bool RefreshGroupState = false;

    RECORD(FIELD(GroupId, "groupId"), FIELD(RefreshGroupState, "refreshGroupState"))
};

struct TandroChangeEpisodeNavigation : RecordOf<TandroChangeEpisodeNavigation> {
    QString EncodedSeriesId;
    QString InitialEpisodeId;
    QString InitialSeasonId;

    RECORD(
        FIELD(EncodedSeriesId, "encodedSeriesId"),
        FIELD(InitialEpisodeId, "initialEpisodeId"),
        FIELD(InitialSeasonId, "initialSeasonId")
    )
};

} // namespace Pryx::Logic
