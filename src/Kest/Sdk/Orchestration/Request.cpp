#include "Request.h"

namespace Kest::Sdk::Orchestration {

static const Json& FindIn(const Json& data, const char* path) {
    const Json* found = &data;
    for (const QString& name : QString::fromLatin1(path).split(u'.'))
        found = &(*found)[name];
    return *found;
}

static bool TakesOneInput(const RequestRow& request) {
    return QByteArrayView(request.Text).contains("$input");
}

Json VariablesOf(const RequestRow& request, const Ref<Record>& input) {
    Json variables = input ? ToJson(*input) : Json();
    if (TakesOneInput(request)) {
        Json wrapped = Json::Object();
        wrapped.Add("input", std::move(variables));
        return wrapped;
    }
    return variables.Members().empty() ? Json() : variables;
}

static bool HasNoText(const Json& text) {
    return text.IsNull() || (text.IsText() && IsBlank(text.ToText()));
}

void CheckInput(const RequestRow& request, const Ref<Record>& input) {
    if (request.Check == Check::Nothing)
        return;
    REQUIRE(input);
    if (request.Check == Check::Given)
        return;
    const Json written = ToJson(*input);
    for (const Json& member : written.Members()) {
        if (HasNoText(member) && request.Check == Check::Filled)
            throw ArgumentNull(member.Name);
        if (HasNoText(member))
            throw ArgumentFailure(
                member.Name, "Specified argument was out of the range of valid values.", 0x80131502
            );
    }
}

static const Json& ResultIn(const RequestRow& request, const GraphQl::GraphQlResponse& response) {
    return FindIn(response.Data, request.Result ? request.Result : request.Name);
}

void ReadResult(const RequestRow& request, GraphQl::GraphQlResponse& response) {
    response.Result = request.Read(ResultIn(request, response));
}

bool HasResult(const RequestRow& request, const GraphQl::GraphQlResponse& response) {
    const QString path = request.Result ? request.Result : request.Name;
    const Json& ofOperation = response.Data[path.section(u'.', 0, 0)]; // whose leaves may be empty
    return !ofOperation.IsNull();
}

bool HasNeeded(const RequestRow& request, const GraphQl::GraphQlResponse& response) {
    return !request.Needed || !FindIn(response.Data, request.Needed).IsNull();
}

} // namespace Kest::Sdk::Orchestration
