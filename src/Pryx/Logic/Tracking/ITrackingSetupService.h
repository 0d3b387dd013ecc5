#pragma once
// ITrackingSetupService: connects the tracking service to the analytics back ends, once the session is open.

namespace Pryx::Logic {

class ITrackingSetupService {
public:
    virtual ~ITrackingSetupService() = default;
    virtual void Initialize() = 0; // waits for nothing; a back end that is badly configured is left out
};

} // namespace Pryx::Logic
