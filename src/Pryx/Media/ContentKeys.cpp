/*
 * Each PlayReady key in a playlist gets a timer in pending_, under its address in small letters,
 * until Ask moves that address to processed_ and makes the request. An address found in either
 * place is skipped, so the same playlist can be passed in repeatedly.
 */
#include "ContentKeys.h"

#include "Hls/HlsParser.h"

#include <cmath>
#include <QRandomGenerator>

namespace Pryx::Media {

void ContentKeys::ProcessKeys(const QString& playlist) {
    for (const Ref<Hls::IKey>& key : Hls::HlsParser::ParseKeys(playlist)) {
        if (!key->IsPlayReady())
            continue;
        const QString uri = key->Uri().toLower();
        const bool isAnnounced = bool(key.As<Hls::PrefetchKey>());
        const auto pending = pending_.find(uri);
        // A key that was announced and is now in use gets a new timer without delay, in place of
        // the one that waits.
        const bool isNeededSooner = pending != pending_.end() && pending->second.IsAnnounced && !isAnnounced;
        if (processed_.contains(uri) || (pending != pending_.end() && !isNeededSooner))
            continue;
        if (const auto delay = DelayOf(key))
            pending_[uri] = {isAnnounced, Timer(*delay, Guarded("Unable to ask for a key", [this, uri, key] {
                                 Ask(uri, key);
                             }))};
    }
}

std::optional<TimeSpan> ContentKeys::DelayOf(const Ref<Hls::IKey>& key) const {
    const auto announced = key.As<Hls::PrefetchKey>();
    if (!announced)
        return TimeSpan();
    const auto now = now_();
    const auto start = announced->StartDate();
    const auto end = announced->EndDate();
    if (!now || !start || !end || *now < *start || *now > *end)
        return {};
    constexpr TimeSpan Reserve = 10s; // before the key is needed
    // An end 70 s away leaves 60, so the delay is 0 to 59 whole seconds. With 10 s or less it is
    // zero, as bounded needs a positive limit.
    const auto seconds = qint64(std::nearbyint(ToSeconds(*end - *now - Reserve)));
    return seconds > 0 ? std::chrono::seconds(QRandomGenerator::global()->bounded(seconds)) : TimeSpan();
}

void ContentKeys::Ask(const QString& uri, const Ref<Hls::IKey>& key) {
    const Ref<ContentKeys> self(this);
    processed_.insert(uri);
    pending_.erase(uri);
    request_(key);
}

} // namespace Pryx::Media
