/*
 * Ties the originals page to its view model and leaves the rest to PageBase.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Collections/OriginalsPageViewModel.h"

namespace Pryx::UI {

class OriginalsPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Collections, OriginalsPage)
    VIEW_MODEL(Pryx::Logic::OriginalsPageViewModel)
};

} // namespace Pryx::UI
