#pragma once
// IAppExitService: how the process ends.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class IAppExitService {
public:
    virtual ~IAppExitService() = default;
    virtual Task<> ExitAppAsync() = 0;
    virtual Task<> RestartAppAsync(QString launchArguments) = 0;
};

} // namespace Pryx::Logic
