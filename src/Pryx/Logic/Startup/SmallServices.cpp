#include "SmallServices.h"

#include <QCoreApplication>
#include <QProcess>
#include <span>

namespace Pryx::Logic {

Task<> AppExitService::ExitAppAsync() {
    lifeCycle_->Exit();
    co_return;
}

// The new process waits for the end of this one. The link that this one was opened with has been followed.
Task<> AppExitService::RestartAppAsync(QString launchArguments) {
    lifeCycle_->Exit();
    QStringList arguments = QCoreApplication::arguments().mid(1);
    arguments.removeIf([](const QString& argument) { return argument.contains("://"); });
    arguments += QProcess::splitCommand(launchArguments);
    QProcess::startDetached(QCoreApplication::applicationFilePath(), arguments);
    co_return;
}

// A path of dots would lead to another document, and any that exists would do.
QUrl DebugModeService::GetDebugVerificationUrl(const QString& debugKey) const {
    if (debugKey.isEmpty() || debugKey.count(u'.') == debugKey.size())
        throw ArgumentFailure("key", "This is no debug key.");
    return QUrl(QStringLiteral("%1://%2/static/uwp/v0.1/debug/%3.json")
                    .arg(settings_->ConfigScheme, settings_->ConfigDomain, debugKey));
}

// ---- Links

Task<DeepLinkProfile> DeepLinkHost::GetActiveProfileAsync(CancellationToken cancellation) {
    const auto profile = co_await profiles_->GetActiveProfileAsync(cancellation);
    if (!profile)
        co_return DeepLinkProfile();
    co_return DeepLinkProfile{
        .IsKidsModeEnabled = profile->IsKidsModeEnabled,
        .IsEligibleForLumra = profile->IsEligibleForLumraOnboarding,
        .PrefersImaxVersion = profile->PreferImaxEnhancedVersion
    };
}

Task<> DeepLinkHost::PreferImaxVersionAsync(CancellationToken cancellation) {
    return profiles_->UpdateImaxPreferenceAsync(true, std::move(cancellation));
}

void DeepLinkHost::Show(const std::vector<DeepLinkStop>& pages) {
    const auto target = contentNavigation_->GetDetail(pages.back());
    navigation_->NavigateToPage(target->Page, target->Parameter);
    navigation_->ClearNavigationHistory();
    for (const DeepLinkStop& stop : std::span(pages).first(pages.size() - 1)) {
        const auto behind = contentNavigation_->GetDetail(stop);
        navigation_->AddEntryToBackStack(NavigationFrame::MainFrame, behind->Page, behind->Parameter);
    }
}

} // namespace Pryx::Logic
