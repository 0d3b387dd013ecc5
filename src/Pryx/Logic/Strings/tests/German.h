#pragma once
// German: the texts that show what a layout bears. They are among the longest of all languages.

#include "Platform/System/Machine.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Strings/ResourceService.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Testing {

inline Pryx::Logic::StringServices German() {
    using namespace Pryx;
    struct UsualTexts : Object, Logic::IStringDisplayStorageService {
        int StringDisplay() const override { return int(Logic::StringDisplayOption::Normal); }
        void SetStringDisplay(int) override {}
    };
    const auto languages =
        New<Config::ApplicationLanguages>(System::MakeMachine().Settings, QStringList("de"));
    return {
        Logic::ResourceServices(languages, New<UsualTexts>()),
        New<Config::PconConfiguration>(),
        New<Config::CrantleConfiguration>()
    };
}

} // namespace Testing
