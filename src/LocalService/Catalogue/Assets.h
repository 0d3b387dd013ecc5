#pragma once
// Assets: items of the catalogue as the content service writes them.

#include "Catalogue.h"
#include "LocalService/Server/Server.h"

namespace LocalService {

Json AssetOf(const Server& server, const Item& item);
Json VideoArtOf(const Server& server, const Title& title);
Json AiringOf(const Server& server, const Item& item);      // the event on the channel that never ends
Json ListedAssetOf(const Server& server, const Item& item); // an event that is broadcast as its airing
Json SeasonOf(const Ref<Title>& series, int season);
Json AvatarAsset(const Server& server, const QString& id);

// Texts and pictures are found by kind, by form and by the entity that they belong to.
Json TextsOf(const char* entity, const QString& title, const QString& brief = {}, const QString& full = {});
Json PicturesOf(const Server& server, const QString& id, const std::vector<const char*>& entities);

Json PageOf(int hits, int page, int pageSize); // paging data of a list

} // namespace LocalService
