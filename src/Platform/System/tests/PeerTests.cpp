/*
 * Checks keys, signatures and encryption, first against fixed data and then with a fresh pair, and
 * the service that sends and receives datagrams. The fixed data shows that foreign output can be
 * read, the fresh pair that what is written here can be read back and that a changed message is
 * refused. The service is tried on a loopback address with ports that the system has just given
 * out.
 */
#include "Platform/System/BroadcastService.h"
#include "Platform/System/CryptoProvider.h"
#include "Platform/Testing/Testing.h"

#include <openssl/evp.h>
#include <QUdpSocket>

using namespace System;
using namespace System::CryptoProvider;

namespace {
// Made by another program, with Python's `cryptography`.
const QByteArray Plain = R"({"messageType":"pong"})";
const QByteArray PrivateKey = QByteArray::fromBase64(
    "MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQgfW+3ofRHDIPmrbfUtbXfFjjQUqrgxg6lcMKEY/V5StGhRANC"
    "AAQRSBnUfp806lnoo30rErnk0pmPLkSxNalwctNWB/BZ/fNsqg0C2WWYGVvIJ3OsL601Somu2dMYT4pOMJTRg3tb"
);
const QString PublicKey =
    "MFkwEwYHKoZIzj0CAQYIKoZIzj0DAQcDQgAEEUgZ1H6fNOpZ6KN9KxK55NKZjy5EsTWpcHLTVgfwWf3zbKoNAtllmBlbyCdz"
    "rC+tNUqJrtnTGE+KTjCU0YN7Ww==";
const QByteArray Signature = QByteArray::fromBase64(
    "MEYCIQCzTCEsjTuDzfaGU/v3M4o78cksD2wl+v4YGGor/GR3+AIhAJGpcBv2RQLOqppREgBMYK2p7ih3o0VIDlVo8TmtgOPb"
);
const QByteArray Encrypted = QByteArray::fromBase64(
    "BG2KfCoJARzs9EeG2oUEyai7Xp4vs9K1PdT+/np364qfTP4ThtDnL5Jo+ULSUGi2adLWPLjSZ8pEw64Xo/RdMnCt6SOLuHm/"
    "9OLKU9w4omIXh86GJkJv8qVUhjdplzXLc9GZQw1keg=="
);
const QByteArray EncryptedWithShortSecret = QByteArray::fromBase64(
    "BGi+uUCIrsyELYpFSRa61rDdOgL6DpkdQ1BU00bVmiS2LkRxCUJxgugtLNoFaeQIRk6TjIYRCGw0Qfd01hFbF5tipprmhg61"
    "s5UkULNU0dp6kNXPf8DGli84YmQ4NygvT4wsnYr8Ng=="
);
const QString KeyOfAnotherKind = "MCowBQYDK2VwAyEAq0fGCfeIi4zcw1dAfL1OlhbTH6UqhLxQNIxPC9Li38c=";

Key KnownPair() {
    // OpenSSL moves this pointer past what it has read, so it gets a copy of its own. The key
    // returned belongs to the caller, hence the EVP_PKEY_free beside it.
    const auto* bytes = reinterpret_cast<const unsigned char*>(PrivateKey.constData());
    return {d2i_AutoPrivateKey(nullptr, &bytes, PrivateKey.size()), EVP_PKEY_free};
}
} // namespace

TEST(CryptoProvider, ReadsWhatAnotherProgramHasWritten) {
    EXPECT_EQ(QString(ExportPublicKey(KnownPair()).toBase64()), PublicKey);
    EXPECT_EQ(Decrypt(Encrypted, KnownPair()), Plain);
    EXPECT_EQ(Decrypt(EncryptedWithShortSecret, KnownPair()), Plain);
    EXPECT_TRUE(VerifySignature(Signature, Plain, ParseKey(PublicKey)));
    EXPECT_FALSE(VerifySignature(Signature, Plain + ' ', ParseKey(PublicKey)));
    EXPECT_FALSE(VerifySignature("no signature", Plain, ParseKey(PublicKey)));
    // A readable key of an unsuitable kind gives an empty key; text that is cut short throws.
    EXPECT_FALSE(ParseKey(KeyOfAnotherKind));
    EXPECT_THROW(ParseKey(PublicKey.left(60)), CryptoFailure);
}

TEST(CryptoProvider, OnlyTheOwnerOfTheKeyReadsAndOnlyWhatIsUnchanged) {
    const Key pair = GenerateKeyPair();
    const Key peer = ParseKey(ExportPublicKey(pair));
    EXPECT_TRUE(VerifySignature(Sign(Plain, pair), Plain, peer));
    EXPECT_EQ(Encrypt(peer, {}).size(), 65 + 16);
    EXPECT_EQ(Decrypt(Encrypt(peer, {}), pair), "");

    const QByteArray message = Encrypt(peer, Plain);
    // Two encryptions of the same text must differ, or equal messages could be recognized.
    EXPECT_NE(message, Encrypt(peer, Plain));
    EXPECT_EQ(Decrypt(message, pair), Plain);
    EXPECT_THROW(Decrypt(message, KnownPair()), CryptoFailure);
    for (qsizetype i = 0; i < message.size(); ++i) {
        QByteArray changed = message;
        // Flips one bit in each byte in turn, bit i % 8: byte 10 has its bit 2 changed. Position 0
        // also tries the empty message below.
        changed[i] = char(changed[i] ^ 1 << i % 8);
        EXPECT_THROW(Decrypt(changed, pair), CryptoFailure) << "changed at " << i;
        EXPECT_THROW(Decrypt(message.left(i), pair), CryptoFailure) << "cut at " << i;
    }
}

TEST(BroadcastService, KnowsWhoIsANeighbour) {
    EXPECT_TRUE(IsNeighbour(QHostAddress("127.0.0.77")));
    // The first two are from ranges reserved for documentation; the empty text gives a null
    // address.
    for (const char* stranger : {"203.0.113.5", "2001:db8::5", ""})
        EXPECT_FALSE(IsNeighbour(QHostAddress(stranger))) << stranger;
}

TEST(BroadcastService, ListensOnOnePortAtATime) {
    const QHostAddress here("127.0.0.77");
    QUdpSocket first, second;
    // Without a port given, the system picks free ones, which both sockets then keep occupied.
    ASSERT_TRUE(first.bind(here) && second.bind(here));
    const quint16 firstPort = first.localPort(), secondPort = second.localPort();
    const auto service = New<BroadcastService>(New<LocalNetwork>(here, here));
    EXPECT_TRUE(Testing::Throws<SocketFailure>(service->ListenAsync(firstPort)));
    EXPECT_TRUE(Testing::Throws<SocketFailure>(service->ListenAsync(70000)));
    first.close();
    second.close();

    RunToEnd(service->ListenAsync(firstPort));
    RunToEnd(service->ListenAsync(secondPort));
    EXPECT_TRUE(first.bind(here, firstPort));
    // Nobody is connected to MessageReceived yet, so these datagrams have to wait; listening again
    // on the same port must not replace the socket that holds them.
    for (const QByteArray data : {"hello", "", "again"})
        RunToEnd(service->SendAsync(secondPort, data));
    RunToEnd(service->ListenAsync(secondPort)); // loses nothing
    QStringList heard;
    const auto hearing = service->MessageReceived.Connect([&](BroadcastMessageEventArgs& message) {
        heard += message.Sender.toString() + ' ' + message.Data;
    });
    while (heard.size() < 3)
        RunToEnd(Wait(service->MessageReceived.Next(), {}, 10s));
    // The empty datagram is heard too and leaves only the sender and a space.
    EXPECT_EQ(heard.join(','), "127.0.0.77 hello,127.0.0.77 ,127.0.0.77 again");
    service->StopListening();
    EXPECT_TRUE(second.bind(here, secondPort));
}
