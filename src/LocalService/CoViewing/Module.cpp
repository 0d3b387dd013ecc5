#include "Module.h"

namespace LocalService {

void AddCoViewing(Server&) {}

} // namespace LocalService
