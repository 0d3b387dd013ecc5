#include "ContentQueries.h"

#include "Pryx/Core/ServiceFailures.h"
#include "Pryx/Logic/Strings/LanguageTag.h"

namespace Pryx::Logic {

using Config::RestConfiguration;

ContentQueries::ContentQueries(Needs needs) : needs_(std::move(needs)) {}

QString ContentQueries::ApiVersionFor(const ContentEndpoint& endpoint) const {
    const QString chosen =
        endpoint.VersionKey ? needs_.TestSettings->ApiVersion(endpoint.VersionKey) : QString();
    if (chosen == u"v5.0" || chosen == u"v5.1")
        return chosen.mid(1);
    return (needs_.Rest.Get()->*endpoint.Entry)->ApiVersion;
}

Task<Dict<QString>> ContentQueries::CreateDefaultVariables(
    QString apiVersion, CancellationToken cancellation
) {
    using namespace Kest::Sdk::Orchestration::Models;
    const Ref<Session> session = co_await needs_.Viewer->GetSessionAsync(cancellation);
    QString rating;
    if (session->PreferredMaturityRating)
        rating = QString::number(session->PreferredMaturityRating->ImpliedMaturityRating);
    else if (needs_.Content->IsFallbackMaturityRatingEnabled)
        rating = needs_.Content->FallbackMaturityRatingValue;
    else
        throw Core::UnexpectedServiceException("Failed to retrieve session maturity rating");

    // Where the subscription is at home, if the law wants it so.
    QString region = session->PortabilityLocation ? session->PortabilityLocation->CountryCode : QString();
    if (region.isEmpty() && session->Location)
        region = session->Location->CountryCode;
    if (region.isNull())
        region = ""; // absent values are not sent
    const auto flag = [](bool isSet) { return QString(isSet ? "true" : "false"); };
    co_return Dict<QString>{
        {"apiVersion", apiVersion},
        {"region", region},
        {"kidsModeEnabled", flag(needs_.Viewer->IsInKidsMode())},
        {"liveAndUnratedEnabled", flag(needs_.Viewer->IsLiveAndUnratedContentEnabled())},
        {"impliedMaturityRating", rating},
        {"appLanguage", GetPryxLanguageTag(needs_.Language->Language())},
    };
}

Task<ContentQuery> ContentQueries::CreateAsync(
    ContentEndpoint endpoint, Dict<QString> variables, CancellationToken cancellation
) {
    Dict<QString> all = co_await CreateDefaultVariables(ApiVersionFor(endpoint), cancellation);
    for (const auto& variable : variables)
        all[variable.Name] = variable.Value.isNull() ? QString("") : variable.Value;
    co_return ContentQuery{(needs_.Rest.Get()->*endpoint.Entry)->QueryId, RestQuery{std::move(all)}};
}

Task<ContentQuery> ContentQueries::CreateAsync(
    PersonalizedEndpoint endpoint,
    Dict<QString> variables,
    Ref<BookmarkUpsert> lastBookmark,
    CancellationToken cancellation
) {
    if (lastBookmark) {
        variables["contentId"] = lastBookmark->ContentId;
        variables["mediaId"] = lastBookmark->MediaId;
        variables["playhead"] = QString::number(lastBookmark->PlayheadInSeconds);
        variables["occurredOn"] = QString::number(lastBookmark->OccurredOn);
    }
    const ContentEndpoint& chosen = lastBookmark ? endpoint.WithBookmark : endpoint.Plain;
    co_return co_await CreateAsync(chosen, std::move(variables), std::move(cancellation));
}

Task<ContentQuery> ContentQueries::CreateSetAsync(
    QString setId, QString setType, int page, int pageSize, CancellationToken cancellation
) {
    const std::pair<QString, const char*> versions[] = {
        {needs_.Content->BecauseYouSetKey, "becauseYouSetApiVersion"},
        {needs_.Content->CuratedSetKey, "curatedSetApiVersion"},
        {needs_.Content->PersonalizedCuratedSetKey, "personalizedCuratedSetApiVersion"},
        {needs_.Content->RecommendationSetKey, "recommendedSetApiVersion"},
        {needs_.Content->TrendingSetKey, "trendingSetApiVersion"},
        {needs_.Content->WatchListSetKey, "watchlistSetApiVersion"},
    };
    ContentEndpoint endpoint{&RestConfiguration::SetBySetId, nullptr};
    for (const auto& [type, versionKey] : versions)
        if (!endpoint.VersionKey && setType.compare(type, Qt::CaseInsensitive) == 0)
            endpoint.VersionKey = versionKey;
    Dict<QString> variables{
        {"setId", setId},
        {"setType", setType},
        {"page", QString::number(page)},
        {"pageSize", QString::number(pageSize)},
    };
    co_return co_await CreateAsync(endpoint, std::move(variables), std::move(cancellation));
}

// ---- Stored documents

Query ContentQueries::CreateDocument(const QString& document, Dict<Json> variables, const QString& name)
    const {
    const Ref<Config::GraphQlQueryConfiguration>* found = needs_.GraphQl->QueryOverrides.Find(name);
    const auto other = found && *found ? *found : New<Config::GraphQlQueryConfiguration>();
    for (const auto& variable : other->Variables)
        variables[variable.Name] = variable.Value;
    const QString text = IsBlank(other->Query) ? document : other->Query;
    const TimeSpan lifetime = other->QueryResultsTtl.value_or(needs_.GraphQl->DefaultQueryResultsTtl);
    if (other->IsPersistedQuery.value_or(true))
        return {lifetime, GraphQlPersistedQuery{.QueryId = text, .Variables = std::move(variables)}};
    return {lifetime, GraphQlQuery{.Query = text, .Variables = std::move(variables)}};
}

Query ContentQueries::CreateSuggestedTerms(const QString& searchTerm) const {
    return CreateDocument(
        "core/suggest",
        {{"prefix", searchTerm}, {"preferredLanguage", GetPryxLanguageTag(needs_.Language->Language())}},
        "GetSearchSuggestedTermsQuery"
    );
}

Query ContentQueries::CreateDictionaries(
    const List<Ref<ResourceDictionaryQuery>>& dictionaries, const QString& platform, const QString& language
) const {
    Json wanted = Json::Array();
    for (const auto& dictionary : dictionaries)
        wanted.Add(ToJson(*dictionary));
    return CreateDocument(
        "core/Dictionaries",
        {{"dictionary", wanted}, {"preferredLanguage", language}, {"platform", platform}},
        "GetDictionariesQuery"
    );
}

} // namespace Pryx::Logic
