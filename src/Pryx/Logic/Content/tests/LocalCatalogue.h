#pragma once
// LocalCatalogue: the content service with everything that it needs, before a service on this machine or
// before answers that the test gives.

#include "LocalService/Server.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Content/ContainerFactory.h"

namespace Pryx::Logic {

// Answers from a function, and keeps what was asked.
struct CannedApi : Object, IContentApi {
    std::function<QByteArray(const ContentQuery&)> Answer = [](auto&) { return "{}"; };
    std::vector<ContentQuery> Asked;
    std::vector<SearchOverrides> Overrides;

    Task<QByteArray> QueryAsync(ContentQuery query, SearchOverrides overrides, CancellationToken) override {
        Asked.push_back(query);
        Overrides.push_back(overrides);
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
        return ApiVersions.Find(key) ? ApiVersions.At(key) : QString("Config");
    }
    std::optional<DateTime> ActiveDate() const override { return Date; }
    void SetActiveDate(const std::optional<DateTime>& date) override { Date = date; }
    Ref<BookmarkUpsert> Get() const override { return LastBookmark; }
    Task<Dict<Ref<LiveNowAiring>>> GetLiveNowAsync(CancellationToken) override {
        co_return Dict<Ref<LiveNowAiring>>();
    }
    void MergeContentWithLiveNowData(const List<Ref<KavoAsset>>&, const Dict<Ref<LiveNowAiring>>&) override {}
};

// Sends queries to the service on this machine, as the demo account.
class LocalApi : public Object, public IContentApi {
public:
    LocalApi();
    Task<QByteArray> QueryAsync(ContentQuery query, SearchOverrides, CancellationToken cancellation) override;

private:
    Task<QByteArray> SendAsync(QByteArray method, QString path, QByteArray body);
    Json Ask(const QString& operation, const Json& input);

    Ref<LocalService::Server> server_;
    Ref<System::IHttpClient> http_;
    QString token_;
};

struct LocalCatalogue {
    explicit LocalCatalogue(Ref<IContentApi> api);

    Ref<Config::Configuration> Configuration = New<Config::Configuration>();
    Ref<LocalViewer> Viewer = New<LocalViewer>();
    Ref<System::IFolder> Folder = System::MakeFolder();
    Ref<IContentApi> Api;
    Ref<ContentService> Service;
    Ref<TilePresenter> Presenter;
    Ref<RatingsService> Ratings;
    Ref<ContentAssetContainerFactory> Factory;
};

} // namespace Pryx::Logic
