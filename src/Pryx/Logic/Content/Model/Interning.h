#pragma once
// Intern: one copy of what nearly every title repeats, such as a language, a role or the name of a genre.

#include <QSet>
#include <QStringList>

namespace Pryx::Logic {

template <class T> // a type whose copies share their data
T Intern(const T& value) {
    constexpr int Most = 256;
    thread_local QSet<T> known; // answers are read on several threads
    if (value.isEmpty())
        return value;
    if (known.size() >= Most)
        known.clear();
    return *known.insert(value);
}

} // namespace Pryx::Logic
