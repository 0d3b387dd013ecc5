#include "Module.h"

#include "DebugPage.h"
#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Experiments/PlenarService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Logic/Strings/CustomStringService.h"
#include "TestHarnessPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddDeveloper(Registry& app) {
    // Not shared: it measures every second for as long as it lives.
    app.Make<Core::UsageReports>([machine = app.Machine](auto&) { return New<Core::UsageReports>(machine); });
    app.Modal<DebugPage>(ModalView::DebugPage);
    app.Modal<TestHarnessPage>(ModalView::TestHarnessPage);
}

} // namespace Pryx
