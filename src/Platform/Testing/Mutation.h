#pragma once
// Mutations: damaged copies of a sound input, the same in each run. A test reads a few; with the variable
// MUTATIONS set, that many.
//     ForEachMutation(playlist, [](const QByteArray& damaged) { … });

#include <functional>
#include <QByteArray>

namespace Testing {

void ForEachMutation(const QByteArray& sound, const std::function<void(const QByteArray& damaged)>& read);

} // namespace Testing
