#pragma once
// TandroProfilesControl: the members of a group, around the user. A screen reader hears them as one sentence,
// and is told who comes and goes.
//     TandroProfilesControl { currentProfile: vm.currentProfile; profile1: vm.profile1; … }

#include "Platform/Ui/Control.h"
#include "Pryx/Logic/CoViewing/TandroProfileItemViewModel.h"

namespace Pryx::UI {

class TandroProfilesControl : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(TandroProfilesControlCode)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, CurrentProfile, currentProfile, nullptr)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, Profile1, profile1, nullptr)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, Profile2, profile2, nullptr)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, Profile3, profile3, nullptr)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, Profile4, profile4, nullptr)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, Profile5, profile5, nullptr)
    PROPERTY(Pryx::Logic::TandroProfileItemViewModel*, Profile6, profile6, nullptr)
    PROPERTY(QString, AutomationName, automationName)

public:
    using Control::Control;

protected:
    void OnApplyTemplate() override { UpdateAutomationName(); }
    void OnPropertyChanged(const QString& name) override;

private:
    void Seat(std::size_t place, const Ref<Logic::TandroProfileItemViewModel>& member);
    void UpdateAutomationName();

    std::array<Ref<Logic::TandroProfileItemViewModel>, 7> members_; // the user, then the six places
    std::array<Connection, 7> renamings_;
};

} // namespace Pryx::UI
