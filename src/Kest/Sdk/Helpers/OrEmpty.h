#pragma once
// OrEmpty: a section of the configuration, or its defaults when the document leaves it out.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

template <class T>
Ref<T> OrEmpty(const Ref<T>& section) {
    return section ? section : New<T>();
}

} // namespace Kest::Sdk
