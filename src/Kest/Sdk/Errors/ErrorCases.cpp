/*
 * Translates a failure of the service layer into the one that the application is given. A GraphQL
 * refusal goes through ProcessGraphqlException, which looks up its dominant code in a table; other
 * failures go through GetCommonException, which decides by class and reasons. Both return an
 * exception_ptr and leave the throwing to the caller. The order of the tests matters, since one
 * failure can satisfy several of them.
 */
#include "ErrorCases.h"

namespace Kest::Sdk {

// Fits MakeFailure but ignores its argument, so the public failure has no cause and its Reasons
// stay absent. In the table authorization.jwt.invalid goes this way, while
// authorization.token.invalid gives the same class with the cause inside.
template <class Public>
static std::exception_ptr WithoutInner(const Caught&) {
    return std::make_exception_ptr(Public());
}

// The table is built on the first call, which the language makes thread-safe for local statics,
// and shared from then on. Codes match exactly, case included. Many codes may lead to one class,
// but each code has one row: of two with the same key, QHash keeps the last.
const GraphQlErrorCases& OrchestrationErrorCases() {
    static const GraphQlErrorCases cases{
        {"account.get.failed", Make<Account::AccountNotFoundException>},
        {"account.not.found", Make<Account::AccountNotFoundException>},
        {"account.profile.not.found", Make<UserProfile::UserProfileNotFoundException>},
        {"authorization.jwt.invalid", WithoutInner<Account::InvalidTokenException>},
        {"authorization.token.invalid", Make<Account::InvalidTokenException>},
        {"account.profile.read.failed", Make<UserProfile::ProfileRetrievalErrorException>},
        {"payload.fields.incorrect", Make<Account::AttributeValidationException>},
        {"idp.error.payload.fields.incorrect", Make<Account::AttributeValidationException>},
        {"graph.upstream.timeout", Make<TemporarilyUnavailableException>},
        {"price.order.106", Make<TemporarilyUnavailableException>},
        {"price.order.107", Make<TemporarilyUnavailableException>},
        {"price.order.108", Make<TemporarilyUnavailableException>},
        {"price.order.109", Make<TemporarilyUnavailableException>},
        {"price.order.114", Make<TemporarilyUnavailableException>},
        {"price.order.115", Make<TemporarilyUnavailableException>},
        {"subscriptions.get.failed", Make<TemporarilyUnavailableException>},
        {"price.order.101", Make<Commerce::UnpriceableOrderException>},
        {"price.order.102", Make<Commerce::UnpriceableOrderException>},
        {"price.order.103", Make<Commerce::UnpriceableOrderException>},
        {"price.order.104", Make<Commerce::UnpriceableOrderException>},
        {"price.order.110", Make<Commerce::UnpriceableOrderException>},
        {"price.order.111", Make<Commerce::UnpriceableOrderException>},
        {"price.order.112", Make<Commerce::UnpriceableOrderException>},
        {"price.order.113", Make<Commerce::UnpriceableOrderException>},
        {"price.order.116", Make<Commerce::UnpriceableOrderException>},
        {"price.order.117", Make<Commerce::UnpriceableOrderException>},
        {"price.order.118", Make<Commerce::UnpriceableOrderException>},
        {"documents.retrieval.failure", Make<Account::DocumentsRetrievalFailedException>},
        {"account.blocked", Make<Account::AccountBlockedException>},
        {"account.security-flagged", Make<Account::AccountSecurityFlaggedException>},
        {"account.verification.required", Make<Account::AccountVerificationRequiredException>},
        {"idp.error.identity.verification.required", Make<Account::AccountVerificationRequiredException>},
        {"account.profile.pin.delete.failed", Make<UserProfile::DeleteProfilePinFailedException>},
        {"account.profile.pin.get.failed", Make<UserProfile::ProfilePinRetrievalFailedException>},
        {"account.profile.pin.update.failed", Make<UserProfile::ProfilePinUpdateFailedException>},
        {"account.profile.pin.invalid", Make<UserProfile::ProfilePinInvalidException>},
        {"account.profile.pin.missing", Make<UserProfile::ProfilePinMissingException>},
        {"account.profile.pin.not-eligible", Make<UserProfile::ProfilePinNotEligibleException>},
        {"account.error.action-grant.invalid", Make<Account::ActionGrantRejectedException>},
        {"account.profiles.max.exceeded", Make<UserProfile::MaximumProfilesReachedException>},
        {"account.profile.creation.protected", Make<Account::ProfileCreationProtectedException>},
        {"idp.error.identity.blocked", Make<Identity::Kest::AuthenticationBlockedException>},
        {"idp.error.identity.not-found", Make<Identity::Kest::IdentityNotFoundException>},
        {"idp.error.identity.invalid-email-update", Make<Identity::Kest::InvalidEmailException>},
        {"idp.error.identity.invalid-email", Make<Identity::Kest::InvalidEmailException>},
        {"idp.error.identity.already-exists", Make<Identity::Kest::IdentityAlreadyExistsException>},
        {"idp.error.identity.bad-credentials", Make<Identity::Kest::InvalidCredentialsException>},
        {"profile.update.failed", Make<UserProfile::UpdateUserProfileException>},
        {"device.error.offdevicegrant.invalid", Make<Identity::Kest::OffDeviceGrantInvalidException>},
        {"device.error.invalid.action.grant", Make<Identity::Kest::OffDeviceInvalidActionGrantException>},
        {"device.error.missing.action.grant", Make<Identity::Kest::OffDeviceMissingActionGrantException>},
        {"device.error.missing.redemption.flow",
         Make<Identity::Kest::OffDeviceMissingRedemptionFlowException>},
        {"token.service.invalid.grant", Make<ExpiredAuthenticationException>},
        {"token.service.unauthorized.client", Make<LocationNotAllowedException>},
        {"idp.failure.datastore.throttling-exception", Make<TemporarilyThrottledException>},
        {"device.error.license.not.found", Make<Identity::Kest::LicensePlateNotFoundException>},
        {"idp.error.auth.otp.throttled", Make<Identity::Kest::RateLimitedException>},
        {"idp.error.auth.pre-auth.throttled", Make<Identity::Kest::RateLimitedException>},
        {"idp.error.otp.invalid-passcode", Make<Identity::Kest::InvalidPasscodeException>},
        {"idp.error.password.invalid-value", Make<Identity::Kest::PasswordRequiredException>},
        {"order.product.blocked", Make<Commerce::OrderProductBlockedException>},
        {"order.ft.fraud", Make<Commerce::OrderFraudFailureException>},
        {"order.failed", Make<Commerce::OrderPaymentDeclinedException>},
        {"idp.error.auth.invalid-amr-claim", Make<Identity::Kest::InvalidAmrClaimException>},
        {"identity.already.used", Make<Account::IdentityAlreadyUsedException>},
        {"idp.error.marketing.update.failed",
         Make<Identity::Kest::MarketingPreferencesUpdateFailedException>},
        {"idp.error.pre-auth.invalid-token", Make<Identity::Kest::InvalidPreAuthTokenException>},
        {"idp.error.reset-token.already-used", Make<Identity::Kest::ResetTokenAlreadyUsedException>},
        {"idp.error.reset-token.invalid", Make<Identity::Kest::InvalidResetTokenException>},
    };
    return cases;
}

// Meant for GraphQL failures. When the dominant code is order.ft.fraud, the table gives
// Make<Commerce::OrderFraudFailureException>, and the result holds the original failure inside. A
// failure of another class, a NetworkException for instance, comes out as
// UnexpectedErrorException, so it has to go to GetCommonException to keep its meaning.
std::exception_ptr ProcessGraphqlException(const Caught& failure, const GraphQlErrorCases& errorCases) {
    const auto* refused = failure.As<Services::GraphQlServiceException>();
    // For a code without a row, graphql-error for example, value() gives a null pointer, which the
    // next line replaces with the unexpected error.
    const MakeFailure make = refused ? errorCases.value(refused->GetDominantError()) : nullptr;
    return make ? make(failure) : Make<UnexpectedErrorException>(failure);
}

// Only picks the maker; the caller runs it, because the maker needs the Caught and not just the
// refusal in it. GraphQL codes are not looked up here.
static MakeFailure CommonCase(const Services::ServiceException& refused) {
    const auto* token = dynamic_cast<const Services::Token::TokenExchangeBadRequestException*>(&refused);
    // LocationNotAllowedException later reads the same description to set its Error, so a place
    // added here also needs a branch in ErrorOf, or Error becomes Unrecognized. With another
    // description, unauthorized_client ends as UnexpectedErrorException.
    if (token)
        for (const char16_t* place : {u"forbidden-location", u"unknown-location", u"unreliable-location"})
            if (token->HasReason(u"unauthorized_client", place))
                return Make<LocationNotAllowedException>;
    // Tested before the classes below, so the reason wins over the status: even a
    // ServerErrorException with this reason asks for a new sign-in. Any description matches.
    if (refused.HasReason(u"invalid_grant"))
        return Make<ExpiredAuthenticationException>;
    if (dynamic_cast<const Services::ServerErrorException*>(&refused))
        return Make<TemporarilyUnavailableException>;
    // A plain TooManyRequestsException, the base of this class, does not match and goes on to
    // UnexpectedErrorException.
    if (dynamic_cast<const Services::TemporarilyThrottledException*>(&refused))
        return Make<TemporarilyThrottledException>;
    // One service class gives two public ones with the same code, 0x80040006; the choice shows in
    // the class and in Case.
    if (dynamic_cast<const Services::RequestBlockedException*>(&refused))
        return refused.HasReason(u"forbidden") ? Make<RequestTemporarilyBlockedException>
                                               : Make<RequestBlockedException>;
    if (dynamic_cast<const Services::ClientUpgradeRequiredException*>(&refused))
        return Make<ClientUpgradeRequiredException>;
    return Make<UnexpectedErrorException>;
}

std::exception_ptr GetCommonException(const Caught& failure) {
    // Has to come before the test for ServiceException, which this class also is: there it would
    // end as UnexpectedErrorException and lose the name of the feature. Without the expected
    // reason, control falls through to that test.
    if (const auto* unsupported = failure.As<Services::ClientUnsupportedFeatureException>())
        if (const auto reason = FindReason(unsupported->Reasons, u"client.unsupported-feature"))
            return std::make_exception_ptr(ClientUnsupportedFeatureException(reason->Description, failure));
    if (const auto* refused = failure.As<Services::ServiceException>())
        return CommonCase(*refused)(failure);
    // Derives from Failure and not from ServiceException, so it needs its own test;
    // NetworkTimeoutException matches as well.
    if (failure.As<Services::NetworkException>())
        return Make<NetworkConnectionException>(failure);
    // Net::ConnectivityException, for one, ends here and goes back as the same exception, not
    // wrapped.
    return failure.Pointer();
}

} // namespace Kest::Sdk
