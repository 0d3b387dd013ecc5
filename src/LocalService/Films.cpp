#include "Films.h"

#include "Catalogue.h"

namespace LocalService {

static constexpr Film films[] = {
    {"harbour", 96s, 8s, 20s, 84s},
    {"orbit", 96s, 8s, 20s, 84s},
    {"winter", 96s, 8s, 20s, 84s},
};

const Film& FilmFor(const QString& itemId) {
    const Ref<Title> title = Catalogue::Get().FindTitle(itemId.section('.', 0, 0));
    return films[title ? title->Number % int(std::size(films)) : 0];
}

QString LoopFor(const Server&, const QString&) {
    return {};
}

} // namespace LocalService
