/*
 * Wires the services of a collection page to one canned API and makes the JSON replies that a test
 * can hand out through it. The catalogue is built on Api, and Collections takes its content
 * service, factory, layouts and configuration from that catalogue, so an answer set on Api later
 * still reaches a page made from Collections. The two static functions share one naming scheme:
 * the row or set "3" holds a single video "of 3".
 */
#pragma once
// PageOfRows: what a page of rows needs, before answers that the test gives.

#include "FakeProfiles.h"
#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "Pryx/Testing/FakeServices.h"
#include "Pryx/Testing/LocalCatalogue.h"

namespace Testing {

using Pryx::Logic::FakeProfiles;

struct PageOfRows {
    // The default argument is evaluated anew for each object, so two fixtures share an API only
    // when one is passed in.
    explicit PageOfRows(Ref<CannedApi> api = New<CannedApi>()) : Api(std::move(api)) {}

    // Rows "0", "1" and so on. Those at and after `firstReference` refer to a set that has to be fetched.
    static QByteArray Collection(int rows, int firstReference = 1000) {
        // With rows 3 and firstReference 2, rows "0" and "1" carry their sets and row "2" only a
        // SetRef with refId "2". No rows give an empty list.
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

    // Members are initialised in the order they are declared: Api must stay above Catalogue, and
    // Collections below all that it reads.
    const Ref<CannedApi> Api;
    const LocalCatalogue Catalogue{Api};
    const FakeServices Services;
    const Ref<FakeProfiles> Profiles = New<FakeProfiles>();
    const Ref<RestoreCache> Kept = New<RestoreCache>();
    const Ref<CollectionServices> Collections = New<CollectionServices>(CollectionServices::Needs{
        .Page = Services.Page,
        .ContentService = Catalogue.Service,
        .CachingService = Kept,
        .ContainerFactory = Catalogue.Factory,
        .PageLayouts = Catalogue.Presenter->Layouts,
        .ImageAddresses = Catalogue.Presenter->Pictures->Addresses(),
        .ContentNavigation = New<ContentNavigation>(ContentNavigation::Needs{
            .Navigation = Services.Navigation,
            .Texts = Catalogue.Presenter->Texts,
            .Addresses = Catalogue.Presenter->Pictures->Addresses(),
            .Layouts = Catalogue.Presenter->Layouts,
            .Content = Catalogue.Configuration->Content,
        }),
        .ContentConfiguration = Catalogue.Configuration->Content,
        .LiveNowService = Catalogue.Viewer,
        .Connectivity = System::MakeMachine().Connectivity,
        .ProfileService = Profiles,
        .PconStringService = StringServices::Current().Pcon,
        .AccessibilityStringService = StringServices::Current().Accessibility,
    });
};

} // namespace Testing
