#include "ScriptedPage.h"

namespace Testing {

Task<> ShelvesViewModel::OnActivateAsync(CancellationToken cancellation) {
    if (script_->Load)
        co_await script_->Load(cancellation);
    for (const QString& name : script_->Shelves) {
        const auto shelf = New<Shelf>();
        shelf->SetId(name);
        for (int i = 0; i < 30; ++i)
            shelf->Things()->Append({New<Thing>(name + QString::number(i))});
        Shelves()->Append({shelf});
    }
}

} // namespace Testing

#include "moc_ScriptedPage.cpp"
