#pragma once
// Pages: the editorial side of the catalogue, from data/pages.json. A page is a collection of rows, a row
// shows a set.

#include "Assets.h"

namespace LocalService {

// Whose answers these are: what the profile has saved, seen and may watch.
struct Viewer {
    const Server& Server;
    Ref<Account> Account;
    Ref<Profile> Profile; // absent while none is chosen
    bool IsChild = false;

    bool MayWatch(const Title& title) const;

    // In the title's own time: the film that stands behind it is much shorter. Absent when it was never
    // begun.
    Ref<Bookmark> BookmarkOf(const QString& contentId) const;
    // Of a title or of all, but not of extras. Absent when none was begun.
    Ref<Bookmark> LatestOf(const QString& titleId = {}) const;
};

Viewer ViewerOf(const Server& server, const Claims& caller);

Json CollectionOf(const Viewer& viewer, const QString& slug); // refused when there is no such page
Json SetOf(const Viewer& viewer, const QString& id, int page, int pageSize);
Json CollectionTile(const Server& server, const Json& page); // as an item of a row
Json WithBookmark(const Viewer& viewer, const Json& asset, const QString& id);
QString TypeOfSet(const QString& id);

} // namespace LocalService
