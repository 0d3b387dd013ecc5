#pragma once
// Faults that the service shows on request, so that a client can be seen to bear them.
//     server->Faults.Add(*FromJson<Fault>(Json::Parse(R"({"where": "token/exchange", "status": 503, "times": 2})")));
//     curl -d '{"where": "/streams/*", "rate": 20000}' http://127.0.0.1:8080/control/faults

#include "Platform/Foundation/Foundation.h"

namespace LocalService {

struct Fault : RecordOf<Fault> {
    QString Where = "*"; // an endpoint or a path, "*" for any part: "orchestration/login", "/streams/*"
    TimeSpan Delay{};    // before the answer
    int Status = 0;      // in place of the answer, with this code
    QString Code;
    QString Description;
    bool IsBroken = false; // half of the body is missing
    bool Drops = false;    // the connection ends without an answer
    int Rate = 0;          // bytes a second
    int Times = 0;         // so many requests; 0: all

    RECORD(
        FIELD(Where, "where"),
        FIELD(Delay, "delay", Seconds),
        FIELD(Status, "status"),
        FIELD(Code, "code", OmitNull),
        FIELD(Description, "description", OmitNull),
        FIELD(IsBroken, "broken"),
        FIELD(Drops, "drop"),
        FIELD(Rate, "rate"),
        FIELD(Times, "times")
    )
};

class Faults {
public:
    void Add(const Fault& fault) { faults_.Add(New<Fault>(fault)); }
    void Clear(); // what is delayed is answered at once
    const List<Ref<Fault>>& All() const { return faults_; }

    // The newest that fits; it counts as shown.
    Ref<Fault> Take(const QString& endpoint, const QString& path);
    CancellationToken WhileShown() const { return delays_.Token(); } // ends what is delayed

private:
    List<Ref<Fault>> faults_;
    CancellationSource delays_;
};

} // namespace LocalService
