#include "ErrorService.h"

#include "Kest/Sdk/Commerce/CommerceExceptions.h"
#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Logic/Account/CorventExtensions.h"
#include "Pryx/Logic/Content/Api/WatchlistService.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Diagnostics/MediaExceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Media/Tandro/TandroExceptions.h"

#include <typeindex>

namespace Pryx::Logic {

// Each row is for exactly its class: a derived class has a row of its own, or none.
struct FailureTable {
    struct Row {
        using Sdk = ISdkErrorsStringService;
        using App = IAppStringService;

        Row(const std::type_info& failure, MessageType type, QString (SdkErrorsKeys::*text)() const)
            : Failure(failure),
              Type(type),
              SdkText(text) {}
        Row(const std::type_info& failure, MessageType type, QString (AppKeys::*text)() const)
            : Failure(failure),
              Type(type),
              AppText(text) {}

        std::type_index Failure;
        MessageType Type;
        QString (SdkErrorsKeys::*SdkText)() const = nullptr;
        QString (AppKeys::*AppText)() const = nullptr;
    };

    static const std::vector<Row>& Rows() {
        using namespace Kest::Sdk;
        using Sdk = SdkErrorsKeys;
        using enum MessageType;
        namespace Identity = Kest::Sdk::Identity::Kest;
        // clang-format off
        static const std::vector<Row> rows{
            {typeid(Core::NetworkFailedException), NetworkError, &Sdk::networkconnectionexception},
            {typeid(Core::NetworkTimeoutException), NetworkError, &Sdk::networkconnectionexception},
            {typeid(Pryx::Media::Tandro::RequestTimedOutException), NetworkError, &Sdk::networkconnectionexception},
            {typeid(NetworkConnectionException), NetworkError, &Sdk::networkconnectionexception},
            {typeid(LocationAcquisitionException), LocationAcquisitionError, &Sdk::locationacquisitionexception},
            {typeid(LocationNotAllowedException), MessageType::LocationNotAllowedError, &Sdk::locationnotallowedexception},
            {typeid(Account::InvalidTokenException), UnexpectedError, &Sdk::invalidtokenexception},
            {typeid(ExpiredAuthenticationException), ExpiredAuthenticationError, &Sdk::expiredauthenticationexception},
            {typeid(Identity::InvalidCredentialsException), UnexpectedError, &Sdk::invalidcredentialsexception},
            {typeid(Identity::PasswordRequiredException), UnexpectedError, &Sdk::generic},
            {typeid(Account::AccountNotFoundException), UnexpectedError, &Sdk::accountnotfoundexception},
            {typeid(Account::AttributeValidationException), UnexpectedError, &Sdk::attributevalidationexception},
            {typeid(Account::LinkSubscriptionPartialException), UnexpectedError, &Sdk::linksubscriptionpartialexception},
            {typeid(UserProfile::UpdateUserProfileException), UnexpectedError, &Sdk::updateuserprofileexception},
            {typeid(UserProfile::MaximumProfilesReachedException), UnexpectedError, &Sdk::maximumprofilesreachedexception},
            {typeid(UserProfile::UserProfileNotFoundException), ProfileNotFoundError, &Sdk::userprofilenotfoundexception},
            {typeid(UserProfile::UserProfileDeleteFailedException), UnexpectedError, &Sdk::userprofiledeletefailedexception},
            {typeid(UserProfile::ProfileRetrievalErrorException), UnexpectedError, &Sdk::profileretrievalexception},
            {typeid(Identity::InvalidEmailSyntaxException), UnexpectedError, &Sdk::invalidemailsyntax},
            {typeid(Identity::ResetTokenAlreadyUsedException), UnexpectedError, &Sdk::resettokenalreadyusedexception},
            {typeid(Identity::AuthenticationRequiredException), UnexpectedError, &Sdk::authenticationrequiredexception},
            {typeid(Identity::InvalidEmailException), UnexpectedError, &Sdk::invalidemailexception},
            {typeid(Identity::UpdateIdentityConflictException), UnexpectedError, &Sdk::updateidentityconflictexception},
            {typeid(Identity::RateLimitedException), UnexpectedError, &Sdk::ratelimitedexception},
            {typeid(Identity::InvalidPasscodeException), UnexpectedError, &Sdk::invalidpasscode},
            {typeid(Identity::InvalidPasswordException), UnexpectedError, &Sdk::invalidpasswordexception},
            {typeid(Identity::AuthenticationBlockedException), UnexpectedError, &Sdk::authenticationBlocked},
            {typeid(Identity::IdentityNotFoundException), UnexpectedError, &Sdk::identityNotFound},
            {typeid(Kest::Sdk::Media::ExpiredAuthorizationException), UnexpectedError, &Sdk::expiredauthorizationexception},
            {typeid(Logic::Media::NotEntitledException), NotEntitledError, &Sdk::notentitledexception},
            {typeid(Logic::Media::BlackoutException), BlackoutError, &Sdk::blackoutexception},
            {typeid(Logic::Media::KidsModeEnabledException), ParentalControlError, &Sdk::parentalcontrolsexception},
            {typeid(Logic::Media::StreamConcurrencyViolationException), StreamConcurrencyError, &Sdk::streamconcurrencyexception},
            {typeid(Kest::Sdk::Media::ThumbnailsNotAvailableException), UnexpectedError, &Sdk::thumbnailsnotavailableexception},
            {typeid(QuendaMediaUnavailableException), MediaUnavailableError, &Sdk::mediaunavailableexception},
            {typeid(Kest::Sdk::Media::MediaUnavailableException), MediaUnavailableError, &Sdk::mediaunavailableexception},
            {typeid(Core::ContentException), UnexpectedError, &Sdk::generic},
            {typeid(Corvent::VannicException), CorventError, &Sdk::generic},
            {typeid(WatchlistRemoveOperationFailedException), WatchlistRemoveError, &AppKeys::error_removefromwatchlist_title},
            {typeid(WatchlistAddOperationFailedException), WatchlistAddError, &AppKeys::error_addtowatchlist_title},
            {typeid(Core::UnexpectedServiceException), UnexpectedError, &Sdk::unexpectederrorexception},
            {typeid(UnexpectedErrorException), UnexpectedError, &Sdk::unexpectederrorexception},
            {typeid(ContentNotFoundException), ContentNotFoundError, &AppKeys::error_collection_unavailable},
            {typeid(ContentUnavailableException), ContentUnavailableError, &AppKeys::error_content_unavailable_blackout},
            {typeid(Account::AccountBlockedException), AccountBlocked, &AppKeys::contact_csr_title},
            {typeid(ActiveProfileNotFoundException), ProfileNotFoundError, &Sdk::userprofilenotfoundexception},
            {typeid(RequestBlockedException), RequestBlockedError, &Sdk::requestblockedexception},
            {typeid(BrandContentNotFoundException), BrandContentNotFoundError, &AppKeys::error_collection_unavailable},
            {typeid(Pryx::Media::Tandro::GroupStateException), TandroError, &Sdk::generic},
            {typeid(ClientUpgradeRequiredException), ClientUpgradeRequiredError, &Sdk::clientupgraderequiredexception},
            {typeid(UserProfile::ProfilePinInvalidException), UnexpectedError, &Sdk::profilepininvalid},
            {typeid(UserProfile::ProfilePinUpdateFailedException), UnexpectedError, &Sdk::profilepinupdate},
            {typeid(Subscription::SubscriptionNotFoundException), SubscriptionNotFoundError, &Sdk::generic},
            {typeid(UserProfile::ProfilePinRetrievalFailedException), ProfilePinRetrievalFailedError, &Sdk::generic},
            {typeid(UserProfile::DeleteProfilePinFailedException), DeleteProfilePinFailedError, &Sdk::generic},
            {typeid(Logic::Media::ParentalControlsRestrictedException), PconRestrictedError, &Sdk::parentalcontrolsrestrictedexception},
            {typeid(Kest::Sdk::Media::LoginRequiredException), UnexpectedError, &Sdk::loginrequiredexception},
            {typeid(Logic::Media::LoginRequiredException), UnexpectedError, &Sdk::loginrequiredexception},
            {typeid(TemporarilyThrottledException), UnexpectedError, &Sdk::temporarilythrottledexception},
            {typeid(RequestTemporarilyBlockedException), UnexpectedError, &Sdk::requesttemporarilyblockedexception},
        };
        // clang-format on
        return rows;
    }
};

ErrorService::ErrorService(Needs needs) : needs_(std::move(needs)) {}

// ---- Texts

std::optional<ErrorService::Mapping> ErrorService::Find(const Caught& failure) const {
    const Failure* ours = failure.operator->();
    if (!ours)
        return {};
    const auto& rows = FailureTable::Rows();
    const auto row = std::ranges::find(rows, std::type_index(typeid(*ours)), &FailureTable::Row::Failure);
    if (row == rows.end())
        return {};
    const QString text =
        row->SdkText ? (needs_.SdkErrors.Get()->*row->SdkText)() : (needs_.Strings.Get()->*row->AppText)();
    return Mapping{row->Type, text};
}

QString ErrorService::GetExceptionMessage(const Caught& failure) const {
    Require("exception", failure);
    if (const auto mapping = Find(failure))
        return mapping->Text;
    const Failure* ours = failure.operator->();
    const QString text = ours ? needs_.SdkErrors->GetResource(ours->Name().toLower()) : QString();
    if (!text.isEmpty())
        return text;
    Alert("Unable to get SDK error message for type - " + (ours ? ours->FullName() : "a foreign exception"));
    return needs_.SdkErrors->generic();
}

// The identity service words its refusals itself.
static QString PrimaryErrorText(const Caught& failure) {
    return GetErrorMessage(failure.As<Corvent::VannicException>()->GetPrimaryError());
}

// ---- Reports

void ErrorService::Report(const std::optional<Mapping>& mapping, const Caught& failure) const {
    const QString text = mapping ? mapping->Text : needs_.SdkErrors->generic();
    const Failure* ours = failure.operator->();
    const Core::LogEntry entry{
        .Message = "ErrorService: " + text,
        .Level = Core::LogLevel::Error,
        .ExtraData = Values{{ours ? ours->FullName() : "exception", failure.Text()}}
    };
    Detach(needs_.Sentry->LogEventAsync(entry), "Unable to report a failure");
}

// ---- What the user sees and what follows

Task<> ErrorService::HandleExceptionAsync(Caught failure, CancellationToken cancellation) {
    Require("exception", failure);
    const auto mapping = Find(failure);
    Report(mapping, failure);
    if (mapping)
        co_await ActOnAsync(*mapping, failure, cancellation);
    else
        co_await needs_.Messages->ShowAsync(
            MessageType::UnexpectedError, GetExceptionMessage(failure), {}, cancellation
        );
}

Task<> ErrorService::ActOnAsync(Mapping mapping, Caught failure, CancellationToken cancellation) {
    using enum MessageType;
    const MessageType type = mapping.Type;
    switch (type) {
    case UnexpectedError:
        if (!IsAccountGrantInvalid(failure)) {
            co_await needs_.Messages->ShowAsync(type, mapping.Text, {}, cancellation);
            break;
        }
        co_await needs_.Messages->ShowAsync(
            AccountGrantInvalidError, needs_.SdkErrors->invalidtokenexception(), {}, cancellation
        );
        co_await LogOutAsync();
        break;
    case ExpiredAuthenticationError: co_await LogOutAsync(); break;
    case NetworkError:
        co_await ShowAsync(needs_.Connectivity->IsOnline() ? type : NoInternetConnectionError, cancellation);
        break;
    case CorventError:
        co_await needs_.Messages->ShowAsync(type, PrimaryErrorText(failure), {}, cancellation);
        break;
    case NotEntitledError:
        co_await ShowAsync(type, cancellation);
        GoTo(NavigationPage::NotEntitledPage);
        break;
    case ContentNotFoundError:
    case ContentUnavailableError:
    case MediaUnavailableError:
    case BrandContentNotFoundError:
        GoTo(NavigationPage::HomePage);
        co_await ShowAsync(type, cancellation);
        break;
    case AccountBlocked:
        co_await ShowAsync(type, {});
        co_await LogOutAsync();
        break;
    case TandroError: {
        const auto* group = failure.As<Pryx::Media::Tandro::GroupStateException>();
        co_await ShowAsync(group && group->HasGroupEnded() ? TandroHasEnded : type, cancellation);
        break;
    }
    case ClientUpgradeRequiredError:
        if (co_await needs_.Messages->ShowAsync(type, cancellation) ==
            MessagePageResult::PrimaryButtonClicked) {
            co_await needs_.Exit->LaunchStoreAsync();
            co_await needs_.Exit->ExitAppAsync();
        }
        break;
    case PconRestrictedError:
        co_await ShowAsync(type, cancellation);
        GoTo(NavigationPage::HomePage, false);
        break;
    case ProfileNotFoundError:
        co_await ShowAsync(type, {});
        GoTo(NavigationPage::ProfileSelectionPage, false);
        break;
    default: co_await ShowAsync(type, cancellation);
    }
}

Task<> ErrorService::ShowAsync(MessageType type, CancellationToken cancellation) {
    co_await needs_.Messages->ShowAsync(type, std::move(cancellation));
}

void ErrorService::GoTo(NavigationPage page, bool removeFromBackStack) {
    needs_.Navigation->NavigateToPage(page, {}, removeFromBackStack);
    needs_.Navigation->ClearNavigationHistory();
}

// The user is told why the log-out failed. When that failure asks for a log-out, too, the caller gets it.
Task<> ErrorService::LogOutAsync() {
    const bool isNested = std::exchange(isLoggingOut_, true);
    const auto loggedOut = co_await Settle(needs_.Startup->HandleLogoutResetAppAsync());
    const bool isForUser = !isNested && loggedOut.Failure && !loggedOut.Failure.IsFatalOrCanceled();
    const auto told =
        co_await Settle(isForUser ? HandleExceptionAsync(loggedOut.Failure, {}) : loggedOut.Work);
    isLoggingOut_ = isNested;
    if (told.Failure)
        told.Failure.Throw();
}

// ---- In place of a page

void ErrorService::ThrowActivationException(const Caught& failure, bool isMediaException) {
    using enum MessageType;
    Require("exception", failure);
    const auto mapping = Find(failure);
    Report(mapping, failure);
    QString text = mapping ? mapping->Text : GetExceptionMessage(failure);
    switch (mapping ? mapping->Type : UnexpectedError) {
    case CorventError: text = PrimaryErrorText(failure); break;
    case ExpiredAuthenticationError: throw ExpiredAuthenticationActivationException(text, failure);
    case NetworkError:
        if (!needs_.Connectivity->IsOnline())
            throw NoInternetConnectionActivationException(text, isMediaException, failure);
        break;
    case NotEntitledError: throw NotEntitledActivationException(text, failure);
    case StreamConcurrencyError:
        throw StreamConcurrencyActivationException(
            text, needs_.SdkErrors->streamconcurrency_title(), failure
        );
    case ContentNotFoundError:
    case ContentUnavailableError: throw ContentNotFoundActivationException(text, failure);
    case TandroError: throw GroupStateActivationException(text, failure);
    case ClientUpgradeRequiredError:
        throw ClientUpgradeRequiredActivationException(
            text, needs_.SdkErrors->clientupgraderequired_title(), failure
        );
    case PconRestrictedError:
        throw PconRestrictedActivationException(
            needs_.SdkErrors->parentalcontrolsrestricted_title(),
            text,
            needs_.PconStrings->btn_rating_restriction_playback(),
            failure
        );
    case ProfileNotFoundError: throw ActiveProfileNotFoundActivationException(text, failure);
    case AccountBlocked:
        throw AccountGrantInvalidActivationException(needs_.Strings->contact_csr_subtitle(), text, failure);
    default: break;
    }
    if (isMediaException)
        throw MediaActivationException(text, failure);
    if (IsAccountGrantInvalid(failure) || failure.As<Kest::Sdk::Account::InvalidTokenException>())
        throw AccountGrantInvalidActivationException(needs_.SdkErrors->invalidtokenexception(), {}, failure);
    throw Ui::ActivationException(text, failure);
}

} // namespace Pryx::Logic
