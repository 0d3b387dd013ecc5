#pragma once
// MainContentMediaResource: a title of the catalogue, ready for the media controller.

#include "Pryx/Logic/Content/Model/CommonRecords.h"
#include "Pryx/Media/AddIns/ConvivaAddIn.h"

namespace Pryx::Logic {

ENUM(VideoRange, DolbyVision, HDR10, StandardDefinition)

struct MainContentMediaResource : Pryx::Media::Conviva::ConvivaEnabledMediaResource {
    List<Ref<AudioTrackModel>> KnownAudioTracks; // as the catalogue describes them
    List<Ref<TimedTextTrackModel>> KnownTimedTextTracks;
    List<QString> SuppressedAudioLanguages; // not offered
    List<QString> SuppressedTimedTextLanguages;
    Logic::VideoRange VideoRange = Logic::VideoRange::StandardDefinition;
};

} // namespace Pryx::Logic
