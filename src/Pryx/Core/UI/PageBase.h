#pragma once
// PageBase: what all pages of the application derive from, in frames and as modals. Its view model comes with
// its services from the application service; a test registers what it needs.
//     class HomePage : public Pryx::Core::UI::PageBase {
//         Q_OBJECT
//         PAGE(Pryx.UI.Home, HomePage)
//         VIEW_MODEL(Pryx::Logic::HomePageViewModel)
//     };

#include "ApplicationService.h"
#include "Platform/Ui/Frame.h"

#include <QColor>

namespace Pryx::Core::UI {

class PageBase : public Ui::Page {
    Q_OBJECT
    QML_ANONYMOUS
    // What a screen reader reads when the page is there: `narrated: [title, subtitle]`.
    PROPERTY(QVariantList, Narrated, narrated)
    // Off while a modal covers the page: screen readers then find nothing in it.
    PROPERTY(bool, IsNarrationEnabled, isNarrationEnabled, true)
    // Of a modal in a series: it stays between one and the next, see IModalService.
    PROPERTY(QColor, ModalBackground, modalBackground, Qt::transparent)

public:
    explicit PageBase(QQuickItem* parent = nullptr);

protected:
    template <class T>
    static Ref<T> MakeViewModel() {
        return ApplicationService::Current()->Resolve<T>();
    }

    // A frame inside the page takes part in suspension and goes on where it was: call it in OnApplyTemplate.
    static void RegisterFrame(Ui::Frame* frame);

    void componentComplete() override;

private:
    void Narrate();
};

} // namespace Pryx::Core::UI
