/*
 * Finds the generation of the mobile network from the access bits of the first connected modem
 * that ModemManager lists. KnownMobileGeneration never waits: it returns the last result and
 * starts a new question in the background, so a change is usually seen only by a later call.
 */
#include "MobileNetwork.h"

#include "BusObject.h"

#include <QDBusArgument>
#include <QDBusObjectPath>

namespace System {

// In the words of ModemManager, a bit for each kind of access.
static MobileGeneration GenerationOf(uint kinds) {
    constexpr uint Third = 0b0011'1111'1110'0000; // from UMTS to HSPA+, and those of CDMA
    constexpr uint Fourth = 1 << 14;
    // Bit 14 alone is Fourth and bit 5 alone is Third, but both together, or no bit at all, give
    // Unknown.
    return kinds == Fourth                ? MobileGeneration::Fourth
        : kinds != 0 && !(kinds & ~Third) ? MobileGeneration::Third
                                          : MobileGeneration::Unknown;
}

Task<MobileGeneration> FindMobileGenerationAsync() {
    const QString service = QStringLiteral("org.freedesktop.ModemManager1");
    const auto manager =
        New<BusObject>(service, "/org/freedesktop/ModemManager1", "org.freedesktop.DBus.ObjectManager");
    const auto asked = co_await Settle(manager->Call("GetManagedObjects"));
    if (asked.Failure)
        co_return MobileGeneration::Unknown;
    using Interfaces = QMap<QString, QVariantMap>;
    const QVariantList answer = co_await asked.Work;
    for (const auto& interfaces : qdbus_cast<QMap<QDBusObjectPath, Interfaces>>(answer.value(0))) {
        constexpr int Connected = 11;
        // An object without the modem interface gives an empty map, whose state reads as 0, and is
        // passed over.
        const QVariantMap modem = interfaces.value(service + ".Modem");
        if (modem.value("State").toInt() == Connected)
            co_return GenerationOf(modem.value("AccessTechnologies").toUInt());
    }
    co_return MobileGeneration::Unknown;
}

MobileGeneration KnownMobileGeneration() {
    static MobileGeneration known = MobileGeneration::Unknown;
    static DateTime asked;
    if (!Clock::IsWithin(1min, asked)) {
        // Set before the answer is there, so calls in the meantime start no second question, and a
        // failed one is not repeated within the minute.
        asked = Clock::Now();
        const auto ask = []() -> Task<> { known = co_await FindMobileGenerationAsync(); };
        Detach(Async(ask), "Unable to ask the modem");
    }
    return known;
}

} // namespace System
