#include "Module.h"

namespace LocalService {

void AddIdentity(Server&) {}

} // namespace LocalService
