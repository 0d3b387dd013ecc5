#pragma once
// The functions of libmpv and FFmpeg. Linked as usual, these libraries and the 180 others that they need
// would double the time to the first page.

#include "Platform/System/LateFunction.h"

namespace Streaming {

void* FindLateFunction(const char* name); // throws MediaNotSupported
bool IsLibraryTried();                    // until then, who asks for a function waits for libmpv to load

// Inside the namespace Streaming, the object of this name hides the function: it is called as if it were
// linked.
#define LATE_FUNCTION(Name_) \
    inline const System::LateFunction<FindLateFunction, decltype(::Name_)> Name_{#Name_};

} // namespace Streaming
