/*
 * Plays a phone that pairs with a device over the local network, and adds control routes that
 * start it and list what it has heard. The phone broadcasts its public key until a device sends a
 * pair message. From then on it can sign and encrypt envelopes for that device, and it answers
 * pings and login requests as its public fields say. Until the device's key is known, no other
 * type of message is accepted.
 */
#include "Phone.h"

#include "Module.h"

namespace LocalService {

namespace Crypto = System::CryptoProvider;

// The port fills the two middle bytes, so servers on different ports get different addresses: 8080
// is 31 * 256 + 144, which gives the bytes 31 and 144. The host has to fit into the last byte.
QHostAddress LocalAddress(const Server& server, int host) {
    return QHostAddress(quint32(127 << 24 | server.Url().port() << 8 | host));
}

static QString Base64(const QByteArray& bytes) {
    return QString::fromLatin1(bytes.toBase64());
}

static QByteArray BytesAt(const Json& content, const QString& path) {
    return QByteArray::fromBase64(TextAt(content, path).toLatin1());
}

Phone::Phone(const Server& server, int host)
    : Network(New<System::LocalNetwork>(LocalAddress(server, host), LocalAddress(server))),
      Listener(New<System::TcpConnectionProvider>(Network, Port)),
      broadcasts_(New<System::BroadcastService>(Network)) {
    Listener->ConnectionReceived.Connect(this, [this](auto& received) {
        Detach(ReceiveAsync(received.Socket), "The phone refuses a message");
    });
}

Task<> Phone::StartAsync() {
    // The listener comes first, or a device that answers quickly would find nobody.
    co_await Listener->StartAsync();
    co_await AnnounceAsync();
}

Task<> Phone::AnnounceAsync() {
    // The next round is set up before sending, so a failed broadcast does not end the series.
    if (!deviceKey_)
        announcing_ = Timer(1s, [this] { Detach(AnnounceAsync(), "The phone cannot announce itself"); });
    // This goes out unencrypted, since there is no device key to encrypt it for yet.
    const Json payload = Payload("pair", Fields({{"publicKey", Base64(Crypto::ExportPublicKey(KeyPair))}}));
    co_await broadcasts_->SendAsync(Port, Fields({{"version", 1}, {"payload", payload}}).Write());
}

Json Phone::Payload(const QString& type, const Json& context) const {
    return Fields({
        {"appId", AppId},
        {"context", context},
        {"deviceName", Name},
        {"messageId", NewId()},
        {"messageType", type},
        {"peerId", PeerId},
    });
}

QByteArray Phone::Envelope(const QString& type, const Json& context) const {
    // The same bytes are signed and encrypted, so a receiver has to decrypt before it can check
    // the signature. deviceKey_ must be known by now.
    const QByteArray plain = Payload(type, context).Write();
    const Json envelope = Fields({
        {"version", 1},
        {"signature", Base64(Crypto::Sign(plain, KeyPair))},
        {"payload", Base64(Crypto::Encrypt(deviceKey_, plain))},
    });
    return envelope.Write() + '\n';
}

Task<> Phone::SendAsync(const QByteArray& line) const {
    return System::TcpConnection::SendAsync(Network, Network->Everybody, Port, line, {});
}

Task<> Phone::ReceiveAsync(Ref<System::TcpConnection> connection) {
    constexpr qsizetype LongestLine = 4096;
    const Json envelope = Json::Parse(co_await connection->ReadLineAsync(LongestLine, {}));
    const QByteArray plain = Crypto::Decrypt(BytesAt(envelope, "payload"), KeyPair);
    const Json payload = Json::Parse(plain);
    const QString type = TextAt(payload, "messageType");
    // A pair message is checked against the key that it brings; other types need the key kept from
    // pairing and are refused before that.
    const auto key = type == "pair" ? Crypto::ParseKey(BytesAt(payload, "context.publicKey")) : deviceKey_;
    if (!key || !Crypto::VerifySignature(BytesAt(envelope, "signature"), plain, key))
        throw InvalidOperation("The signature is not that of the device.");
    // Kept only now that the signature has passed: a refused message neither replaces the key, nor
    // stops the announcements, nor appears in Heard.
    deviceKey_ = key;
    announcing_ = {};
    Heard += type;
    // A login request stays unanswered while Reply is empty. The credentials go out only with a
    // grant; any other reply has an empty context.
    if (type == "ping" && AnswersPings)
        co_await SendAsync(Envelope("pong"));
    else if (type == "login.request" && !Reply.isEmpty())
        co_await SendAsync(Envelope(Reply, Reply == "login.granted" ? Credentials : Json::Object()));
}

// Without further words, it grants the demo account and its first profile.
static Ref<Phone> MakePhone(const Server& server, const Json& wishes) {
    const Json& demo = ReadData("people.json")[u"demo"];
    const auto phone = New<Phone>(server);
    if (const Json* name = wishes.Find(u"name"))
        phone->Name = name->ToText();
    phone->Reply = wishes[u"declines"].ToBool() ? "login.declined" : "login.granted";
    // Built even if the request brings credentials, so the server needs a first account that has a
    // profile.
    const Json usual = Fields({
        {"email", demo[u"email"]},
        {"password", demo[u"password"]},
        {"profileId", server.State.Accounts[0]->Profiles[0]->Id},
    });
    const Json* credentials = wishes.Find(u"credentials");
    phone->Credentials = credentials ? *credentials : usual;
    return phone;
}

void AddPhone(Server& server) {
    // Both routes share this slot, which is empty until the first POST.
    const auto phone = std::make_shared<Ref<Phone>>();
    const auto start = [&server, phone](const Request& request) {
        const Json wishes = request.Content();
        // Both phones use the same address and port, so the old one must stop listening before the
        // new one starts.
        if (*phone)
            (*phone)->Listener->Stop();
        *phone = MakePhone(server, wishes);
        // Not awaited, so the answer does not tell whether the phone has started.
        Detach((*phone)->StartAsync(), "The phone cannot start");
        return Answer(204);
    };
    const auto heard = [phone](const Request&) { return Items(*phone ? (*phone)->Heard : QStringList()); };
    server.Routes.Add({.Method = "POST", .Path = "/control/phone"}, start);
    server.Routes.Add({.Method = "GET", .Path = "/control/phone"}, heard);
}

} // namespace LocalService
