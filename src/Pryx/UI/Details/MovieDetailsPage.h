/*
 * Ties the QML page MovieDetailsPage to its view model; the class adds no behaviour of its own.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Details/MovieDetailsPageViewModel.h"

namespace Pryx::UI {

class MovieDetailsPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Details, MovieDetailsPage)
    VIEW_MODEL(Pryx::Logic::MovieDetailsPageViewModel)
};

} // namespace Pryx::UI
