#include "Pryx/Logic/Startup/ErrorService.h"
#include "Pryx/Logic/Strings/StringServices.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Diagnostics/MediaExceptions.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Testing/FakeProfiles.h"
#include "Pryx/Testing/FakeServices.h"

using namespace Pryx;
using namespace Testing;

namespace {
struct FakeMessages : Object, IMessageService, ISentryService {
    explicit FakeMessages(Ref<CallLog> log) : Log(std::move(log)) {}

    Task<MessagePageResult> ShowAsync(MessageType type, QString text, AnyRef, CancellationToken) override {
        Log->Lines += "Say " + NameOf(type) + (text.isEmpty() ? "" : ": " + text);
        co_return Answer;
    }
    Task<> InitializeAsync() override { co_return; }
    Task<> UninitializeAsync() override { co_return; }
    Task<> LogEventAsync(Core::LogEntry) override {
        ++Reports;
        co_return;
    }

    Ref<CallLog> Log;
    MessagePageResult Answer = MessagePageResult::PrimaryButtonClicked;
    int Reports = 0;
};

struct Line : Object, System::IConnectivity {
    System::ConnectionKind Now = System::ConnectionKind::Wired;
    System::ConnectionKind Kind() const override { return Now; }
};

struct Errors : testing::Test {
    AlertLog Alerts;
    FakeServices Services;
    Ref<FakeMessages> Messages = New<FakeMessages>(Services.Log);
    Ref<Line> Network = New<Line>();
    Ref<ErrorService> Service = New<ErrorService>(ErrorService::Needs{
        .Navigation = Services.Navigation,
        .Strings = StringServices::Current().App,
        .SdkErrors = StringServices::Current().SdkErrors,
        .PconStrings = StringServices::Current().Pcon,
        .Messages = Messages,
        .Startup = Services.Application,
        .Connectivity = Network,
        .Sentry = Messages,
        .Exit = Services.Application,
    });

    QString After(const Caught& failure) {
        RunToEnd(Service->HandleExceptionAsync(failure, {}));
        return Services.Calls();
    }
};

struct NewKindOfFailure : Kest::Sdk::NetworkConnectionException {
    using NetworkConnectionException::NetworkConnectionException;
};

template <class F>
Caught Make(const F& failure) {
    return Caught(std::make_exception_ptr(failure));
}
} // namespace

TEST_F(Errors, LeadTheUserOn) {
    using namespace Kest::Sdk;
    const struct {
        Caught Failure;
        QString Calls;
    } cases[] = {
        {Make(NetworkConnectionException()), "Say NetworkError"},
        {Make(ExpiredAuthenticationException()), "Log out and begin anew"},
        {Make(Logic::Media::NotEntitledException(Caught())),
         "Say NotEntitledError, Replace by NotEntitledPage, Clear history"},
        {Make(ContentNotFoundException()), "Replace by HomePage, Clear history, Say ContentNotFoundError"},
        {Make(ActiveProfileNotFoundException()),
         "Say ProfileNotFoundError, Navigate ProfileSelectionPage, Clear history"},
        {Make(Kest::Sdk::Account::AccountBlockedException()), "Say AccountBlocked, Log out and begin anew"},
        {Make(ClientUpgradeRequiredException()), "Say ClientUpgradeRequiredError, Store, Exit"},
        // Exactly the classes of the table: others are unexpected.
        {Make(NewKindOfFailure()), "Say UnexpectedError: " + StringServices::Current().SdkErrors->generic()},
    };
    for (const auto& each : cases)
        EXPECT_EQ(After(each.Failure), each.Calls);
    EXPECT_EQ(Messages->Reports, int(std::size(cases))) << "each is reported once";

    Network->Now = System::ConnectionKind::None;
    EXPECT_EQ(After(Make(NetworkConnectionException())), "Say NoInternetConnectionError");
    Messages->Answer = MessagePageResult::NoButtonClicked;
    EXPECT_EQ(After(Make(ClientUpgradeRequiredException())), "Say ClientUpgradeRequiredError");
}

// The log-out may fail for the same reason, again and again.
TEST_F(Errors, OfALogOutEndAfterOneMoreTry) {
    const auto expired = std::make_exception_ptr(Kest::Sdk::ExpiredAuthenticationException());
    Services.Application->Failure = expired;
    EXPECT_EQ(After(Caught(expired)), "Log out and begin anew, Log out and begin anew");
}

TEST_F(Errors, ReplaceAPageThatCannotBeShown) {
    const auto thrown = [&](const Caught& failure, bool isMedia = false) {
        try {
            Service->ThrowActivationException(failure, isMedia);
        } catch (const Failure& activation) {
            return activation.Name() + (activation.Message.isEmpty() ? " without a text" : "");
        }
    };
    using namespace Kest::Sdk;
    EXPECT_EQ(thrown(Make(NetworkConnectionException())), "ActivationException");
    EXPECT_EQ(thrown(Make(NetworkConnectionException()), true), "MediaActivationException");
    EXPECT_EQ(thrown(Make(ContentUnavailableException())), "ContentNotFoundActivationException");
    EXPECT_EQ(thrown(Make(Failure("Odd"))), "ActivationException");
    EXPECT_EQ(thrown(Make(Account::InvalidTokenException())), "AccountGrantInvalidActivationException");
    EXPECT_EQ(thrown(Make(Account::AccountBlockedException())), "AccountGrantInvalidActivationException");
    Network->Now = System::ConnectionKind::None;
    EXPECT_EQ(thrown(Make(NetworkConnectionException())), "NoInternetConnectionActivationException");
}
