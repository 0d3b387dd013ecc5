/*
 * Makes a P-256 key with a self-signed certificate through OpenSSL and hands both out as PEM. Make
 * builds a fresh pair, while In reads the pair from a folder or stores a new one there. OpenSSL
 * objects that are made here pass through Owned, which frees them even when a later step throws.
 */
#include "Certificate.h"

#include "Platform/System/Files.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <QFile>
#include <QRandomGenerator>

namespace LocalService {

namespace {
// OpenSSL reports failure with a null pointer; it becomes an exception here, so callers need no
// check of their own.
template <class T>
auto Owned(T* made, void (*free)(T*)) {
    if (!made)
        throw InvalidOperation("Unable to make a certificate.");
    return std::unique_ptr<T, void (*)(T*)>(made, free);
}

QByteArray Written(const std::function<int(BIO*)>& write) {
    const auto memory = Owned(BIO_new(BIO_s_mem()), BIO_vfree);
    if (!write(memory.get()))
        throw InvalidOperation("Unable to write a certificate.");
    char* text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    // The text belongs to the BIO and goes with it, hence the copy.
    return QByteArray(text, size);
}

void AddExtension(X509* certificate, int kind, const char* value) {
    const auto extension = Owned(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value), X509_EXTENSION_free);
    // OpenSSL adds a copy, so the extension is still ours to free.
    X509_add_ext(certificate, extension.get(), -1);
}
} // namespace

Certificate Certificate::Make() {
    constexpr long Day = 24 * 60 * 60;
    const auto key = Owned(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"), EVP_PKEY_free);
    const auto owned = Owned(X509_new(), X509_free);
    X509* made = owned.get();
    X509_set_version(made, X509_VERSION_3);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(made), QRandomGenerator::system()->generate64());
    // Starts a day back, for clients whose clock is a little behind.
    X509_gmtime_adj(X509_getm_notBefore(made), -Day);
    X509_gmtime_adj(X509_getm_notAfter(made), 3650 * Day);
    X509_set_pubkey(made, key.get());
    const auto* title = reinterpret_cast<const unsigned char*>("QuillonPlus local service");
    X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_ASC, title, -1, -1, 0);
    X509_set_issuer_name(made, X509_get_subject_name(made));
    AddExtension(made, NID_subject_alt_name, "IP:127.0.0.1");
    AddExtension(made, NID_basic_constraints, "critical,CA:FALSE"); // its key vouches for no other
    // The signature covers all the fields, so they have to be set before it.
    X509_sign(made, key.get(), EVP_sha256());
    return {
        Written([&](BIO* to) { return PEM_write_bio_X509(to, made); }),
        Written([&](BIO* to) {
            return PEM_write_bio_PrivateKey(to, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
        }),
    };
}

Certificate Certificate::In(const QString& folder) {
    const QString publicFile = folder + "/certificate.pem";
    const QString keyFile = folder + "/certificate.key";
    if (folder.isEmpty())
        return Make();
    // A key fits only its own certificate, so if either file is missing both are made anew.
    if (QFile::exists(publicFile) && QFile::exists(keyFile))
        return {System::ReadFile(publicFile), System::ReadFile(keyFile)};
    const Certificate made = Make();
    System::ReplaceFile(keyFile, made.PrivateKey);
    System::ReplaceFile(publicFile, made.Public);
    return made;
}

} // namespace LocalService
