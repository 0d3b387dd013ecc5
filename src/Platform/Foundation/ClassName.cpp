/*
 * Turns a mangled type name into the readable one, or returns it unchanged when it cannot be
 * demangled.
 */
#include "ClassName.h"

#include <cxxabi.h>
#include <memory>

namespace Foundation {

QString ClassName(const char* mangled) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), &std::free
    );
    return QString::fromUtf8(name ? name.get() : mangled);
}

QString ClassName(const std::type_info& type) {
    return ClassName(type.name());
}

} // namespace Foundation
