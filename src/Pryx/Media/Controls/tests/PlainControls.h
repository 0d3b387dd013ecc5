#pragma once
// PlainControls: the base controls, which are always in sight.

#include "Pryx/Media/Controls/PlayerTransportControls.h"

namespace Testing {

struct PlainControls : Pryx::Media::PlayerTransportControls {
    void Show() override {}
    void Hide() override {}
};

} // namespace Testing
