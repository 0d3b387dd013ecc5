#pragma once
// NotificationLayer: where notes appear. Over everything else, and never in the way of focus.

#include "NotificationService.h"
#include "Platform/Ui/Control.h"

namespace Pryx::UI {

class NotificationLayer : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(NotificationLayerCode)
    Q_PROPERTY(Ui::ItemsSource* main READ Main CONSTANT FINAL)
    Q_PROPERTY(Ui::ItemsSource* bottomCenter READ BottomCenter CONSTANT FINAL)

public:
    using Control::Control;

private:
    const Ref<NotificationService>& Service() const;
    Ui::ItemsSource* Main() const { return Service()->Main.Get(); }
    Ui::ItemsSource* BottomCenter() const { return Service()->BottomCenter.Get(); }

    mutable Ref<NotificationService> service_;
};

} // namespace Pryx::UI
