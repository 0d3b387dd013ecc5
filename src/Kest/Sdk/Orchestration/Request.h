#pragma once
// Request: one operation of the orchestration service as data, with the types of its input and its result.
//     const Request<LoginInput, LoginResult> LoginRequest{{.Name = "login", .Text = R"(
//     mutation login($input: LoginInput!) { login(login: $input) { account { ...account } actionGrant } }
//     )"}};
// The fragments that a text spreads are added when it is sent.

#include "GraphQl.h"
#include "Kest/Sdk/Errors/ErrorCases.h"
#include "Kest/Sdk/Logging/EventNames.h"
#include "Variables.h"

namespace Kest::Sdk::Orchestration {

// What an input must have before it is sent. Failures name what is missing.
enum class Check {
    Given,
    Filled,  // and each of its texts holds more than white space
    InRange, // the same, reported as a value out of range
    Nothing
};

struct RequestRow {
    const char* Name =
        OrchestrationDefaultOperationName; // picks the endpoint and ends the names of telemetry events
    const char* Result = nullptr;          // path of the result in the data, where it is not the name
    Check Check = Check::Given;
    const char* Needed = nullptr; // path of something in the data without which the call fails
    bool WholeProfiles = false;   // accounts and profiles with all their settings
    bool WantsAll = false;        // fails also without a part of the result that a profile cannot do without
    bool NamesErrors = true;      // otherwise the application sees each error as an unexpected one
    const GraphQlErrorCases* ErrorCases = nullptr; // by which it names them, in place of the common table
    const char* LastFragments = "";                // names of those that end the document, in their order
    bool TakesRefreshToken = false;                // the current one goes into the input
    const char* Text;
    AnyRef (*Read)(const Json& result) = nullptr; // set by Request
};

QString DocumentOf(const RequestRow& request);
Json VariablesOf(const RequestRow& request, const Ref<Record>& input); // null when there are none
void CheckInput(const RequestRow& request, const Ref<Record>& input);

// Reads the result from the data. Throws JsonFailure when it has another shape.
void ReadResult(const RequestRow& request, GraphQl::GraphQlResponse& response);
bool HasResult(const RequestRow& request, const GraphQl::GraphQlResponse& response);
bool HasNeeded(const RequestRow& request, const GraphQl::GraphQlResponse& response);

namespace Detail {
template <class T>
struct Box : Object {
    T Value{};
};

template <class T>
AnyRef ReadBox(const Json& json) {
    const auto box = New<Box<T>>();
    if (!json.IsNull())
        Foundation::Detail::ReadItem(json, box->Value, {});
    return box;
}

template <class T>
Task<T> Unbox(Task<Ref<GraphQl::GraphQlResponse>> response) {
    const auto answered = co_await response;
    const Object* box = answered->Result.Owner();
    co_return box ? static_cast<const Box<T>*>(box)->Value : T{};
}
} // namespace Detail

template <class T>
using ResultOf = std::conditional_t<std::is_base_of_v<Record, T>, Ref<T>, T>;

template <class Input, class Answer>
struct Request : RequestRow {
    constexpr Request(RequestRow row) : RequestRow(row) {
        Read = &Detail::ReadBox<ResultOf<Answer>>;
        if (std::is_same_v<Input, Requests::NoInput>)
            Check = Orchestration::Check::Nothing;
    }
};

// What sends requests. The result is absent when the service has none; an answer of errors fails.
class IQueries {
public:
    virtual ~IQueries() = default;

    virtual Task<Ref<GraphQl::GraphQlResponse>> SendAsync(
        RequestRow request, Ref<Record> input, CancellationToken cancellation
    ) = 0;

    template <class Input, class Answer>
    Task<ResultOf<Answer>> QueryAsync(
        const Request<Input, Answer>& request,
        std::type_identity_t<Ref<Input>> input = {},
        CancellationToken cancellation = {}
    ) {
        return Detail::Unbox<ResultOf<Answer>>(SendAsync(request, std::move(input), std::move(cancellation)));
    }

    template <class Answer>
    Task<ResultOf<Answer>> QueryAsync(
        const Request<Requests::NoInput, Answer>& request, CancellationToken cancellation = {}
    ) {
        return Detail::Unbox<ResultOf<Answer>>(SendAsync(request, {}, std::move(cancellation)));
    }
};

} // namespace Kest::Sdk::Orchestration
