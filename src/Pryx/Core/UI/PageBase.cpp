#include "PageBase.h"

#include "PageAccessible.h"
#include "Platform/Ui/Announcer.h"
#include "SuspensionManager.h"

namespace Pryx::Core::UI {

PageBase::PageBase(QQuickItem* parent) : Page(parent) {
    connect(this, &Page::ready, this, &PageBase::Narrate);
}

void PageBase::componentComplete() {
    Page::componentComplete();
    PageAccessible::Use(*this);
}

void PageBase::RegisterFrame(Ui::Frame* frame) {
    ApplicationService::Current()->Resolve<SuspensionManager>()->RegisterFrame(frame);
}

// In one piece: a screen reader may say before each announcement that it is one.
void PageBase::Narrate() {
    QStringList names;
    for (const QVariant& item : Narrated())
        names += item.typeId() == QMetaType::QString ? item.toString()
                                                     : Ui::Announcer::NameOf(item.value<QQuickItem*>());
    names.removeIf(IsBlank);
    Ui::Announcer::Instance().Say(names.join(", "));
}

} // namespace Pryx::Core::UI

#include "moc_PageBase.cpp"
