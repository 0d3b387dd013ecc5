#include "Keyring.h"

#include "LateFunction.h"

#include <libsecret/secret.h>
#include <QLibrary>

namespace System {

FAILURE(NoKeyring, Failure, "The library of the secret service is missing.")

static void* FindInLibrary(const char* name) {
    static QLibrary library("secret-1", 0);
    QFunctionPointer function = library.resolve(name);
    if (!function)
        throw NoKeyring(library.errorString());
    return reinterpret_cast<void*>(function);
}

#define LATE_FUNCTION(Name_) static const LateFunction<FindInLibrary, decltype(::Name_)> Name_{#Name_};

LATE_FUNCTION(g_error_free)
LATE_FUNCTION(secret_password_free)
LATE_FUNCTION(secret_password_lookup_sync)
LATE_FUNCTION(secret_password_store_sync)

static const SecretSchema schema{
    .name = "QuillonPlus.Key",
    .flags = SECRET_SCHEMA_NONE,
    .attributes = {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}},
};
static const gchar* const noMore = nullptr;

// Without a service, the next best place is used: that is no failure.
static void Forget(GError* error) {
    if (error)
        System::g_error_free(error);
}

QByteArray FindInKeyring(const QString& name) {
    try {
        GError* error = nullptr;
        gchar* found = System::secret_password_lookup_sync(
            &schema, nullptr, &error, "name", name.toUtf8().constData(), noMore
        );
        Forget(error);
        const QByteArray secret = QByteArray::fromBase64(found);
        if (found)
            System::secret_password_free(found);
        return secret;
    } catch (const NoKeyring&) {
        return {};
    }
}

bool KeepInKeyring(const QString& name, const QByteArray& secret) {
    try {
        GError* error = nullptr;
        const bool kept = System::secret_password_store_sync(
            &schema,
            SECRET_COLLECTION_DEFAULT,
            "QuillonPlus",
            secret.toBase64().constData(),
            nullptr,
            &error,
            "name",
            name.toUtf8().constData(),
            noMore
        );
        Forget(error);
        return kept;
    } catch (const NoKeyring&) {
        return false;
    }
}

} // namespace System
