#include "Module.h"

namespace LocalService {

void AddCommerce(Server&) {}

} // namespace LocalService
