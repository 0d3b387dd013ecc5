/*
 * Plays the licence server for protected titles. ProtectPlaylist puts a key id into a playlist,
 * the player sends it back in a challenge, and Licence answers with the same id and nonce. The
 * titles concerned are added to the server's options through /control/protect.
 */
#include "Licences.h"

#include "LocalService/Server/Server.h"

#include <QRegularExpression>
#include <QStringConverter>

namespace LocalService {

namespace {
constexpr char KeyPrefix[] = "key-";

// Pads or cuts to exactly 16 bytes: "winter" becomes "key-winter------". Films whose first 12
// characters agree would share an id.
QString KeyIdOf(const QString& film) { // 16 bytes, in Base64
    return (KeyPrefix + film.toLatin1()).leftJustified(16, '-', true).toBase64();
}

// The element must hold Base64 characters and nothing else. If it is absent, or the body is no
// challenge, the answer is a 400 that names the element.
QString ElementOf(const QByteArray& challenge, const QString& name) {
    const QRegularExpression element(QString("<%1>([\\w+/=]+)</%1>").arg(name));
    const QString text = element.match(QString::fromUtf8(challenge)).captured(1);
    if (text.isEmpty() || !challenge.startsWith("<AcquireLicense>"))
        throw Refusal(400, "challenge.invalid", name);
    return text;
}

Answer Licence(const Request& request) {
    const QString key = ElementOf(request.Body, "KID");
    const QString nonce = ElementOf(request.Body, "Nonce");
    if (!QByteArray::fromBase64(key.toLatin1()).startsWith(KeyPrefix))
        throw Refusal(404, "key.not-found");
    Answer answer;
    answer.Type = "text/xml";
    answer.Body = QString("<License><KID>%1</KID><Nonce>%2</Nonce></License>").arg(key, nonce).toUtf8();
    return answer;
}
} // namespace

QByteArray ProtectPlaylist(QByteArray mediaPlaylist, const QString& film) {
    const QString header =
        "<WRMHEADER version=\"4.0.0.0\"><DATA><PROTECTINFO><ALGID>AESCTR</ALGID></PROTECTINFO><KID>" +
        KeyIdOf(film) + "</KID></DATA></WRMHEADER>";
    // PlayReady headers are UTF-16, little-endian, inside the Base64.
    const QByteArray data = QStringEncoder(QStringConverter::Utf16LE).encode(header);
    const QByteArray key =
        "#EXT-X-KEY:METHOD=NONE\n#EXT-X-KEY:METHOD=SAMPLE-AES-CTR,"
        "KEYFORMAT=\"com.microsoft.playready\",URI=\"data:text/plain;charset=UTF-16;base64," +
        data.toBase64() + "\"\n";
    // The tags must precede the first segment to apply to it. A master playlist has none and stays
    // unchanged.
    const qsizetype firstSegment = mediaPlaylist.indexOf("#EXTINF");
    return firstSegment < 0 ? mediaPlaylist : mediaPlaylist.insert(firstSegment, key);
}

void AddLicences(Server& server) {
    server.Routes.Add(
        {.Endpoint = "drm/playReadyLicense", .Method = "POST", .Path = "/licences", .Who = Caller::Device},
        Licence
    );
    const auto protect = [&server](const Request& request) {
        server.Options.ProtectedTitles += request.Content()[u"contentId"].ToText();
        return Answer(Json::Object());
    };
    server.Routes.Add({.Method = "POST", .Path = "/control/protect"}, protect);
}

} // namespace LocalService
