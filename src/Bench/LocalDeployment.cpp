#include "LocalDeployment.h"

#include "Platform/System/HttpClient.h"
#include "Platform/Testing/Testing.h"

namespace Bench {

LocalDeployment::LocalDeployment() {
    if (!file_.open())
        throw InvalidOperation(file_.errorString());
    const auto answer = RunToEnd(System::MakeHttpClient()->Send({.Url = service_->Url("/deployment.json")}));
    file_.write(RunToEnd(answer->Body()));
    file_.flush();
}

double LocalDeployment::WithSilentAnalytics(const std::function<double()>& work) const {
    LocalService::Fault silence;
    silence.Delay = 1h;
    for (const char* where : {"/id", "/b/ss/*", "/telemetry/*"}) {
        silence.Where = where;
        service_->Faults.Add(silence);
    }
    const double result = work();
    service_->Faults.Clear();
    return result;
}

} // namespace Bench
