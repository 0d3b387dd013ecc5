#pragma once

namespace Pryx::Logic {

constexpr int FirstRows = 10; // of a collection: shown at once, while the others follow as the user scrolls

} // namespace Pryx::Logic
