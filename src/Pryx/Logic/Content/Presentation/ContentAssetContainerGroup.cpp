#include "ContentAssetContainerGroup.h"

namespace Pryx::Logic {

List<Ref<ContentAssetContainerGroup>> ContentAssetContainerGroup::ByTitle(
    const List<Ref<ContentAssetContainer>>& rows
) {
    auto groups = List<Ref<ContentAssetContainerGroup>>::Empty();
    for (const auto& row : rows) {
        const auto known = std::ranges::find_if(groups, [&](const auto& group) {
            return !IsBlank(row->Title()) && group->Key() == row->Title();
        });
        const auto group = known != groups.end() ? *known : groups.Add(New<ContentAssetContainerGroup>());
        group->SetKey(row->Title());
        group->Items()->Append({row});
    }
    return groups;
}

} // namespace Pryx::Logic

#include "moc_ContentAssetContainerGroup.cpp"
