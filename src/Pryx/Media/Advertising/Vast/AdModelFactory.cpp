/*
 * Reads a VAST document and the documents its wrappers lead to, and returns pods of ads with the
 * wrappers' data merged in. The factory creates one VastRead, whose LoadAsync parses a document
 * and passes each ad to the loader for its version. An inline ad ends there; a wrapper goes
 * through FollowAsync back into LoadAsync with deeper Terms. The counters live in VastRead and
 * span this whole recursion, so its limits apply to the sum of all branches.
 */
#include "AdModelFactory.h"

#include "Pryx/Media/Advertising/Xml/XmlFields.h"
#include "Pryx/Media/Extensions/XmlExtensions.h"
#include "VastElements.h"
#include "WrapperMerge.h"

namespace Pryx::Media::Advertising::Vast {

using Extensions::GetBoolAttribute;

namespace {
using Elements = std::vector<const XmlElement*>;

// A merge can add each element of a wrapper to each element behind it. This many pairs are allowed in a read.
constexpr qint64 MaxMergedPairs = 5'000'000;

// How one document of a chain is read.
struct Terms {
    // A missing limit counts as 1 and permits the step. A limit of 2 becomes 1 and then 0, so a
    // chain can lead two documents further.
    bool MayFollow() const { return MaxRedirectDepth.value_or(1) >= 1; }

    Terms Deeper() const {
        // A missing limit stays missing, and then ChainLength is what ends the chain in
        // FollowAsync.
        const auto depth = MaxRedirectDepth ? std::optional(*MaxRedirectDepth - 1) : std::nullopt;
        return {depth, AllowMultipleAds, ChainLength + 1};
    }

    std::optional<int> MaxRedirectDepth;
    bool AllowMultipleAds = false;
    int ChainLength = 0; // the wrappers that have led to it
};

// The ads with a sequence, in its order, are one pod; all others are the next.
std::vector<Elements> GroupIntoPods(const XmlElement& root, bool allowMultipleAds) {
    std::vector<Elements> pods(2);
    for (const XmlElement* ad : root.Children(u"Ad")) {
        const QString sequence = ad->Attribute("sequence");
        // Unless several ads are allowed, those with a sequence are left out here, not moved to
        // the other pod.
        if (allowMultipleAds || sequence.isEmpty())
            pods[sequence.isNull() ? 1 : 0].push_back(ad);
    }
    // Stable, so equal numbers keep the order of the document. Text that is no number counts as 0:
    // the sequences 2, x, 1 come out as x, 1, 2.
    std::ranges::stable_sort(pods[0], {}, [](const XmlElement* ad) {
        return Xml::ToNullableInt(ad->Attribute("sequence")).value_or(0);
    });
    // Empty groups go, so the result may have no pods and pods[0] needs a test first.
    std::erase(pods, Elements());
    return pods;
}

// One read, with all the documents that it leads to.
class VastRead final : public Object {
public:
    VastRead(WrapperDelegate fetch, CancellationToken cancellation)
        : fetch_(std::move(fetch)),
          cancellation_(std::move(cancellation)) {}

    Task<Ref<AdDocumentPayload>> LoadAsync(QByteArray document, Terms terms) {
        ThrowIfCancelled(cancellation_);
        const XmlElement root = XmlElement::Parse(document);
        const bool isVast1 = root.Is(u"VideoAdServingTemplate");
        if (!isVast1 && !root.Is(u"VAST"))
            throw NotImplemented();

        // Counted before any wrapper is followed; the ad loaders use the growth of this sum to
        // measure what lay behind a wrapper.
        elementsRead_ += root.CountElements();
        const auto payload = New<AdDocumentPayload>();
        payload->Version = root.Attribute("version");
        if (!isVast1)
            payload->Error = root.Child(u"Error").Text();
        for (const Elements& elements : GroupIntoPods(root, isVast1 || terms.AllowMultipleAds)) {
            const Ref<AdPod> pod = payload->AdPods.Add(New<AdPod>());
            for (const XmlElement* element : elements) {
                const auto ads = isVast1 ? LoadVast1AdsAsync(element, terms) : LoadAdsAsync(element, terms);
                for (const Ref<Ad>& ad : co_await ads)
                    pod->Ads.Add(ad);
            }
        }
        co_return payload;
    }

private:
    Task<List<Ref<Ad>>> LoadAdsAsync(const XmlElement* element, Terms terms) {
        if (element->Child(u"InLine"))
            co_return List<Ref<Ad>>{LoadInlineAd(*element)};
        const XmlElement& wrapper = element->Child(u"Wrapper");
        const Ref<Ad> wrapperAd = LoadWrapperAd(wrapper);
        const auto uri = GetUriValue(wrapper.Child(u"VASTAdTagURI").Text());

        const qint64 readBefore = elementsRead_;
        Ref<AdPod> pod;
        if (uri && terms.MayFollow()) {
            Terms next = terms.Deeper();
            next.AllowMultipleAds = GetBoolAttribute(wrapper.Attributes(), "allowMultipleAds");
            // The next document is still read, but a depth of 0 stops the wrappers inside it from
            // being followed.
            if (!GetBoolAttribute(wrapper.Attributes(), "followAdditionalWrappers"))
                next.MaxRedirectDepth = 0;
            const auto followed = co_await Settle(FollowAsync(*uri, next));
            // An ordinary failure leaves the pod null, so the fallback below can apply. Awaiting
            // the finished work either gives its pod or throws the fatal failure or cancellation
            // again.
            if (!followed.Failure || followed.Failure.IsFatalOrCanceled())
                pod = co_await followed.Work;
        }
        if ((!pod || pod->Ads.empty()) && GetBoolAttribute(wrapper.Attributes(), "fallbackOnNoAd"))
            pod = AdModelFactory::FallbackAdPod;
        // A wrapper of 20 elements with 300 read behind it costs 6,000 pairs.
        co_return Wrap(*wrapperAd, pod, wrapper.CountElements() * (elementsRead_ - readBefore));
    }

    // Unlike in LoadAdsAsync, a failure behind the wrapper is not held back here but ends the
    // read.
    Task<List<Ref<Ad>>> LoadVast1AdsAsync(const XmlElement* element, Terms terms) {
        if (element->Child(u"InLine"))
            throw NotImplemented();
        const XmlElement& wrapper = element->Child(u"Wrapper");
        const Ref<Ad> wrapperAd = LoadVast1WrapperAd(wrapper);
        const auto uri = GetUriValue(wrapper.Child(u"VASTAdTagURL").Text());

        const qint64 readBefore = elementsRead_;
        Ref<AdPod> pod;
        if (uri && terms.MayFollow())
            pod = co_await FollowAsync(*uri, terms.Deeper());
        co_return Wrap(*wrapperAd, pod, wrapper.CountElements() * (elementsRead_ - readBefore));
    }

    List<Ref<Ad>> Wrap(const Ad& wrapper, const Ref<AdPod>& pod, qint64 pairs) {
        List<Ref<Ad>> ads;
        if (!pod || pod->Ads.empty())
            return ads;
        // Tested before merging, so the costly work never starts once the budget would be
        // exceeded.
        if (mergedPairs_ + pairs > MaxMergedPairs)
            throw WrappersTooLargeFailure();
        mergedPairs_ += pairs;
        for (const Ref<Ad>& ad : pod->Ads)
            ads.Add(MergeWrappedAd(wrapper, *ad));
        return ads;
    }

    // The first pod of the document there.
    Task<Ref<AdPod>> FollowAsync(AbsoluteUri uri, Terms terms) {
        // Only a chain without a depth limit needs this test, as MayFollow ends the others.
        // followed_ counts documents across all branches, which also bounds a wide tree of short
        // chains.
        const bool isEndless = !terms.MaxRedirectDepth && terms.ChainLength > AdModelFactory::MaxChainLength;
        if (isEndless || ++followed_ > AdModelFactory::MaxWrappers)
            throw TooManyWrappersFailure();
        const QUrl address = ToWebAddress(uri.OriginalString);
        const QByteArray document = co_await Wait(fetch_(address, cancellation_), cancellation_);
        const auto payload = co_await LoadAsync(document, terms);
        co_return payload->AdPods.empty() ? Ref<AdPod>() : payload->AdPods[0];
    }

    WrapperDelegate fetch_;
    CancellationToken cancellation_;
    int followed_ = 0;
    qint64 elementsRead_ = 0;
    qint64 mergedPairs_ = 0;
};
} // namespace

Task<Ref<AdDocumentPayload>> AdModelFactory::LoadAsync(
    QByteArray document,
    std::optional<int> maxRedirectDepth,
    bool allowMultipleAds,
    WrapperDelegate wrapperDelegate,
    CancellationToken cancellation
) {
    const auto read = New<VastRead>(std::move(wrapperDelegate), std::move(cancellation));
    return read->LoadAsync(std::move(document), {maxRedirectDepth, allowMultipleAds});
}

Ref<CreativeCompanions> AdModelFactory::CreateCompanionsFromVast(const QByteArray& companionAds) {
    return LoadCompanions(XmlElement::Parse(companionAds));
}

Ref<ICreative> AdModelFactory::FindMatchingCreative(const ICreative& creative, const Ad& searchAd) {
    // Compares the dynamic types exactly, so a class derived from the sought one does not match.
    // The first match wins, and without one the result is null.
    for (const Ref<ICreative>& candidate : searchAd.Creatives)
        if (const ICreative& other = *candidate; typeid(other) == typeid(creative))
            return candidate;
    return {};
}

} // namespace Pryx::Media::Advertising::Vast
