/*
 * Fetches the VAST document behind a wrapper rendition and turns its media files into renditions
 * of the same creative. ImportVastAsync handles the wrappers one after another, ResolveAsync
 * appends what it finds, and LoadWrapperAsync fetches the first document as well as those that it
 * leads to. The creative's list is the shared state and changes during the walk.
 */
#include "VastConverter.h"

#include "Pryx/Media/Advertising/AdRequest.h"
#include "Pryx/Media/Advertising/Vast/AdModelFactory.h"

namespace Pryx::Media::Advertising::FreeWheel {

using System::IHttpClient;

static Task<QByteArray> LoadWrapperAsync(Ref<IHttpClient> http, QUrl uri, CancellationToken cancellation) {
    const auto response = co_await SendAdRequestAsync(http, uri, System::Until::Body, cancellation);
    co_return co_await response->Body(cancellation);
}

// Bitrate is in kilobits per second: 30 s at 800 gives 24,000 kilobits, or 3,000,000 bytes. A
// missing factor gives 0, and the clamp keeps the conversion to int in range.
static int EstimateBytes(const Vast::CreativeLinear& linear, const Vast::MediaFile& file) {
    const double kilobits =
        ToSeconds(linear.Duration.value_or(TimeSpan())) * double(file.Bitrate.value_or(0));
    return int(std::clamp(kilobits * 1000 / 8, 0.0, double(std::numeric_limits<int>::max())));
}

static Ref<FWCreativeRendition> MakeRendition(
    const FWCreativeRendition& reference, const Vast::CreativeLinear& linear, const Vast::MediaFile& file
) {
    if (!file.Value)
        throw UriFormatFailure("A media file has no address.");
    const auto asset = New<FWAsset>();
    asset->Id = file.Id;
    asset->ContentType = file.Codec;
    asset->MimeType = file.Type;
    asset->Url = file.Value->OriginalString;
    asset->Bytes = EstimateBytes(linear, file);

    const auto rendition = New<FWCreativeRendition>();
    rendition->Id = reference.Id;
    rendition->AdReplicaId = reference.AdReplicaId;
    rendition->Width = file.Width;
    rendition->Height = file.Height;
    rendition->Asset = asset;
    return rendition;
}

static Task<> ResolveAsync(
    Ref<IHttpClient> http,
    Ref<FWCreative> creative,
    Ref<FWCreativeRendition> reference,
    CancellationToken cancellation
) {
    const Vast::WrapperDelegate load = std::bind_front(LoadWrapperAsync, http);
    const QByteArray document = co_await load(ToWebAddress(reference->WrapperUrl), cancellation);
    // No depth is set, so the reader's own limits on wrappers end a chain.
    const auto payload = co_await Vast::AdModelFactory::LoadAsync(document, {}, false, load, cancellation);
    if (payload->AdPods.empty() || payload->AdPods[0]->Ads.empty())
        co_return;
    for (const Ref<Vast::ICreative>& vastCreative : payload->AdPods[0]->Ads[0]->Creatives)
        if (const auto linear = vastCreative.As<Vast::CreativeLinear>())
            for (const Ref<Vast::MediaFile>& file : linear->MediaFiles)
                creative->CreativeRenditions.Add(MakeRendition(*reference, *linear, *file));
}

Task<> VastConverter::ImportVastAsync(
    Ref<IHttpClient> http, Ref<FWCreative> fwCreative, CancellationToken cancellation
) {
    auto& renditions = fwCreative->CreativeRenditions;
    // Walks a copy, because the loop body both appends to the list and removes from it.
    for (const Ref<FWCreativeRendition>& rendition : List(renditions)) {
        if (rendition->WrapperType != "external/vast-2")
            continue;
        // Settle holds the failure as a value, so an ordinary one does not stop the remaining
        // wrappers.
        const auto resolved = co_await Settle(ResolveAsync(http, fwCreative, rendition, cancellation));
        if (resolved.Failure.IsFatalOrCanceled())
            resolved.Failure.Throw();
        if (const auto found = std::ranges::find(renditions, rendition); found != renditions.end())
            renditions.RemoveAt(found - renditions.begin());
    }
}

} // namespace Pryx::Media::Advertising::FreeWheel
