#pragma once
// ErrorService: what a failure means for the user. One table gives each class of failure its kind of message
// and its text; what follows from each kind stands in HandleExceptionAsync and ThrowActivationException.

#include "Platform/System/Connectivity.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/IAppExitService.h"
#include "Pryx/Logic/Shell/IErrorService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/IStartupService.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

class ErrorService : public Object, public IErrorService {
public:
    struct Needs {
        Ref<INavigationService> Navigation;
        Ref<IAppStringService> Strings;
        Ref<ISdkErrorsStringService> SdkErrors;
        Ref<IPconStringService> PconStrings;
        Ref<IMessageService> Messages;
        Ref<IStartupService> Startup;
        Ref<System::IConnectivity> Connectivity;
        Ref<ISentryService> Sentry;
        Ref<IAppExitService> Exit;
    };

    explicit ErrorService(Needs needs);

    QString GetExceptionMessage(const Caught& failure) const override;
    Task<> HandleExceptionAsync(Caught failure, CancellationToken cancellation) override;
    [[noreturn]] void ThrowActivationException(const Caught& failure, bool isMediaException) override;

private:
    friend struct FailureTable;
    struct Mapping {
        MessageType Type;
        QString Text;
    };

    std::optional<Mapping> Find(const Caught& failure) const;
    void Report(const std::optional<Mapping>& mapping, const Caught& failure) const;
    Task<> ActOnAsync(Mapping mapping, Caught failure, CancellationToken cancellation);
    Task<> ShowAsync(MessageType type, CancellationToken cancellation);
    void GoTo(NavigationPage page, bool removeFromBackStack = true);
    Task<> LogOutAsync();

    const Needs needs_;
    bool isLoggingOut_ = false;
};

} // namespace Pryx::Logic
