#include "BusObject.h"
#include "Desktop.h"

#include <cmath>
#include <QDBusObjectPath>
#include <QScopeGuard>

namespace System {

namespace {
const QString geoClue = QStringLiteral("org.freedesktop.GeoClue2");

// Asks GeoClue, which asks the user where the desktop wants it, and stays silent where no agent of the
// desktop runs.
class Locator final : public Object, public ILocator {
public:
    Task<std::optional<Location>> LocateAsync(CancellationToken cancellation) override {
        if (known_ && Clock::IsWithin(10min, known_->second))
            co_return known_->first;
        if (!run_.IsRunning())
            asked_ = Clock::Now();
        const auto answer = run_.Join({}, [this](CancellationToken) { return AskAsync(); });
        // Each new token waits for the place. After one has waited in vain, the next ones look only whether
        // the user has answered by now.
        const TimeSpan rest = isSilent_ ? 1s : std::max<TimeSpan>(asked_ + 10s - Clock::Now(), 1s);
        const auto found = co_await Settle(Wait(answer, cancellation, rest));
        ThrowIfCancelled(cancellation);
        if (found.Failure) {
            isSilent_ = true;
            co_return std::nullopt;
        }
        co_return co_await found.Work;
    }

private:
    Task<std::optional<Location>> AskAsync() {
        constexpr TimeSpan ToAnswer = 2min;
        const CancellationSource limit;
        limit.CancelAfter(ToAnswer);
        const auto found = co_await Settle(AskGeoClue(limit.Token()));
        if (found.Failure) // refused, silent or not there
            co_return std::nullopt;
        const Location location = co_await found.Work;
        if (!(std::abs(location.Latitude) <= 90 && std::abs(location.Longitude) <= 180)) // nor is NaN a place
            co_return std::nullopt;
        isSilent_ = false;
        known_ = {location, Clock::Now()};
        co_return location;
    }

    static Task<Location> AskGeoClue(CancellationToken cancellation) {
        constexpr uint City = 4;
        const auto manager =
            New<BusObject>(geoClue, "/org/freedesktop/GeoClue2/Manager", geoClue + ".Manager");
        const QVariantList made = co_await Wait(manager->Call("GetClient"), cancellation);
        const QVariant place = made.value(0);
        const QScopeGuard end([&] { (void)Settle(manager->Call("DeleteClient", {place})); });
        const auto client =
            New<BusObject>(geoClue, place.value<QDBusObjectPath>().path(), geoClue + ".Client");
        co_await Wait(client->Set("DesktopId", "quillonplus"), cancellation);
        co_await Wait(client->Set("RequestedAccuracyLevel", City), cancellation);
        const auto updated = client->Signalled.Next(cancellation); // LocationUpdated, its only signal
        co_await Wait(client->Call("Start"), cancellation);
        const QVariantList oldAndNew = (co_await updated).arguments();
        const auto location = New<BusObject>(
            geoClue, oldAndNew.value(1).value<QDBusObjectPath>().path(), geoClue + ".Location"
        );
        const QVariant latitude = co_await Wait(location->Get("Latitude"), cancellation);
        const QVariant longitude = co_await Wait(location->Get("Longitude"), cancellation);
        co_return Location{latitude.toDouble(), longitude.toDouble()};
    }

    SharedRun<std::optional<Location>> run_;
    DateTime asked_;
    bool isSilent_ = false; // a token has waited in vain, and there has been no place since
    std::optional<std::pair<Location, DateTime>> known_; // since then
};
} // namespace

Ref<ILocator> MakeLocator() {
    return New<Locator>();
}

} // namespace System
