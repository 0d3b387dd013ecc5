#pragma once
// ScriptedService: the other end of the event socket, which fails at the step that the test names. It answers
// at once, so that whole days pass in no time.

#include "Kest/Sdk/Socket/SocketManager.h"

ENUM(
    SocketFault,
    None,
    NoNetwork,
    RefusesConnection,
    ChoosesOtherProtocol,
    NeverOpens,
    ClosesWhenOpen,
    NeverAnswers,
    ClosesBeforeAnswer,
    RefusesToken,
    AnswersOtherMessage,
    ClosesAfterAnswer
)

class ScriptedService : public Object {
public:
    static constexpr char Authenticated[] = "urn:pryx:transport:edge:event:authenticated";

    class WebSocket : public Object, public System::IWebSocket {
    public:
        explicit WebSocket(ScriptedService* service) : service_(service) {}
        ~WebSocket() override { service_->Forget(this); }

        Task<System::SocketAnswer> OpenAsync(System::SocketRequest request, CancellationToken token)
            override {
            service_->Requests += request.Url.toString(QUrl::FullyEncoded);
            fault_ = service_->NextFault();
            switch (fault_) {
            case SocketFault::NoNetwork: throw System::NetworkFailure();
            case SocketFault::RefusesConnection: co_return System::SocketAnswer{503, {}};
            case SocketFault::ChoosesOtherProtocol: co_return System::SocketAnswer{101, "other"};
            case SocketFault::NeverOpens: co_await Delay(request.Limit, token); throw TimeoutFailure();
            default: break;
            }
            service_->Open = this;
            if (fault_ == SocketFault::ClosesWhenOpen)
                End();
            co_return System::SocketAnswer{101, "json"};
        }

        Task<> SendAsync(QString text, CancellationToken) override {
            if (service_->Open != this)
                throw System::NetworkFailure();
            const Json envelope = Json::Parse(text.toUtf8());
            if (envelope[u"type"].ToText() == "urn:pryx:event:edge:sdk:authentication")
                Authenticate();
            else
                service_->Received.push_back(envelope);
            co_return;
        }

        void Close(int code, const QString& reason) override {
            service_->Closed += QString::number(code) + u' ' + reason;
            service_->Forget(this);
        }

        void Write(const QByteArray& frame) { MessageReceived.Raise({frame}); }

        void End(int code = 1011) {
            const AnyRef self(this);
            service_->Forget(this);
            System::IWebSocket::Closed.Raise({code, {}});
        }

    private:
        void Authenticate() {
            switch (fault_) {
            case SocketFault::NeverAnswers: return;
            case SocketFault::ClosesBeforeAnswer: End(4000); return;
            case SocketFault::RefusesToken:
                Write(Envelope("urn:pryx:transport:edge:event:unauthenticated", "a", "{}"));
                return;
            case SocketFault::AnswersOtherMessage:
                Write(Envelope("urn:pryx:event:edge:sdk:reconnect", "a", "{}"));
                return;
            default: break;
            }
            Write("no JSON");
            Write(Envelope(Authenticated, "a", "{}"));
            if (fault_ == SocketFault::ClosesAfterAnswer)
                End();
        }

        ScriptedService* service_;
        SocketFault fault_ = SocketFault::None;
    };

    static QByteArray Envelope(const QByteArray& type, const QByteArray& id, const QByteArray& data) {
        return R"({"type":")" + type + R"(","id":")" + id + R"(","time":"2024-05-01T12:00:00Z","data":)" +
            data + "}";
    }

    std::deque<SocketFault> Faults; // of the next connections
    WebSocket* Open = nullptr;      // the latest
    QStringList Requests;
    QStringList Closed;
    std::vector<Json> Received;

private:
    SocketFault NextFault() {
        if (Faults.empty())
            return SocketFault::None;
        const SocketFault fault = Faults.front();
        Faults.pop_front();
        return fault;
    }

    void Forget(const WebSocket* socket) {
        if (Open == socket)
            Open = nullptr;
    }
};
