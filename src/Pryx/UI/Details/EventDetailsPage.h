/*
 * Ties the QML page EventDetailsPage to its view model; the class adds no behaviour of its own.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Details/EventDetailsPageViewModel.h"

namespace Pryx::UI {

class EventDetailsPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Details, EventDetailsPage)
    VIEW_MODEL(Pryx::Logic::EventDetailsPageViewModel)
};

} // namespace Pryx::UI
