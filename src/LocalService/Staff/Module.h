#pragma once

namespace LocalService {

class Server;

// The staff's sign-on and the override files for testers, as data/staff.json has them.
void AddStaff(Server& server);

} // namespace LocalService
