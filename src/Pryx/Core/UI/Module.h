#pragma once
// What the Module.h of each library needs.

namespace Pryx {

namespace Core::UI {
class Registry;
enum class PageFor;
} // namespace Core::UI
using Core::UI::PageFor;
using Core::UI::Registry;

} // namespace Pryx
