#pragma once
// BackgroundImageMetadata: what pages report of a picture behind their titles when it is shown.

#include "Platform/Ui/ViewModel.h"

namespace Pryx::Logic {

class ContentAsset;

struct BackgroundImageMetadata : Ui::ViewModel {
    Ref<Logic::ContentAsset> ContentAsset;
    QUrl BackgroundImageUri;
};

} // namespace Pryx::Logic
