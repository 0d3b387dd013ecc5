/*
 * Names the page for QML and ties it to its view model; its behaviour comes from PageBase.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Collections/CollectionPageViewModel.h"

namespace Pryx::UI {

class CollectionPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Collections, CollectionPage)
    VIEW_MODEL(Pryx::Logic::CollectionPageViewModel)
};

} // namespace Pryx::UI
