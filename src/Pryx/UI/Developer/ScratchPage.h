#pragma once
// ScratchPage: for trying out a look before it has its place. Nothing leads here.

#include "Pryx/Core/UI/PageBase.h"

namespace Pryx::UI {

class ScratchPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Developer, ScratchPage)
};

} // namespace Pryx::UI
