#pragma once
// MemoryService: a streaming service without a network. It answers at once, or when the test lets it.

#include "Platform/System/HttpClient.h"

namespace Testing {

class MemoryService : public Object, public System::IHttpClient {
public:
    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until until
    ) override;

    void Hold() { held_ = Completion<>(); } // from now on, nothing is answered
    void Release() { std::exchange(held_, Done()).Set(); }

    QHash<QString, QByteArray> Files; // by path; what is not there is answered with 404
    QStringList Requests;
    QByteArray UserAgent; // of the last one

private:
    static Completion<> Done() {
        Completion<> done;
        done.Set();
        return done;
    }

    Completion<> held_ = Done();
};

} // namespace Testing
