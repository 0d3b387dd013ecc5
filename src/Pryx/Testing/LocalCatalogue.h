/*
 * Offers two content sources and a catalogue that works on either. CannedApi answers from a
 * function that the test sets; LocalApi passes queries through a signed-in session to a server
 * that it owns. LocalCatalogue takes one of them and makes the services above it, sharing one
 * LocalViewer whose fields steer them. Its parts are public, so a test can work with a single
 * layer or go through RowsOf.
 */
#pragma once
// LocalCatalogue: the content service with everything that it needs, before a service on this machine or
// before answers that the test gives.

#include "Kest/Sdk/SdkSession.h"
#include "LocalService/Server/Server.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainerFactory.h"

namespace Pryx::Logic {

// Answers from a function, and keeps what was asked.
struct CannedApi : Object, IContentApi {
    // Until a test replaces it, each query gets an empty JSON object.
    std::function<QByteArray(const ContentQuery&)> Answer = [](auto&) { return "{}"; };
    std::vector<ContentQuery> Asked;

    Task<QByteArray> QueryAsync(ContentQuery query, CancellationToken) override {
        // Kept before Answer runs, so a query is recorded even if the function throws.
        Asked.push_back(query);
        co_return Answer(query);
    }
};

struct LocalViewer : Object, IContentViewer, IContentTestSettings, ILastBookmarkService, ILiveNowService {
    Ref<Session> Current = New<Session>();
    Ref<BookmarkUpsert> LastBookmark;
    Dict<QString> ApiVersions;
    std::optional<DateTime> Date;
    bool IsChild = false;

    Task<Ref<Session>> GetSessionAsync(CancellationToken) override { co_return Current; }
    bool IsInKidsMode() const override { return IsChild; }
    bool IsLiveAndUnratedContentEnabled() const override { return true; }
    bool IsBackgroundVideoEnabled() const override { return true; }
    QString ApiVersion(const QString& key) const override {
        // A key without an entry gives "Config"; if ApiVersions maps "x" to "5.1", "x" gives
        // "5.1".
        return ApiVersions.Find(key) ? ApiVersions.At(key) : QString("Config");
    }
    std::optional<DateTime> ActiveDate() const override { return Date; }
    void SetActiveDate(const std::optional<DateTime>& date) override { Date = date; }
    Ref<BookmarkUpsert> Get() const override { return LastBookmark; }
    void Clear() override { LastBookmark = nullptr; }
    Task<Dict<Ref<LiveNowAiring>>> GetLiveNowAsync(CancellationToken, TimeSpan) override {
        co_return Dict<Ref<LiveNowAiring>>();
    }
    void MergeContentWithLiveNowData(const List<Ref<KavoAsset>>&, const Dict<Ref<LiveNowAiring>>&) override {}
};

// Asks the service on this machine through the service client, as the demo account.
class LocalApi : public Object, public IContentApi {
public:
    LocalApi();

    // The reference is good only as long as this LocalApi lives.
    LocalService::Server& Server() { return *server_; }

    Task<QByteArray> QueryAsync(ContentQuery query, CancellationToken cancellation) override {
        return session_->Content->QueryAsync(std::move(query), std::move(cancellation));
    }

    const Ref<Kest::Sdk::SdkSession>& Session() const { return session_; }

private:
    // The order of these fields matters: the session is created with the address of machine_ and
    // the origin of server_. Members are destroyed in reverse, so session_ lets go before the two
    // that it relies on. A copy of Session should not outlive this object.
    Ref<LocalService::Server> server_ = New<LocalService::Server>();
    System::Machine machine_ = System::MakeMachine();
    Ref<Kest::Sdk::SdkSession> session_;
};

struct LocalCatalogue {
    explicit LocalCatalogue(Ref<IContentApi> api);

    List<Ref<ContentAssetContainer>> RowsOf(const QString& slug) const; // of a page that the service has

    Ref<Config::Configuration> Configuration = New<Config::Configuration>();
    Ref<LocalViewer> Viewer = New<LocalViewer>();
    Ref<JsonFileService> Files = New<JsonFileService>(System::MakeFolder());
    Ref<IContentApi> Api;
    Ref<ILocalizationService> Localization;
    Ref<ContentQueries> Queries;
    Ref<ContentService> Service;
    Ref<TilePresenter> Presenter;
    Ref<RatingsService> Ratings;
    Ref<ContentAssetContainerFactory> Factory;
};

} // namespace Pryx::Logic
