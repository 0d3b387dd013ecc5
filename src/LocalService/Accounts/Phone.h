#pragma once
// Phone: plays the companion that finds a device on the local network and signs it in. That network is a few
// loopback addresses, other ones for each service, so that all may use the same port.

#include "LocalService/Server/Server.h"
#include "Platform/System/BroadcastService.h"
#include "Platform/System/CryptoProvider.h"
#include "Platform/System/TcpConnectionProvider.h"

namespace LocalService {

QHostAddress LocalAddress(const Server& server, int host = 1); // 1 is the application, phones follow

class Phone : public Object {
public:
    static constexpr int Port = 40777;

    explicit Phone(const Server& server, int host = 2);

    QString Name = "Robin’s phone";
    QString AppId = "com.quillon.quillonplus";
    QString PeerId = NewId();
    System::CryptoProvider::Key KeyPair = System::CryptoProvider::GenerateKeyPair();
    QString Reply; // to a request: "login.granted" or "login.declined"; without one, its user hesitates
    Json Credentials = Json::Object();
    bool AnswersPings = true;
    QStringList Heard; // the types of the messages

    const Ref<System::LocalNetwork> Network;
    const Ref<System::ITcpConnectionProvider> Listener;

    Task<> StartAsync(); // it announces itself each second, until it is answered
    Task<> AnnounceAsync();
    QByteArray Envelope(const QString& type, const Json& context = Json::Object()) const;
    Task<> SendAsync(const QByteArray& line) const;

private:
    Json Payload(const QString& type, const Json& context) const;
    Task<> ReceiveAsync(Ref<System::TcpConnection> connection);

    const Ref<System::IBroadcastService> broadcasts_;
    System::CryptoProvider::Key deviceKey_;
    Timer announcing_;
};

} // namespace LocalService
