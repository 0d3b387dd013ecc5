#include "Documents.h"
#include "Platform/Testing/Mutation.h"
#include "Pryx/Media/Advertising/Vast/AdModelFactory.h"

using namespace Pryx::Media::Advertising;
using namespace Vast;
using namespace Testing;

namespace {
class Vast_ : public testing::Test {
protected:
    ~Vast_() override { AdModelFactory::FallbackAdPod = nullptr; }

    Task<Ref<AdDocumentPayload>> Load(
        QByteArray document, std::optional<int> depth = {}, bool multiple = true
    ) {
        auto fetch = [this](QUrl uri, CancellationToken) {
            Fetched += uri.fileName();
            const Completion<QByteArray> answer;
            if (Documents.contains(uri.fileName()))
                answer.Set(Documents[uri.fileName()]);
            else if (uri.fileName() != "silent")
                answer.Fail(Failure("Not found"));
            return answer.Task();
        };
        return AdModelFactory::LoadAsync(document, depth, multiple, fetch, Cancellation.Token());
    }

    Ref<Ad> FirstAd(const QByteArray& document) { return RunToEnd(Load(document))->AdPods[0]->Ads[0]; }

    // The ids of the ads as "[a b][c]", or the name of the failure.
    static QString Pods(Task<Ref<AdDocumentPayload>> load) {
        if (const Caught failure = RunToEnd(Settle(load)).Failure)
            return failure->Name();
        QString pods;
        for (const Ref<AdPod>& pod : RunToEnd(load)->AdPods)
            pods += '[' + Joined(pod->Ads, &Ad::Id) + ']';
        return pods;
    }

    static QByteArray Root(const QByteArray& ads) { return "<VAST>" + ads + "</VAST>"; }
    static QByteArray Inline(const QByteArray& attributes, const QByteArray& content = {}) {
        return "<Ad " + attributes + "><InLine>" + content + "</InLine></Ad>";
    }
    static QByteArray WithCreative(const QByteArray& creative) {
        return Root(Inline("id='a'", "<Creatives><Creative>" + creative + "</Creative></Creatives>"));
    }
    static QByteArray Wrapper(const QByteArray& uri, const QByteArray& attributes = {}) {
        return "<Ad><Wrapper " + attributes + "><VASTAdTagURI>" + uri + "</VASTAdTagURI></Wrapper></Ad>";
    }

    QHash<QString, QByteArray> Documents{
        {"inline", ReadDocument("inline")}, {"wrapper", ReadDocument("wrapper")}
    };
    QStringList Fetched;
    CancellationSource Cancellation;
};
} // namespace

TEST(FlexibleOffset, IsAShareOrATime) {
    const std::pair<const char*, std::optional<FlexibleOffset>> cases[] = {
        {" 12.5 %", FlexibleOffset::FromPercent(0.125)},
        {"00:00:05.500", FlexibleOffset::FromTimeSpan(5500ms)},
        {"-1.02:03", FlexibleOffset::FromTimeSpan(-(26h + 3min))},
        {"5", FlexibleOffset::FromTimeSpan(5 * 24h)},
        {"%", {}},
        {"nan%", {}},
        {"00:61:00", {}},
        {"5 seconds", {}},
        {"", {}},
    };
    for (const auto& [text, offset] : cases)
        EXPECT_EQ(FlexibleOffset::Parse(text), offset) << text;
}

TEST_F(Vast_, AnInlineAdIsRead) {
    const auto payload = RunToEnd(Load(Documents["inline"]));
    EXPECT_EQ(payload->Version + ' ' + payload->Error, "3.0 http://ads/nothing");
    const auto ad = payload->AdPods[0]->Ads[0];
    EXPECT_EQ(ad->Title, "Tea & cake");
    EXPECT_TRUE(ad->Description.isNull());
    EXPECT_EQ(ad->AdSystem->Value + ad->AdSystem->Version, "Kettle4");
    EXPECT_EQ(ad->Pricing->Model, PricingModel::Cpm);
    EXPECT_EQ(ad->Pricing->Value, 1.5);
    EXPECT_EQ(Joined(ad->Impressions), "inline-seen ");
    EXPECT_EQ(ad->Extensions[0]->Type + ad->Extensions[0]->Value, "geoDE");
    ASSERT_EQ(ad->Creatives.size(), 4u);

    const auto linear = ad->Creatives[0].As<CreativeLinear>();
    EXPECT_EQ(linear->Id + linear->AdId, "filmA1");
    EXPECT_EQ(linear->Duration, 30500ms);
    EXPECT_EQ(linear->SkipOffset, FlexibleOffset::FromPercent(0.25));
    EXPECT_EQ(linear->AdParameters, "é🍵B€&what;&lt;");
    EXPECT_EQ(Joined(linear->TrackingEvents, &TrackingEvent::Value), "inline-start inline-progress");
    EXPECT_FALSE(linear->TrackingEvents[0]->Offset);
    EXPECT_EQ(linear->TrackingEvents[1]->Offset, FlexibleOffset::FromTimeSpan(5s));
    EXPECT_EQ(linear->ClickThrough->Url.toEncoded(), "http://shop/Tea?at=%25%25TIME%25%25&to=a%26b");
    EXPECT_EQ(Joined(linear->CustomClick, &AbsoluteUri::OriginalString), "app:tea");
    const auto icon = linear->Icons[0];
    EXPECT_TRUE(icon->Item.As<StaticResource>() && icon->Width == 16 && !icon->Height && icon->Offset == 2s);
    EXPECT_EQ(icon->ClickTracking[0] + icon->ViewTracking[0], "icon-clickicon-seen");
    const auto hd = linear->MediaFiles[0], sd = linear->MediaFiles[1];
    EXPECT_TRUE(hd->Width == 1280 && hd->Height == 720 && hd->Bitrate == 800 && hd->Scalable == true);
    EXPECT_EQ(hd->Delivery, MediaFileDelivery::Progressive);
    EXPECT_TRUE(!sd->Bitrate && sd->MaxBitrate == 0 && sd->Scalable == false && sd->Id.isNull());

    const auto companions =
        AdModelFactory::FindMatchingCreative(CreativeCompanions(), *ad).As<CreativeCompanions>();
    EXPECT_EQ(companions->Required, CompanionAdsRequired::Any);
    EXPECT_EQ(Joined(companions->Companions, &Companion::Content), "http://ads/banner.gif <p>");
    EXPECT_EQ(Joined(companions->Companions, &Companion::MimeType), "image/gif ");
    EXPECT_EQ(Joined(companions->Companions[0]->ViewTracking), "banner-seen");
    const auto bare = AdModelFactory::CreateCompanionsFromVast("<Any><Companion/></Any>")->Companions[0];
    EXPECT_EQ(bare->Width, 0);
    EXPECT_THROW(bare->Content(), NotImplemented);
}

TEST_F(Vast_, AdsWithASequenceAreOnePodAndTheOthersTheNext) {
    const QByteArray document = Root(
        Inline("id='alone'") + Inline("id='two' sequence='2'") + Inline("id='one' sequence='1'") + "<Ad/>" +
        Inline("id='word' sequence='x'") + Inline("id='empty' sequence=''")
    );
    EXPECT_EQ(Pods(Load(document)), "[word empty one two][alone]");
    EXPECT_EQ(Pods(Load(document, {}, false)), "[empty][alone]");
    EXPECT_EQ(Pods(Load("<VAST/>")), "");
}

TEST_F(Vast_, WhatIsWrongFailsTheRead) {
    auto withFile = [](const QByteArray& attributes) {
        return WithCreative("<Linear><MediaFiles><MediaFile " + attributes + "/></MediaFiles></Linear>");
    };
    QByteArray laughs = "<!DOCTYPE VAST [<!ENTITY e0 'ha'>";
    for (int i = 1; i < 12; ++i)
        laughs +=
            QString("<!ENTITY e%1 '%2'>").arg(i).arg(QString("&e%1;").arg(i - 1).repeated(10)).toLatin1();
    QByteArray attributes;
    for (int i = 0; i < 20'000; ++i)
        attributes += " a" + QByteArray::number(i) + " = ''";
    const std::pair<QByteArray, const char*> cases[] = {
        {"", "XmlFailure"},
        {"<VAST><Ad>", "XmlFailure"},
        {"<VAST/><VAST/>", "XmlFailure"},
        {laughs + "]>" + Root("&e11;"), "XmlFailure"},
        {laughs + "<!ATTLIST VAST version CDATA '&e11;'>]><VAST/>", "XmlFailure"},
        {laughs + "]>" + Root(QByteArray("&e3;").repeated(100'000)), "XmlFailure"}, // each within Qt's limit
        {"<!DOCTYPE VAST SYSTEM 'file:///etc/passwd'>" + Root("&root;"), "XmlFailure"},
        {Root(QByteArray("<a>").repeated(200'000) + QByteArray("</a>").repeated(200'000)), "XmlFailure"},
        {Root(QByteArray(5 << 20, ' ')), "XmlFailure"},
        {"<VAST" + attributes + "/>", "XmlFailure"},
        {"<vast/>", "NotImplemented"},
        {"<VAST xmlns='urn:other'/>", "NotImplemented"},
        {"<VideoAdServingTemplate>" + Inline("") + "</VideoAdServingTemplate>", "NotImplemented"},
        {Root(Inline("", "<Survey>/relative</Survey>")), "UriFormatFailure"},
        {Root(Wrapper("http://")), "UriFormatFailure"},
        {Root(Inline("", "<Pricing>1</Pricing>")), "VastFormatFailure"},
        {Root(Inline("", "<Pricing model='cpc'>1,5</Pricing>")), "VastFormatFailure"},
        {WithCreative("<CompanionAds required=''/>"), "VastFormatFailure"},
        {withFile(""), "VastFormatFailure"},
        {withFile("delivery='1' width='1.0'"), "VastFormatFailure"},
        {withFile("delivery='1' scalable='yes'"), "VastFormatFailure"},
        {withFile("delivery='1'"), "[a]"},
    };
    for (const auto& [document, result] : cases)
        EXPECT_EQ(Pods(Load(document)), result) << document.right(120).data();
}

TEST_F(Vast_, WrappersOfEveryVersionAddToTheAdThatTheyLeadTo) {
    const auto ad = FirstAd(ReadDocument("wrapper1"));
    EXPECT_EQ(Joined(Fetched), "wrapper inline");
    EXPECT_EQ(Joined(ad->Impressions), "inline-seen  wrapper-seen");
    EXPECT_EQ(Joined(ad->Errors), "inline-error wrapper-error old-error");

    const auto linear = ad->Creatives[0].As<CreativeLinear>();
    EXPECT_EQ(
        Joined(linear->TrackingEvents, &TrackingEvent::Value),
        "inline-start inline-progress wrapper-complete old-mute"
    );
    EXPECT_EQ(Joined(linear->ClickTracking), "inline-click wrapper-click");
    EXPECT_EQ(Joined(linear->Icons, &Icon::Program), "Choices Why");
    EXPECT_EQ(linear->ClickThrough->OriginalString, "http://shop/old");
    EXPECT_TRUE(linear->Id == "film" && linear->Duration == 30500ms && linear->SkipOffset);
    EXPECT_TRUE(ad->Creatives[3].As<CreativeLinear>()->TrackingEvents.empty()); // the wrappers have only one

    EXPECT_EQ(
        Joined(ad->Creatives[1].As<CreativeCompanions>()->Companions, &Companion::Content),
        "http://ads/banner.gif <p> http://ads/wrapper.html"
    );
    const auto overlays = ad->Creatives[2].As<CreativeNonLinears>();
    EXPECT_EQ(Joined(overlays->TrackingEvents, &TrackingEvent::Value), "wrapper-expand");
    EXPECT_EQ(Joined(overlays->NonLinears[0]->ClickTracking), "overlay-click wrapper-overlay-click");
}

TEST_F(Vast_, AWrappersCompanionWithoutAPictureOnlyTracks) {
    const auto ad = FirstAd(Documents["wrapper"].replace(
        "<IFrameResource>http://ads/wrapper.html</IFrameResource>",
        "<TrackingEvents><Tracking event='creativeView'>too</Tracking></TrackingEvents>"
    ));
    auto views = [](const Ref<Companion>& companion) { return Joined(companion->ViewTracking) + ';'; };
    EXPECT_EQ(Joined(ad->Creatives[1].As<CreativeCompanions>()->Companions, views), "banner-seen too; too;");
}

TEST_F(Vast_, WrappersAreFollowedAsFarAsAllowed) {
    Documents["pod"] =
        Root(Inline("id='alone'") + Inline("id='1' sequence='1'") + Inline("id='2' sequence='2'"));
    Documents["broken"] = "<VAST>";
    const QByteArray further = "followAdditionalWrappers='true'";
    const struct {
        QByteArray Ads;
        std::optional<int> Depth;
        const char* Pods;
        const char* Fetched;
    } cases[] = {
        {Wrapper("http://ads/inline"), 0, "[]", ""},
        {Wrapper("http://ads/inline"), 1, "[tea]", "inline"},
        {Wrapper("http://ads/wrapper"), {}, "[]", "wrapper"},
        {Wrapper("http://ads/wrapper", further), 1, "[]", "wrapper"},
        {Wrapper("http://ads/wrapper", further), 2, "[tea]", "wrapper inline"},
        {Wrapper("http://ads/pod"), {}, "[alone]", "pod"},
        {Wrapper("http://ads/pod", "allowMultipleAds='True'"), {}, "[1 2]", "pod"},
        {Wrapper("http://ads/gone") + Wrapper("http://ads/broken") + Inline("id='a'"),
         {},
         "[a]",
         "gone broken"},
        {Wrapper("file:///inline") + Wrapper("data:,inline"), {}, "[]", ""},
    };
    for (const auto& test : cases) {
        Fetched.clear();
        EXPECT_EQ(Pods(Load(Root(test.Ads), test.Depth)), test.Pods) << test.Ads.data();
        EXPECT_EQ(Joined(Fetched), test.Fetched) << test.Ads.data();
    }
}

TEST_F(Vast_, CirclesOfWrappersEnd) {
    const QByteArray toItself = Wrapper("http://ads/wrapper", "followAdditionalWrappers='true'");
    const struct {
        QByteArray Document;
        std::optional<int> Depth;
        const char* Pods;
        int Fetches;
    } cases[] = {
        {Root(toItself), {}, "[]", AdModelFactory::MaxChainLength},
        {Root(toItself), 1'000'000, "[]", AdModelFactory::MaxWrappers},
        {Root(toItself.repeated(20)), {}, "[]", AdModelFactory::MaxWrappers},
        {ReadDocument("wrapper1"), {}, "TooManyWrappersFailure", AdModelFactory::MaxChainLength},
    };
    for (const auto& test : cases) {
        Fetched.clear();
        Documents["wrapper"] = test.Document;
        EXPECT_EQ(Pods(Load(test.Document, test.Depth)), test.Pods);
        EXPECT_EQ(Fetched.size(), test.Fetches);
    }
}

TEST_F(Vast_, AWrapperCannotMultiplyItsBeaconsWithoutBound) {
    const QByteArray impressions = QByteArray("<Impression/>").repeated(3000);
    const QByteArray wrapper =
        Root(Wrapper("http://ads/inline").replace("</Wrapper>", impressions + "</Wrapper>"));
    EXPECT_EQ(Pods(Load(wrapper)), "[tea]");
    Documents["inline"] = Root(Inline("").repeated(3000));
    EXPECT_EQ(Pods(Load(wrapper)), "WrappersTooLargeFailure");
}

TEST_F(Vast_, FallbackAdsCarryOnlyTheBeaconsOfThisRead) {
    AdModelFactory::FallbackAdPod = RunToEnd(Load(WithCreative("<Linear/>")))->AdPods[0];
    Documents["inline"] = "<VAST/>";
    for (int read = 0; read < 2; ++read) {
        const auto ad = FirstAd(Documents["wrapper"]);
        const auto linear = ad->Creatives[0].As<CreativeLinear>();
        EXPECT_EQ(Joined(ad->Impressions), "wrapper-seen");
        EXPECT_EQ(Joined(linear->ClickTracking), "wrapper-click");
        EXPECT_TRUE(linear->AdParameters == "wrapper-parameters" && linear->Duration == 1s); // it has none
    }
    EXPECT_EQ(Pods(Load(Root(Wrapper("http://ads/inline")))), "[]"); // does not ask for them
}

TEST_F(Vast_, CancellingEndsTheWholeChain) {
    Documents["wrapper"] = Root(Wrapper("http://ads/silent") + Wrapper("http://ads/inline"));
    const auto load = Load(Root(Wrapper("http://ads/wrapper", "followAdditionalWrappers='true'")));
    Cancellation.Cancel();
    EXPECT_EQ(Pods(load), "Cancelled");
    EXPECT_EQ(Joined(Fetched), "wrapper silent");
}

TEST_F(Vast_, DamagedDocumentsAreReadOrFail) {
    for (const char* name : {"inline", "wrapper", "wrapper1"})
        ForEachMutation(ReadDocument(name), [this](const QByteArray& damaged) {
            EXPECT_NE(Pods(Load(damaged)), "NullReference") << damaged.data();
        });
}
