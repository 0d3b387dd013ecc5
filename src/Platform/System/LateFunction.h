#pragma once
// LateFunction: a C function found with its first call, in a library that is not linked: linked as usual, it
// and all that it needs would be loaded at every start.

#include <atomic>

namespace System {

// Find may be called from any thread. It throws when the function or its library is missing.
template <void* (*Find)(const char* name), class Signature>
class LateFunction {
public:
    constexpr explicit LateFunction(const char* name) : name_(name) {}

    auto operator()(auto... arguments) const {
        Signature* function = function_;
        if (!function)
            function_ = function = reinterpret_cast<Signature*>(Find(name_));
        return function(arguments...);
    }

private:
    const char* name_;
    mutable std::atomic<Signature*> function_ = nullptr;
};

} // namespace System
