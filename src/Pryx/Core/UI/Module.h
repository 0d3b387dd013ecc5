#pragma once
// What the Module.h of each library needs.

namespace Pryx {

namespace Core::UI {
class Registry;
}
using Core::UI::Registry;

} // namespace Pryx
