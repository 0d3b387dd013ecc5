/*
 * Defines the public failures over two bases: ApiException adds the case, and ServiceException
 * also takes over the reasons of the refusal inside it. Macros write the plain classes; those that
 * carry more data or take other arguments are written by hand. Most are created in ErrorCases.cpp
 * through Make, which needs a constructor that accepts a single Caught. A new class therefore
 * usually goes with a new row or test there.
 */
#pragma once
// What the library throws at the application, which decides by the class what the user sees. Each has a short
// text for machines (Case), a message for logs, and the code that customer support asks for. A business area
// declares its own in its namespace, where logs look for them.
//     API_FAILURE(MediaNotAllowedException, "mediaNotAllowed", 0x80040012, "Not allowed.")

#include "ServiceExceptions.h"

namespace Kest::Sdk {

// The base to catch for every failure declared here. A lost connection or a misconfigured SDK
// derives from it directly, having no refusal by a service to report, so a handler for
// ServiceException does not see those.
struct ApiException : Failure {
    // The code has to be unsigned: 0x80040002, for example, is 2147745794, above the signed 32-bit
    // maximum of 2147483647.
    ApiException(QString errorCase, quint32 code, QString message, Caught inner)
        : Failure(std::move(message), std::move(inner), code),
          Case(std::move(errorCase)) {}

    // Tells failures apart where the code does not: requestBlocked, requestTemporarilyBlocked and
    // throttled all have 0x80040006. An application may compare this text, so changing one can
    // break it.
    QString Case;
};

// Not to be confused with Services::ServiceException, which it mostly has inside.
struct ServiceException : ApiException {
    ServiceException(QString errorCase, quint32 code, QString message, Caught inner);

    // Empty and absent differ: a refusal that gave no reasons leaves an empty list, while a
    // failure built with nothing inside leaves none at all. Readers have to allow for both.
    ErrorReasons Reasons; // those of the inner failure; absent when it has none
};

// The base is written with a leading :: because the macro is also used inside Identity::Kest,
// where plain Kest would mean that inner namespace. The variable part holds the message and, after
// it, optional statements for the constructor.
#define API_FAILURE(Class_, Case_, Code_, ...) \
    API_FAILURE_OF(::Kest::Sdk::ServiceException, Class_, Case_, Code_, __VA_ARGS__)

// Case and message must be string literals, as QStringLiteral demands. What follows the message
// becomes the constructor's body: ExpiredAuthenticationException passes IsTransient = false, which
// runs after the bases are built and so overrides what they set. With nothing there, a lone
// semicolon remains. The default argument allows a failure without a cause, as WithoutInner needs.
// Base_ must have a constructor that takes case, code, message and inner failure in this order.
#define API_FAILURE_OF(Base_, Class_, Case_, Code_, Message_, ...) \
    struct Class_ : Base_ { \
        explicit Class_(::Foundation::Caught inner = {}) \
            : Base_(QStringLiteral(Case_), Code_, QStringLiteral(Message_), std::move(inner)) { \
            __VA_ARGS__; \
        } \
    };

// clang-format off
API_FAILURE(ClientUpgradeRequiredException, "upgradeRequired", 0x80040007,
    "Endpoint or data contract is no longer supported.")
API_FAILURE(ExpiredAuthenticationException, "authenticationExpired", 0x80040001,
    "User's authentication has expired and must be reauthenticated before continuing.",
    IsTransient = false) // waiting does not bring it back
API_FAILURE_OF(ApiException, LocationAcquisitionException, "locationAcquisitionError", 0x80040000,
    "Unable to acquire location.")
API_FAILURE_OF(ApiException, NetworkConnectionException, "networkConnectionError", 0x80040004,
    "Internet connection lost, unavailable, or timed out.")
API_FAILURE_OF(ApiException, OrchestrationEnvironmentUnspecifiedException, "orchestrationEnvironmentUnspecified",
    Failure::GeneralCode, "Orchestration is unavailable; please specify an OrchestrationEnviroment at SDK creation")
API_FAILURE(RequestBlockedException, "requestBlocked", 0x80040006, "Request failed due to IP address being blocked.")
API_FAILURE(RequestTemporarilyBlockedException, "requestTemporarilyBlocked", 0x80040006,
    "Request failed due to IP address being temporarily blocked.")
API_FAILURE(TemporarilyUnavailableException, "temporarilyUnavailable", 0x80040003,
    "Server is too busy and rejected request.")
API_FAILURE(UnexpectedErrorException, "unexpectedError", 0x80040005, "An unexpected error occurred.")

// clang-format on

// Its case is what the service calls the feature.
struct ClientUnsupportedFeatureException : ServiceException {
    // Written by hand because the case is known only at run time, while the macro takes a literal.
    // The fixed code 0x80040008 marks the class whatever the case says. Make cannot build it, as
    // it needs that text first, so GetCommonException does so itself.
    explicit ClientUnsupportedFeatureException(QString errorCase, Caught inner = {})
        : ServiceException(
              std::move(errorCase), 0x80040008, "Check Case field for cause of error.", std::move(inner)
          ) {}
};

// ForbiddenLocation also stands for an inner failure other than TokenExchangeBadRequestException.
// Unrecognized means that one, with a description outside the three known ones or with no reason.
ENUM(LocationNotAllowedError, ForbiddenLocation, UnknownLocation, UnreliableLocation, Unrecognized)

struct LocationNotAllowedException : ServiceException {
    explicit LocationNotAllowedException(Caught inner = {}); // Error as the token endpoint describes it
    // Takes the error as given and does not compare it with the inner failure; the other
    // constructor delegates to this one.
    explicit LocationNotAllowedException(LocationNotAllowedError error, Caught inner = {});

    LocationNotAllowedError Error = LocationNotAllowedError::ForbiddenLocation;
};

// Has a namesake in Services, as several others here do. Directly inside Kest::Sdk the plain name
// means this public class, so code that tests for the service failure must write Services:: in
// front.
struct TemporarilyThrottledException : ServiceException {
    explicit TemporarilyThrottledException(Caught inner = {});

    // Unset when the throttling was reported by a GraphQL code, since that failure carries no
    // time.
    std::optional<int> ThrottleTimeout; // as the edge gave it
};

// Takes a message in place of an inner failure, so it has neither cause nor reasons and does not
// fit Make; the code that finds the mistake has to create it directly.
struct SdkMisconfiguredException : ApiException {
    explicit SdkMisconfiguredException(
        QString message = "SDK is misconfigured for this operation, please contact support."
    )
        : ApiException("sdkMisconfigured", GeneralCode, std::move(message), {}) {}
};

// clang-format off
namespace Account {
// One entry traced: the GraphQL code account.blocked selects AccountBlockedException in the table,
// and the application gets the case accountBlocked, the code 0x80040055 and the service's failure
// inside.
API_FAILURE(AccountBlockedException, "accountBlocked", 0x80040055,
    "Account is blocked. Check Account.Attributes.blocks[].reason to determine why.")
API_FAILURE(AccountNotFoundException, "accountNotFound", 0x80040054, "Account not found error.")
API_FAILURE(AccountSecurityFlaggedException, "accountSecurityFlagged", 0x80040056,
    "The account has been security flagged. User must change password before they are allowed to login again.")
API_FAILURE(AccountVerificationRequiredException, "accountVerificationRequired", 0x80040057,
    "User must verify their account before they can login.")
API_FAILURE(ActionGrantRejectedException, "actionGrantRejected", 0x80040150, "Action grant was rejected.")
API_FAILURE(AttributeValidationException, "attributeValidation", 0x80040050, "Attribute validation error.")
API_FAILURE(DocumentsRetrievalFailedException, "documentsRetrievalFailed", 0x80040058,
    "Documents could not be retrieved.")
API_FAILURE(IdentityAlreadyUsedException, "identityAlreadyUsed", 0x80040152,
    "Identity is already linked to another account.")
API_FAILURE(InvalidTokenException, "invalidToken", 0x80040052, "Token was invalid. Create a new one and try again.")
API_FAILURE(ProfileCreationProtectedException, "profileCreationProtected", 0x80040151,
    "Profile cannot be created for this account without an action grant.")

struct LinkSubscriptionPartialException : ServiceException {
    explicit LinkSubscriptionPartialException(Caught inner = {});

    // The same objects are in Reasons too, seen there as plain reasons; here they keep their limit
    // and subscription id.
    List<Ref<Services::Subscription::PartialCopyError>> Errors; // absent without such errors inside
};
} // namespace Account

namespace UserProfile {
// ProfilePinNotEligibleException and ProfilePinRetrievalFailedException both have 0x80040088, so
// telling them apart takes the class or the case.
API_FAILURE(DeleteProfilePinFailedException, "profilePinDeleteFailed", 0x80040089,
    "Failed deleting the pin for this profile.")
API_FAILURE(MaximumProfilesReachedException, "maximumProfilesReached", 0x80040081,
    "Maximum number of profiles already reached.")
API_FAILURE(ProfilePinInvalidException, "profilePinInvalid", 0x80040086,
    "The provided PIN is not the correct pin for this profile.")
API_FAILURE(ProfilePinMissingException, "profilePinMissing", 0x80040085,
    "The profile requires a PIN, but no PIN was supplied.")
API_FAILURE(ProfilePinNotEligibleException, "profilePinNotEligible", 0x80040088,
    "The provided profile was not eligible for setting the pin.")
API_FAILURE(ProfilePinRetrievalFailedException, "profilePinRetrievalFailed", 0x80040088,
    "Failed retrieving the pin for this profile.")
API_FAILURE(ProfilePinUpdateFailedException, "profilePinUpdateFailed", 0x80040087, "The pin update failed")
API_FAILURE(ProfileRetrievalErrorException, "profileRetrievalError", 0x80040083,
    "Profiles for the user's account could not be retrieved")
API_FAILURE(UpdateUserProfileException, "userProfileUpdateFailed", 0x80040080, "Update Profile Failed.")
API_FAILURE(UserProfileDeleteFailedException, "userProfileDeleteFailed", 0x80040084, "Profile cannot be deleted.")
API_FAILURE(UserProfileNotFoundException, "userProfileNotFound", 0x80040082, "Profile could not be found.")
} // namespace UserProfile

namespace Commerce {
// Pricing failures do not all end here: the table sends price.order.101 to
// UnpriceableOrderException but price.order.106 to TemporarilyUnavailableException, outside this
// namespace.
API_FAILURE(InvalidDataException, "invalidData", 0x80040070, "Data validation error.")
API_FAILURE(InvalidPaymentInformationException, "invalidPaymentInformation", 0x80040073,
    "Invalid payment data error.")
API_FAILURE(InvalidZipCodeException, "invalidZipCode", 0x80040072, "Invalid ZipCode submitted.")
API_FAILURE(OrderFraudFailureException, "orderFraud", 0x80040078, "Order failed fraud prevention checks.")
API_FAILURE(OrderPaymentDeclinedException, "orderPaymentDeclined", 0x80040079,
    "Payment method for order was declined.")
API_FAILURE(OrderProductBlockedException, "orderProductBlocked", 0x80040075,
    "Order failed, user already owns product and cannot re-order it.")
API_FAILURE(OrderTimeoutException, "orderTimeout", 0x80040076,
    "Order could not be fulfilled in a timely manner. Please try again later.")
API_FAILURE(PaymentMethodNotFoundException, "paymentMethodNotFound", 0x80040071, "Payment method not found error.")
API_FAILURE(UnpriceableOrderException, "unpriceableOrderError", 0x80040077,
    "Could not price this order due to unprocessable data.")
} // namespace Commerce

namespace Identity::Kest {
// The case does not always follow the class name: InvalidResetTokenException has tokenInvalid, and
// UpdateIdentityInvalidRequestException has attributeUpdateFailed. A search through logs needs the
// text given here.
API_FAILURE(AuthenticationBlockedException, "authenticationBlocked", 0x80040031,
    "Identity is blocked from being used.")
API_FAILURE(AuthenticationRequiredException, "authenticationRequired", 0x80040026,
    "User must successfully Authenticate before proceeding")
API_FAILURE(IdentityAlreadyExistsException, "identityAlreadyExists", 0x80040022,
    "The new email address is already taken.")
API_FAILURE(IdentityNotFoundException, "identityNotFoundException", 0x80040032,
    "Identity could not be found and may not exist.")
API_FAILURE(InvalidAmrClaimException, "InvalidAmrClaimException", 0x80040033,
    "The token supplied isn’t a valid OTP token.")
API_FAILURE(InvalidCredentialsException, "invalidCredentials", 0x80040020, "Incorrect username or password.")
API_FAILURE(InvalidEmailException, "invalidEmail", 0x80040021, "The new email address is invalid.")
API_FAILURE(InvalidEmailSyntaxException, "invalidEmailSyntax", 0x80040027,
    "Email address wasn't valid, fix and try again.")
API_FAILURE(InvalidPasscodeException, "invalidPasscode", 0x80040029,
    "Passcode was invalid. Please request a new one.")
API_FAILURE(InvalidPasswordException, "invalidPassword", 0x80040032,
    "Password does not meet requirements and has been rejected.")
API_FAILURE(InvalidPreAuthTokenException, "invalidPreAuthToken", 0x80040130,
    "The pre-auth token has expired, is invalid or was faked by the user.")
API_FAILURE(InvalidResetTokenException, "tokenInvalid", 0x80040024, "Unable to use provided reset token")
API_FAILURE(LicensePlateNotFoundException, "licensePlateNotFound", 0x80040037, "The license plate was not found.")
API_FAILURE(MarketingPreferencesUpdateFailedException, "marketingPreferencesUpdateFailed", 0x80040039,
    "Update of marketing preferences failed.")
API_FAILURE(OffDeviceGrantInvalidException, "offDeviceGrantInvalid", 0x80040038, "The device grant was invalid.")
API_FAILURE(OffDeviceInvalidActionGrantException, "offDeviceActionGrantInvalid", 0x80040034,
    "The supplied action grant was invalid.")
API_FAILURE(OffDeviceMissingActionGrantException, "offDeviceActionGrantMissing", 0x80040035,
    "No action grant was supplied.")
API_FAILURE(OffDeviceMissingRedemptionFlowException, "offDeviceMissingRedemptionFlow", 0x80040036,
    "Redemption flow is missing.")
API_FAILURE(PasswordRequiredException, "passwordRequired", 0x80040030,
    "The `oldPassword` argument is null, but the identity token was not obtained by redeeming a one-time passcode.")
API_FAILURE(RateLimitedException, "rateLimited", 0x80040028, "Too many passcodes have been requested.")
API_FAILURE(ResetTokenAlreadyUsedException, "tokenAlreadyUsed", 0x80040025,
    "Provided reset token has already been used")
API_FAILURE(UpdateIdentityConflictException, "updateIdentityConflict", 0x80040022,
    "The email address is already registered.")
API_FAILURE(UpdateIdentityInvalidRequestException, "attributeUpdateFailed", 0x80040023,
    "Attributes on identity were malformed")
} // namespace Identity::Kest

namespace Configuration {
// GetCommonException has no test for the configuration failures of the service layer and gives
// UnexpectedErrorException for them, so code that wants this class has to choose it before going
// there.
API_FAILURE(ConfigurationNotFoundException, "configurationNotFound", 0x80040040,
    "The configuration was not found. Please check the bootstrap parameters to ensure they are correct.")
} // namespace Configuration
// clang-format on

} // namespace Kest::Sdk
