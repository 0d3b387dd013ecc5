/*
 * Ties the QML page SeriesDetailsPage to its view model; the class adds no behaviour of its own.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Details/SeriesDetailsPageViewModel.h"

namespace Pryx::UI {

class SeriesDetailsPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Details, SeriesDetailsPage)
    VIEW_MODEL(Pryx::Logic::SeriesDetailsPageViewModel)
};

} // namespace Pryx::UI
