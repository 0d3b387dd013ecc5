/*
 * Keeps named secrets through libsecret, whose functions are found when first called. A secret is
 * stored as Base64 text under one attribute, its name, and looked up by the same attribute. The
 * look-up keeps two cases apart, nothing stored and no way to tell; a missing library counts as
 * the second.
 */
#include "Keyring.h"

#include "LateFunction.h"

#include <libsecret/secret.h>
#include <QLibrary>

namespace System {

FAILURE(NoKeyring, Failure, "The library of the secret service is missing.")

static void* FindInLibrary(const char* name) {
    // Static, so that the library is loaded once. Its handle also finds the GLib functions, as
    // libsecret depends on them.
    static QLibrary library("secret-1", 0);
    QFunctionPointer function = library.resolve(name);
    if (!function)
        throw NoKeyring(library.errorString());
    return reinterpret_cast<void*>(function);
}

#define LATE_FUNCTION(Name_) static const LateFunction<FindInLibrary, decltype(::Name_)> Name_{#Name_};

LATE_FUNCTION(g_error_free)
LATE_FUNCTION(g_list_free_full)
LATE_FUNCTION(secret_password_free)
LATE_FUNCTION(secret_password_lookup_sync)
LATE_FUNCTION(secret_password_search_sync)
LATE_FUNCTION(secret_password_store_sync)

static const SecretSchema schema{
    .name = "QuillonPlus.Key",
    .flags = SECRET_SCHEMA_NONE,
    .attributes = {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}},
};
// Ends the list of attribute names and values. It has a pointer's type because the list is
// variadic, where a plain 0 would pass as an int.
static const gchar* const noMore = nullptr;

static bool HasFailed(GError* error) {
    if (error)
        System::g_error_free(error);
    return error;
}

// A look-up finds nothing also when the user has declined to unlock the keyring. A search sees locked items.
static bool IsSurelyAbsent(const QByteArray& name) {
    GError* error = nullptr;
    GList* items = System::secret_password_search_sync(
        &schema, SECRET_SEARCH_NONE, nullptr, &error, "name", name.constData(), noMore
    );
    const bool isAbsent = !items;
    System::g_list_free_full(items, reinterpret_cast<GDestroyNotify>(FindInLibrary("g_object_unref")));
    // A search that failed has no items either, and must not pass for absence.
    return !HasFailed(error) && isAbsent;
}

std::optional<QByteArray> FindInKeyring(const QString& name) {
    try {
        GError* error = nullptr;
        gchar* found = System::secret_password_lookup_sync(
            &schema, nullptr, &error, "name", name.toUtf8().constData(), noMore
        );
        if (HasFailed(error) || (!found && !IsSurelyAbsent(name.toUtf8())))
            return std::nullopt;
        // With nothing found this gives an empty array, which is an answer, unlike std::nullopt.
        QByteArray secret = QByteArray::fromBase64(found);
        System::secret_password_free(found);
        return secret;
    } catch (const NoKeyring&) {
        return std::nullopt;
    }
}

Event<>& KeyringUnlockedLate() {
    static Event<> unlocked;
    return unlocked;
}

bool KeepInKeyring(const QString& name, const QByteArray& secret) {
    try {
        GError* error = nullptr;
        // libsecret takes text that ends at its first zero byte, and Base64 has none: the bytes 00
        // 01 02 become AAEC.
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
        return !HasFailed(error) && kept;
    } catch (const NoKeyring&) {
        return false;
    }
}

} // namespace System
