#pragma once
// LocalDeployment: a service that knows its user, and the file that leads the application to it.

#include "LocalService/Server/Server.h"

#include <QTemporaryFile>

namespace Bench {

class LocalDeployment {
public:
    LocalDeployment();

    LocalService::Server& Service() const { return *service_; }
    QString File() const { return file_.fileName(); }

    // Does the work while the analytics servers take requests and answer none.
    double WithSilentAnalytics(const std::function<double()>& work) const;

private:
    Ref<LocalService::Server> service_ =
        New<LocalService::Server>(LocalService::Options{.SignsNewDevicesIn = true});
    QTemporaryFile file_;
};

} // namespace Bench
