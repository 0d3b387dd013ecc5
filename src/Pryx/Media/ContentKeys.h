#pragma once
// ContentKeys: finds the keys that a rotating stream announces in its playlists, and asks for each in time:
// at once when it is in use, at a random moment when it is only announced, so that not all viewers of a live
// stream ask in the same second.

#include "Hls/HlsPlaylist.h"

namespace Pryx::Media {

class ContentKeys : public Object {
public:
    using Request = std::function<void(const Ref<Hls::IKey>& key)>; // from the event loop, once for each key
    using ProgramDateTime = std::function<std::optional<DateTime>()>;

    ContentKeys(Request request, ProgramDateTime now) : request_(std::move(request)), now_(std::move(now)) {}

    void ProcessKeys(const QString& playlist); // throws what HlsParser throws

private:
    struct Pending {
        bool IsAnnounced; // and not yet in use
        Timer Due;
    };

    std::optional<TimeSpan> DelayOf(const Ref<Hls::IKey>& key) const; // none outside the key's time
    void Ask(const QString& uri, const Ref<Hls::IKey>& key);

    Request request_;
    ProgramDateTime now_;
    std::map<QString, Pending> pending_; // by address, in small letters
    QSet<QString> processed_;
};

} // namespace Pryx::Media
