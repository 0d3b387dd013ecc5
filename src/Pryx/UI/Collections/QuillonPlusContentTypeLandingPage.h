/*
 * Ties this landing page to its view model; its base class brings its lists back to where they
 * were left.
 */
#pragma once

#include "Pryx/Logic/Collections/QuillonPlusContentTypeLandingPageViewModel.h"
#include "ScrollingRestorationPageBase.h"

namespace Pryx::UI {

class QuillonPlusContentTypeLandingPage : public Pryx::UI::ScrollingRestorationPageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Collections, QuillonPlusContentTypeLandingPage)
    VIEW_MODEL(Pryx::Logic::QuillonPlusContentTypeLandingPageViewModel)
};

} // namespace Pryx::UI
