#pragma once
// The two functions of other libraries that this program replaces for all of its process. Neither library has
// a switch for what they do.

namespace System {

void ReplaceFunctions(); // by the application object: without a call, the linker leaves them out

} // namespace System
