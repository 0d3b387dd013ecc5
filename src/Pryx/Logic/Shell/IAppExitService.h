#pragma once
// IAppExitService: how the process ends, and where a newer one is to be had.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class IAppExitService {
public:
    virtual ~IAppExitService() = default;
    virtual Task<> ExitAppAsync() = 0;
    virtual Task<> RestartOrExitAppAsync(QString launchArguments) = 0;
    // For the television in place of the desk, or back. The user goes on where they are, or by the link.
    virtual Task<> RestartInOtherFormAsync(QUrl link) = 0;
    virtual Task<> LaunchStoreAsync() = 0;
    virtual bool IsExitDue() const = 0; // the user has gone to the store: the next suspension is the end
};

} // namespace Pryx::Logic
