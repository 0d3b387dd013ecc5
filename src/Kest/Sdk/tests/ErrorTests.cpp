/*
 * Turns service failures into the exceptions that an application gets to see, and compares these
 * with tables of expected names, cases, codes and reasons. Two small builders parse JSON as a
 * service would send it and wrap the resulting failure as a Caught, so no request is needed. The
 * tests pass it to GetCommonException or ProcessGraphqlException, or straight to the constructor
 * of a public exception, and look at what was carried over.
 */
#include "Kest/Sdk/Errors/ErrorCases.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Services;

template <class F>
static Caught Read(const char* body) {
    F failure;
    failure.Read(Json::Parse(body));
    return Caught(std::make_exception_ptr(failure));
}

static Caught GraphQl(const char* errors) {
    List<Ref<GraphQlError>> list;
    const Json json = Json::Parse(errors);
    for (const Json& error : json.Members())
        list.Add(FromJson<GraphQlError>(error));
    return Caught(std::make_exception_ptr(GraphQlServiceException(list)));
}

TEST(ErrorTest, CommonFailuresBecomePublicOnes) {
    using namespace Services::Token;
    // The description can decide as well as the code: unauthorized_client gives
    // LocationNotAllowedException with unreliable-location, but UnexpectedErrorException with
    // unknown-error. A null among the errors is passed over, so the invalid_grant behind it still
    // counts.
    const struct {
        Caught Failure;
        QString Name;
        QString Case;
        quint32 Code;
    } cases[]{
        {Read<TokenExchangeBadRequestException>(
             R"({"error":"unauthorized_client","error_description":"unreliable-location"})"
         ),
         "LocationNotAllowedException",
         "locationNotAllowed",
         0x80040002},
        {Read<TokenExchangeBadRequestException>(
             R"({"error":"unauthorized_client","error_description":"unknown-error"})"
         ),
         "UnexpectedErrorException",
         "unexpectedError",
         0x80040005},
        {Read<TokenExchangeBadRequestException>(R"({"error":"invalid_grant"})"),
         "ExpiredAuthenticationException",
         "authenticationExpired",
         0x80040001},
        {Read<ServerErrorException>(R"({"errors":[null,{"code":"invalid_grant"}]})"),
         "ExpiredAuthenticationException",
         "authenticationExpired",
         0x80040001},
        {Read<Services::RequestBlockedException>(R"({"errors":null})"),
         "RequestBlockedException",
         "requestBlocked",
         0x80040006},
        {Caught(std::make_exception_ptr(NetworkTimeoutException())),
         "NetworkConnectionException",
         "networkConnectionError",
         0x80040004},
    };
    for (const auto& expected : cases) {
        const Caught result(GetCommonException(expected.Failure));
        // Stops here if the type is wrong, because the lines below use the result of As without
        // looking.
        ASSERT_TRUE(result.As<ApiException>());
        EXPECT_EQ(result->FullName(), "Kest.Sdk." + expected.Name);
        EXPECT_EQ(result.As<ApiException>()->Case, expected.Case);
        EXPECT_EQ(result->Code, expected.Code);
        EXPECT_EQ(result->Inner->FullName(), expected.Failure->FullName());
    }
    // An exception that is none of the common failures comes back as the same pointer, neither
    // wrapped nor replaced.
    const Caught foreign(std::make_exception_ptr(InvalidOperation()));
    EXPECT_EQ(GetCommonException(foreign), foreign.Pointer());
}

TEST(ErrorTest, TheFirstGraphQlErrorDecides) {
    // Codes match by exact case, so Account.Blocked is unexpected while account.blocked is known.
    // With order.failed before account.blocked the first one wins. A code beside the message
    // yields one reason, even when it is null; a code under extensions yields none.
    const struct {
        const char* Errors;
        QString Name;
        int Reasons;
        bool HasInner = true;
    } cases[]{
        {R"([{"message":"m","extensions":{"code":"account.blocked"}}])", "Account.AccountBlockedException", 0
        },
        {R"([{"message":"m","extensions":{"code":"Account.Blocked"}}])", "UnexpectedErrorException", 0},
        {R"([{"message":"m"}])", "UnexpectedErrorException", 0},
        {R"([{"message":" ","code":"idp.error.identity.bad-credentials","description":"d"}])",
         "Identity.Kest.InvalidCredentialsException",
         1},
        {R"([{"message":"a","extensions":{"code":"order.failed"}},
             {"message":"b","extensions":{"code":"account.blocked"}}])",
         "Commerce.OrderPaymentDeclinedException",
         0},
        {R"([{"message":"m","extensions":{"code":"authorization.jwt.invalid"}}])",
         "Account.InvalidTokenException",
         0,
         false},
        {R"([{"code":null}])", "UnexpectedErrorException", 1},
    };
    for (const auto& expected : cases) {
        const Caught result(ProcessGraphqlException(GraphQl(expected.Errors)));
        EXPECT_EQ(result->FullName(), "Kest.Sdk." + expected.Name);
        EXPECT_EQ(result.As<Kest::Sdk::ServiceException>()->Reasons.size(), expected.Reasons);
        EXPECT_EQ(bool(result->Inner), expected.HasInner);
    }
}

TEST(ErrorTest, FailuresTakeOverWhatTheServiceSaid) {
    const auto partial = Read<Subscription::PartialCopyException>(
        R"({"errors":[{"code":"copy.limit.reached","limit":3,"subscriptionId":"s1"}]})"
    );
    // One entry of the answer feeds two lists: limit and subscriptionId end up in Errors, its code
    // in Reasons.
    const Account::LinkSubscriptionPartialException linked(partial);
    EXPECT_EQ(linked.Errors[0]->Limit, 3);
    EXPECT_EQ(linked.Errors[0]->SubscriptionId, "s1");
    EXPECT_EQ(linked.Reasons[0]->Code, "copy.limit.reached");

    // Both opened namespaces have a type of this name, hence the qualified names.
    Services::TemporarilyThrottledException throttled;
    throttled.ThrottleTimeout = 120;
    const Caught common(GetCommonException(Caught(std::make_exception_ptr(throttled))));
    EXPECT_EQ(common.As<Kest::Sdk::TemporarilyThrottledException>()->ThrottleTimeout, 120);
}
