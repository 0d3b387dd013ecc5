#pragma once
// BackgroundVideoMetadata: what pages report of a video behind their titles when it starts.

#include "Platform/Ui/ViewModel.h"

namespace Pryx::Logic {

class ContentAsset;

ENUM(BackgroundVideoPlaybackTrigger, TileFocus, Autoplay)

struct BackgroundVideoMetadata : Ui::ViewModel {
    Ref<Logic::ContentAsset> ContentAsset;
    QUrl BackgroundVideoUri;
    TimeSpan Duration{};
    BackgroundVideoPlaybackTrigger PlaybackTrigger = BackgroundVideoPlaybackTrigger::TileFocus;
    TimeSpan PlaybackStartupTimeSpan{}; // from the wish to play to the first picture
    QString CollectionKey;              // of the page, where it has one
};

} // namespace Pryx::Logic
