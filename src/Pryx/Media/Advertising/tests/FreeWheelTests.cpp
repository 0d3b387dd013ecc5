#include "Documents.h"
#include "Platform/Streaming/LoopbackServer.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Mutation.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Media/Advertising/FreeWheel/FreeWheelAddIn.h"
#include "Pryx/Media/Advertising/FreeWheel/FreeWheelExtensions.h"
#include "Pryx/Media/Advertising/FreeWheel/FreeWheelFactory.h"
#include "Pryx/Media/Advertising/FreeWheel/VastConverter.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/Media/MediaPlayerAdapter.h"
#include "Pryx/Media/tests/ScriptedPlayer.h"

#include <QLocale>

using namespace Pryx::Media;
using namespace Advertising;
using namespace FreeWheel;
using namespace Testing;

namespace {
// Real requests, which a test can wait for.
class WatchedClient final : public Object, public System::IHttpClient {
public:
    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until until
    ) override {
        const auto sent = client_->Send(request, cancellation, until);
        UnderWay.push_back(Settle(sent));
        return sent;
    }

    std::vector<AnyTask> UnderWay;

private:
    Ref<System::IHttpClient> client_ = System::MakeHttpClient();
};

class FreeWheel_ : public testing::Test {
protected:
    // With "http://ads/" leading to the server of the test.
    QByteArray Localize(QByteArray text) const {
        return text.replace("http://ads/", server_->Url("").toEncoded());
    }

    Ref<FWAdResponse> ReadResponse() const {
        return FreeWheelFactory::CreateFromSmartXml(Localize(ReadDocument("response")));
    }

    static List<Ref<FreeWheelAdvertisement>> AdsOf(const Ref<FWAdResponse>& response) {
        const auto slot = response->SiteSection->VideoPlayer->VideoAsset->AdSlots[0];
        return FreeWheelExtensions::GetAdResources(*response, slot, [](const auto& candidates) {
            return candidates.empty() ? nullptr : candidates[0];
        });
    }

    QString Arrived() { // since the last call, sorted: they go out side by side
        RunToEnd(NextTurn());
        RunToEnd(WhenAll(std::exchange(Http->UnderWay, {})));
        requests_.sort();
        return Joined(std::exchange(requests_, {}));
    }

    Ref<WatchedClient> Http = New<WatchedClient>();
    QHash<QString, QByteArray> Documents;

private:
    QStringList requests_;
    Ref<Streaming::LoopbackServer> server_ = New<Streaming::LoopbackServer>([this](QString path) {
        requests_ += path;
        const Completion<QByteArray> answer;
        if (path.startsWith("gone"))
            answer.Fail(Failure("Not found"));
        else
            answer.Set(Localize(Documents.value(path)));
        return answer.Task();
    });
};

struct Desktop final : Object, System::ILauncher, IScreenSaverManager {
    bool Open(const QUrl& address) override {
        Opened += address.toString();
        return true;
    }
    void DisableScreenSaver() override {}
    void EnableScreenSaver() override {}

    QStringList Opened;
};

// The real controller and controls, over a player whose media last a minute.
class FreeWheelAddIn_ : public FreeWheel_ {
protected:
    FreeWheelAddIn_() {
        const List<Ref<IMediaAddIns>> addIns{New<FreeWheelAddIn>(Http, Machine)};
        Controller->Configuration = New<MediaControllerConfiguration>(nullptr, addIns);
        Controller->Initialize(
            New<MediaPlayerAdapter>(Player), New<MediaPlayerElementAdapter>(&view_, Controls)
        );
    }

    ~FreeWheelAddIn_() override {
        Controller->Uninitialize();
        Arrived();
    }

    QString Play(List<Ref<MediaResource>> resources) {
        RunToEnd(Controller->LoadMediaAsync(New<MediaPlaylist>(resources)));
        Player->Opened.Raise();
        return Arrived();
    }

    QString PassBy(std::initializer_list<int> seconds) {
        for (const int second : seconds)
            Player->ReportPosition(second * 1s);
        return Arrived().remove("?et=i&cn");
    }

    QString PlayToEnd() {
        Player->Ended.Raise();
        RunToEnd(NextTurn());
        Player->Opened.Raise();
        return Arrived().remove("?et=i&cn");
    }

    List<Ref<FreeWheelAdvertisement>> Ads = AdsOf(ReadResponse());
    Ref<Desktop> Machine = New<Desktop>();
    Ref<ScriptedPlayer> Player = New<ScriptedPlayer>();
    Ref<PlayerTransportControls> Controls = New<PlayerTransportControls>();
    Ref<MediaController> Controller =
        New<MediaController>(New<Pryx::Config::MediaConfiguration>(), Http, Machine);

private:
    Streaming::VideoView view_;
};
} // namespace

TEST_F(FreeWheel_, AResponseIsReadAndWhatIsWrongKeepsItsDefault) {
    const QLocale before;
    QLocale::setDefault(QLocale::German);
    const auto response = ReadResponse();
    QLocale::setDefault(before);

    EXPECT_TRUE(response->Version == "1" && !response->NetworkId && response->CustomId.isEmpty());
    EXPECT_EQ(response->RendererManifest + response->RendererManifestVersion, "a<b>7");
    EXPECT_EQ(response->Visitor->CustomId + response->Visitor->State->Name, "firstn");
    EXPECT_TRUE(response->Visitor->HttpHeaders[0]->Value.isNull());
    auto value = [](const Ref<FWParameter>& parameter) {
        return parameter->Value.isNull() ? "-" : parameter->Value;
    };
    EXPECT_EQ(Joined(response->Parameters, value), "a text - -");
    EXPECT_TRUE(response->Errors[0]->Severity == "WARN" && response->Errors[0]->Context.isNull());

    const auto ad = response->Ads[0];
    EXPECT_TRUE(ad->BundleId == 0 && !ad->NoLoad && ad->NoPreload);
    EXPECT_EQ(ad->Creatives[0]->BaseUnit, FWBaseUnit::video_click_to_content);
    EXPECT_EQ(ad->Creatives[0]->Duration, 30500ms);
    EXPECT_EQ(int(ad->Creatives[0]->CreativeRenditions[0]->Preference), 3);
    const auto rendition = ad->Creatives[0]->CreativeRenditions[1];
    EXPECT_TRUE(
        rendition->Preference == FWPreference::BiasAgainst && rendition->CreativeApi == FWCreativeApi::vpaid
    );
    EXPECT_TRUE(rendition->Asset->Bytes == 1200 && rendition->OtherAssets[0]->Name == "logo");

    const auto banner = response->SiteSection->AdSlots[0];
    EXPECT_TRUE(banner->Width == 300 && !banner->Height);
    const auto slot = response->SiteSection->VideoPlayer->VideoAsset->AdSlots[0];
    EXPECT_TRUE(
        slot->TimePosition == 30500ms && slot->MaxSlotDuration == 0s && slot->TimePositionSequence == 2
    );
    EXPECT_EQ(slot->SelectedAds[0]->CompanionAds[0]->FallbackAds[0]->AdId, "deep");
    EXPECT_EQ(
        slot->SelectedAds[0]->EventCallbacks[2]->GetUrls(), QStringList({Localize("http://ads/click"), ""})
    );
}

TEST_F(FreeWheel_, WhatIsNoResponseFails) {
    const QByteArray endless = ReadDocument("response").replace("duration=\"30.5\"", "duration=\"1e300\"");
    for (const QByteArray& document : QByteArrayList{"<AdResponse/>", "<adResponse xmlns='urn:x'/>", endless})
        EXPECT_THROW(FreeWheelFactory::CreateFromSmartXml(document), ArgumentFailure);
    EXPECT_THROW(FreeWheelFactory::CreateFromSmartXml("<adResponse>"), XmlFailure);
}

TEST_F(FreeWheel_, DamagedResponsesAreReadOrFail) {
    ForEachMutation(ReadDocument("response"), [](const QByteArray& damaged) {
        try {
            FreeWheelFactory::CreateFromSmartXml(damaged);
        } catch (const Failure& failure) {
            EXPECT_NE(QString(failure.Name()), "NullReference") << damaged.data();
        }
    });
}

TEST_F(FreeWheel_, ReferencesThatLeadToARenditionBecomeResources) {
    const auto ads = AdsOf(ReadResponse());
    auto source = [](const auto& ad) { return '<' + ad->SourceUri.toString() + '>'; };
    EXPECT_EQ(Joined(ads, source), "<http://films/tea.mp4> <> <http://films/tea.mp4>"); // never a local file
    EXPECT_EQ(ads[0]->Duration(), 30500ms);
}

TEST_F(FreeWheel_, VastReferencesAreReplacedByTheirMediaFiles) {
    Documents = {
        {"inline", ReadDocument("inline")}, {"wrapper", ReadDocument("wrapper")}, {"empty", "<VAST/>"}
    };
    Documents["circle"] = ReadDocument("wrapper").replace("ads/inline", "ads/circle");
    Documents["half"] = ReadDocument("inline").replace("http://films/sd.m3u8", "");
    const auto creative = New<FWCreative>();
    for (const char* url :
         {"http://ads/gone",
          "relative",
          "file:///etc/passwd",
          "http://ads/empty",
          "http://ads/circle",
          "http://ads/wrapper",
          "http://ads/half",
          ""}) {
        const auto rendition = creative->CreativeRenditions.Add(New<FWCreativeRendition>());
        rendition->Id = *url ? QUrl(url).fileName() : "plain";
        rendition->AdReplicaId = "7";
        rendition->WrapperType = *url ? "external/vast-2" : "";
        rendition->WrapperUrl = Localize(url);
    }

    const CancellationSource cancellation;
    const auto cancelled = VastConverter::ImportVastAsync(Http, creative, cancellation.Token());
    cancellation.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(cancelled));
    EXPECT_EQ(creative->CreativeRenditions.size(), 8u);

    RunToEnd(VastConverter::ImportVastAsync(Http, creative));
    ASSERT_EQ(Joined(creative->CreativeRenditions, &FWCreativeRendition::Id), "plain wrapper wrapper half");
    const auto hd = creative->CreativeRenditions[1];
    EXPECT_TRUE(
        hd->AdReplicaId == "7" && hd->Width == 1280 && hd->Height == 720 && hd->WrapperType.isEmpty()
    );
    const FWAsset& asset = *hd->Asset;
    EXPECT_EQ(
        Joined(QStringList{asset.Id, asset.ContentType, asset.MimeType, asset.Url}),
        "hd avc1 video/mp4 HTTP://Films/hd.mp4"
    );
    EXPECT_EQ(asset.Bytes, 3'050'000); // 30.5 s at 800 kbit/s
    EXPECT_EQ(creative->CreativeRenditions[2]->Asset->Bytes, 0);
}

TEST_F(FreeWheel_, BeaconsArriveAtTheAdServer) {
    using enum FWCallbackType;
    struct Callback {
        FWCallbackType Type;
        QByteArray Url;
        QByteArrayList TrackingUrls;
    };
    const struct {
        std::vector<Callback> Callbacks; // all named "complete"
        const char* Arrived;
        bool Fails = false;
    } cases[] = {
        {{{Impression, "http://ads/a", {"", "http://ads/t?reid=0"}},
          {Impression, "http://ads/b"},
          {Generic, "http://ads/g"}},
         "a b t?reid=0"},
        {{{Click, "http://ads/a"}}, ""},
        {{{Generic, "http://ads/g", {"http://ads/t"}}}, "g?et=i&cn=complete t"},
        {{{Generic, "http://ads/g?"}}, "g?et=i&cn=complete"},
        {{{Generic, "http://ads/g?s=1"}}, "g?et=i&cn=complete&s=1"},
        {{{Impression, "http://ads/a?x=a%26b&REID=0&y="}}, "a?x=a%26b&REID=r1&y="},
        {{{Impression, "http://ads/a?x=a%20b&x=2&reid=r1"}}, "a?x=a%20b&x=2&reid=r1"},
        {{{Impression, "", {"http://ads/t"}}}, "t"},
        {{{Impression, "http://ads/gone", {"http://ads/t"}}}, "gone t", true},
        {{{Impression, "http://ads/a", {"file:///etc/passwd"}}, {Impression, "http://ads/b"}}, "b", true},
    };
    const auto ad = AdsOf(ReadResponse())[0];
    for (const auto& test : cases) {
        ad->AdReference->EventCallbacks.Clear();
        for (const Callback& given : test.Callbacks) {
            const auto callback = ad->AdReference->EventCallbacks.Add(New<FWEventCallback>());
            callback->Name = "complete";
            callback->Type = given.Type;
            callback->Url = Localize(given.Url);
            for (const QByteArray& url : given.TrackingUrls)
                callback->TrackingUrls.Add(New<FWUrl>())->Value = Localize(url);
        }
        const bool hasFailed =
            Throws<Failure>(FreeWheelExtensions::TrackEventsAsync(Http, *ad, Impression, "complete"));
        EXPECT_EQ(hasFailed, test.Fails) << test.Arrived;
        EXPECT_EQ(Arrived(), test.Arrived);
    }
}

TEST_F(FreeWheel_, ABeaconNamesTheDeviceAndDoesNotWaitForABody) {
    CannedServer server;
    server.AnswerRaw("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nGIF");
    FWTemporalAdSlot slot;
    slot.EventCallbacks.Add(New<FWEventCallback>())->Url = server.Url().toString();
    RunToEnd(FreeWheelExtensions::TrackEventsAsync(Http, slot, FWCallbackType::Impression, ""));
    EXPECT_TRUE(server.Requests.value(0).contains(Pryx::Core::EnvironmentHelper::UserAgent().toUtf8()));
}

TEST_F(FreeWheelAddIn_, ABreakIsReportedOnceAndEachAdByItsQuarters) {
    const auto film = New<MediaResource>();
    film->SourceUri = QUrl("http://films/film.mp4");
    EXPECT_EQ(Play({Ads[0], Ads[1], Ads[2], film}), "slotImpression");
    EXPECT_EQ(PassBy({0, 1, 14}), "first=defaultImpression");
    EXPECT_EQ(PassBy({15}), "first=firstQuartile");
    EXPECT_EQ(PassBy({30, 45, 60}), "first=midPoint first=thirdQuartile");
    EXPECT_EQ(PlayToEnd(), "first=complete");

    EXPECT_EQ(PassBy({6, 36, 18, 37}), "second=defaultImpression second=midPoint"); // with seeks
    EXPECT_EQ(PlayToEnd(), "second=complete slotEnd");
    EXPECT_EQ(PassBy({0, 30}) + PlayToEnd(), "");
}

TEST_F(FreeWheelAddIn_, ABreakEndsHoweverItIsLeft) {
    const std::function<void()> ways[] = {
        [this] { Controller->UnloadMedia(); },
        [this] { Player->ReportFailure(std::make_exception_ptr(Failure("Broken"))); },
        [this] { Controller->Uninitialize(); },
    };
    for (const auto& leave : ways) {
        EXPECT_EQ(Play({Ads[0]}), "slotImpression");
        RunToEnd(Controller->ReloadMediaAsync());
        EXPECT_EQ(Arrived(), "");
        leave();
        EXPECT_EQ(Arrived(), "slotEnd");
        EXPECT_FALSE(Controls->MoreInfoCommand() || Controls->IsMoreInfoButtonVisible());
    }
}

TEST_F(FreeWheelAddIn_, TheButtonOpensOnlyPagesOfTheWebAndCountsTheClick) {
    Play({Ads[0], Ads[2]});
    const auto command = Controls->MoreInfoCommand();
    EXPECT_TRUE(Controls->IsMoreInfoButtonVisible());
    const auto click = command->ExecuteAsync();
    EXPECT_FALSE(command->CanExecute());
    RunToEnd(click);
    EXPECT_EQ(Arrived(), "click");

    const AlertLog alerts;
    Ads[0]->AdReference->EventCallbacks[1]->Url = "file:///usr/bin/xterm";
    RunToEnd(command->ExecuteAsync());
    EXPECT_EQ(Joined(Machine->Opened), "http://shop/tea");
    EXPECT_EQ(alerts.Lines.size(), 1);
    EXPECT_TRUE(command->CanExecute());

    PlayToEnd(); // the next has no page
    EXPECT_FALSE(Controls->IsMoreInfoButtonVisible() || Controls->MoreInfoCommand()->CanExecute());
}
