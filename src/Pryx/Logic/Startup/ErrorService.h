#pragma once
// ErrorService: what a failure means for the user. One table gives each class of failure its kind of message
// and its text; what follows from each kind stands in HandleExceptionAsync and ThrowActivationException.

#include "Platform/System/Connectivity.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/ApplicationServices.h"
#include "Pryx/Logic/Shell/MessageService.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

class ErrorService : public Object, public IErrorService {
public:
    ErrorService(
        Ref<INavigationService> navigationService,
        Ref<IAppStringService> stringService,
        Ref<ISdkErrorsStringService> sdkErrorsStringService,
        Ref<IPconStringService> pconStringService,
        Ref<IMessageService> messageService,
        Ref<IStartupService> startupService,
        Ref<System::IConnectivity> connectivity,
        Ref<ISentryService> sentryService,
        Ref<IAppExitService> appExitService
    );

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

    Ref<INavigationService> navigation_;
    Ref<IAppStringService> strings_;
    Ref<ISdkErrorsStringService> sdkErrors_;
    Ref<IPconStringService> pconStrings_;
    Ref<IMessageService> messages_;
    Ref<IStartupService> startup_;
    Ref<System::IConnectivity> connectivity_;
    Ref<ISentryService> sentry_;
    Ref<IAppExitService> exit_;
    bool isLoggingOut_ = false;
};

} // namespace Pryx::Logic
