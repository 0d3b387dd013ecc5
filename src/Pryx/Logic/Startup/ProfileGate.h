#pragma once
// ProfileGate: whether a profile has been chosen and, where it has a PIN, unlocked. Without that, the
// navigation opens no page of a viewer.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

struct ProfileGate : Object {
    bool IsOpen = false;
};

} // namespace Pryx::Logic
