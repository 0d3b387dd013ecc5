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

} // namespace Bench
