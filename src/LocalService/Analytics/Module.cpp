#include "Module.h"

namespace LocalService {

void AddAnalytics(Server&) {}

} // namespace LocalService
