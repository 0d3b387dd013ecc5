#pragma once
// PageOfRows: what a page of rows needs, before answers that the test gives.

#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "Pryx/Logic/Content/tests/LocalCatalogue.h"
#include "Pryx/Logic/Shell/tests/FakeServices.h"

namespace Testing {

struct FakeProfiles : Object, IProfileService {
    Ref<Profile> Active = New<Profile>();

    FakeProfiles() { Active->ApplicationLanguage = "en"; }

    Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken) override { co_return Active; }
    Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken) override { co_return List{Active}; }
    Task<Ref<Session>> GetSessionAsync(CancellationToken) override { co_return New<Session>(); }
    Task<> SetActiveProfileAsync(Ref<Profile>, QString, CancellationToken) override { co_return; }
    Task<> ClearActiveProfileAsync(CancellationToken) override { co_return; }
    Task<> UpdateProfileAsync(Ref<Profile>, CancellationToken) override { co_return; }
    Task<> UpdateImaxPreferenceAsync(bool, CancellationToken) override { co_return; }
    Task<List<Ref<Profile>>> DeleteProfileAsync(Ref<Profile>, CancellationToken) override {
        co_return List{Active};
    }
    Task<bool> CheckIsProfileCreationProtectedAsync(CancellationToken) override { co_return false; }
    Task<Ref<Profile>> CreateProfileAsync(Ref<Profile> profile, CancellationToken) override {
        co_return profile;
    }
    Task<> UpdateProfilePinAsync(QString, QString, CancellationToken) override { co_return; }
    Task<> UpdateProfileMaturityRatingAsync(Ref<Profile>, QString, QString, CancellationToken) override {
        co_return;
    }
    Task<bool> EnableProfileAge21VerifiedAsync(CancellationToken) override { co_return true; }
    Task<> OnboardActiveProfileToLumraAsync(CancellationToken) override { co_return; }
    Ref<Profile> ActiveProfile() const override { return Active; }
};

struct PageOfRows {
    explicit PageOfRows(Ref<CannedApi> api = New<CannedApi>()) : Api(std::move(api)) {}

    // Rows "0", "1" and so on. Those at and after `firstReference` refer to a set that has to be fetched.
    static QByteArray Collection(int rows, int firstReference = 1000) {
        QStringList containers;
        for (int i = 0; i < rows; ++i)
            containers += i < firstReference
                ? QString(R"({"type": "ShelfContainer", "style": "editorial", "set": {"setId": "%1",
                      "type": "CuratedSet", "items": [{"type": "KavoVideo", "contentId": "of %1"}]}})")
                      .arg(i)
                : QString(R"({"type": "ShelfContainer", "style": "ContinueWatchingSet",
                      "set": {"type": "SetRef", "refId": "%1", "refType": "ContinueWatchingSet"}})")
                      .arg(i);
        return QString(R"({"data": {"Collection": {"collectionId": "c", "containers": [%1]}}})")
            .arg(containers.join(','))
            .toUtf8();
    }

    static QByteArray Set(const QString& id) {
        return QString(R"({"data": {"ContinueWatchingSet": {"setId": "%1", "type": "ContinueWatchingSet",
                           "items": [{"type": "KavoVideo", "contentId": "of %1"}]}}})")
            .arg(id)
            .toUtf8();
    }

    const Ref<CannedApi> Api;
    const LocalCatalogue Catalogue{Api};
    const FakeServices Services;
    const Ref<FakeProfiles> Profiles = New<FakeProfiles>();
    const Ref<RestoreCache> Kept = New<RestoreCache>();
    const Ref<CollectionServices> Collections = New<CollectionServices>(
        Services.Page,
        Catalogue.Service,
        Kept,
        Catalogue.Factory,
        Catalogue.Presenter->Layouts,
        Catalogue.Presenter->Pictures->Addresses(),
        New<ContentNavigation>(
            Services.Navigation,
            Catalogue.Presenter->Texts,
            Catalogue.Presenter->Pictures->Addresses(),
            Catalogue.Presenter->Layouts,
            Catalogue.Configuration->Content
        ),
        Catalogue.Configuration->Content,
        Catalogue.Viewer,
        Profiles,
        StringServices::Current().Pcon,
        StringServices::Current().Accessibility
    );
};

} // namespace Testing
