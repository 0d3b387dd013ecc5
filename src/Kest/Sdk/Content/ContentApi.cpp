#include "ContentApi.h"

#include "ContentExceptions.h"
#include "Kest/Sdk/Helpers/EnumerableExtensions.h"

namespace Kest::Sdk::Content {

using Services::Content::QueryBadRequestException;

static const Operation query{
    .Api = ApiEvents::Query,
    .Service = ServiceEvents::Query,
    .Token = TokenUse::AsConfigured,
    .OptionalHeaders =
        {{"X-DELOREAN", "time"},
         {"X-GEO-OVERRIDE", "country"},
         {"X-Content-Transaction-ID", "contentTransactionId"}},
    .Answers = {Succeeds(200, 299), FailsPlain<QueryBadRequestException>(400)},
    .Cases = {Case<QueryBadRequestException, InvalidRequestException>()},
};

namespace {
struct SearchSuggestionsResponse : RecordOf<SearchSuggestionsResponse> {
    List<QString> Suggestions;

    RECORD(FIELD(Suggestions, "suggestions"))
};

// What a GraphQL request says: as a body, or, without the id, in its address.
struct GraphQlContent : RecordOf<GraphQlContent> {
    QString Id;
    QString Query;
    QString OperationName;
    Dict<Json> Variables;

    RECORD(
        FIELD(Id, "id", OmitNull),
        FIELD(Query, "query", OmitNull),
        FIELD(OperationName, "operationName", OmitNull),
        FIELD(Variables, "variables", OmitNull)
    )
};
} // namespace

static const Operation getSearchSuggestions{
    .Api = ApiEvents::GetSearchSuggestions,
    .Service = ServiceEvents::GetSearchSuggestions,
    .Endpoint = "searchSuggestions",
    .Token = TokenUse::None,
    .Answers = {Gives<SearchSuggestionsResponse>(200, 299)},
};

ContentApi::ContentApi(Ref<ServiceCaller> content, Ref<ContentManagerConfiguration> configuration)
    : content_(std::move(content)),
      configuration_(std::move(configuration)) {}

// ---- The three ways to ask

static QString NullWhenEmpty(const QString& text) {
    return text.isEmpty() ? QString() : text;
}

static Dict<Json> AbsentWhenEmpty(const Dict<Json>& variables) {
    return variables.empty() ? Dict<Json>() : variables;
}

static QString AddressWith(const QString& href, const Json& content) {
    const QString query = GetEntriesAsUriEscapedQueryString(content);
    return query.isEmpty() ? href : href + '?' + query;
}

bool ContentApi::FitsAddress(const QString& address) const {
    const auto limit = configuration_->Client->Extras->UrlSizeLimit;
    return !limit || address.size() <= *limit;
}

// An endpoint that is configured for GET names no type.
static const Dict<QString> JsonBody{{"Content-Type", "application/json"}};

ServiceRequest ContentApi::Ask(const QString& context, const RestQuery& query) const {
    for (const auto& [name, value] : query.Variables)
        Require(name.toUtf8(), value);
    return {.InAddress = query.Variables, .Endpoint = context};
}

ServiceRequest ContentApi::Ask(const QString& context, const GraphQlQuery& query) const {
    REQUIRE(query.Query);
    const ServiceEndpoint& endpoint = content_->GetEndpoint(context);
    GraphQlContent content;
    content.Query = query.Query;
    content.OperationName = NullWhenEmpty(query.OperationName);
    content.Variables = AbsentWhenEmpty(query.Variables);
    const QString address = AddressWith(endpoint.Href, ToJson(content));
    if (endpoint.Method == "GET" && FitsAddress(address))
        return {.Endpoint = context, .Href = address};
    content.Query = NullWhenEmpty(query.Query);
    return {.Body = ToJson(content).Write(), .Endpoint = context, .Method = "POST", .SpareHeaders = JsonBody};
}

ServiceRequest ContentApi::Ask(const QString& context, const GraphQlPersistedQuery& query) const {
    const QString endpointName = context.endsWith("Persisted") ? context : context + "Persisted";
    const ServiceEndpoint& endpoint = content_->GetEndpoint(endpointName);
    const Ref<ContentManagerExtrasMap> extras = configuration_->Extras;
    const QString* configured = extras ? extras->QueryIdDefaults.Find(query.QueryLookupId) : nullptr;
    const QString queryId = configured ? *configured : query.QueryId;
    REQUIRE(queryId);
    // Stored documents have names such as "core/suggest", which are part of the path.
    const QString href = QString(endpoint.Href).replace("{queryId}", queryId);
    GraphQlContent content;
    content.Variables = AbsentWhenEmpty(query.Variables);
    const QString address = AddressWith(href, ToJson(content));
    if (endpoint.Method == "GET" && FitsAddress(address))
        return {.Endpoint = endpointName, .Href = address};
    content.Id = NullWhenEmpty(queryId);
    return {
        .Body = ToJson(content).Write(),
        .Endpoint = endpointName,
        .Href = href,
        .Method = "POST",
        .SpareHeaders = JsonBody
    };
}

// ---- The calls

static Dict<QString> HeaderValues(const ContentQuery& query) {
    Dict<QString> values{
        {"country", query.Overrides.CountryCode},
        {"contentTransactionId", query.ContentTransactionId},
    };
    if (std::optional<DateTime> date = query.Overrides.ActiveDate) {
        date->Ticks -= date->Ticks % TimeSpan(1s).count(); // the service takes whole seconds
        values["time"] = date->ToText();
    }
    return values;
}

Task<QByteArray> ContentApi::QueryAsync(ContentQuery query, CancellationToken cancellation) {
    Json extraData = Json::Object();
    extraData.Add("context", query.Context);
    if (!IsBlank(query.ContentTransactionId))
        extraData.Add("contentTransactionId", query.ContentTransactionId);
    auto send = [this, query, cancellation]() -> Task<QByteArray> {
        ServiceRequest request =
            std::visit([&](const auto& builder) { return Ask(query.Context, builder); }, query.QueryBuilder);
        request.InHeaders = HeaderValues(query);
        co_return (co_await content_->SendAsync(Content::query, std::move(request), cancellation)).Body;
    };
    return content_->RunAsync(this, Content::query, std::move(send), std::move(extraData));
}

Task<List<QString>> ContentApi::GetSearchSuggestionsAsync(
    QString suggestionSet,
    QString query,
    std::optional<int> limit,
    QString filter,
    CancellationToken cancellation
) {
    REQUIRE(suggestionSet, query);
    if (limit && *limit < 0)
        throw ArgumentFailure("limit", "The limit must not be negative.");
    const ServiceRequest request{
        .InAddress =
            {{"dictionary", suggestionSet},
             {"query", query},
             {"limit", limit ? QString::number(*limit) : QString()},
             {"filter", filter}},
        .Href = content_->GetEndpoint("searchSuggestions").Href + "?limit={limit}&filter={filter}",
    };
    const auto answer = co_await content_->CallAsync(getSearchSuggestions, request, cancellation);
    co_return answer.As<SearchSuggestionsResponse>()->Suggestions;
}

} // namespace Kest::Sdk::Content
