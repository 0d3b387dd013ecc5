#pragma once
// TryingAgain: the message that the user repeats what has failed, sent before that begins.

namespace Pryx::Logic {

struct TryingAgain {};

} // namespace Pryx::Logic
