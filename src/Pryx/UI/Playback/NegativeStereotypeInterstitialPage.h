#pragma once
// NegativeStereotypeInterstitialPage: the advisory that covers the player before some titles.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Playback/NegativeStereotypeInterstitialPageViewModel.h"

namespace Pryx::UI {

class NegativeStereotypeInterstitialPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Playback, NegativeStereotypeInterstitialPage)
    VIEW_MODEL(Pryx::Logic::NegativeStereotypeInterstitialPageViewModel)
};

} // namespace Pryx::UI
