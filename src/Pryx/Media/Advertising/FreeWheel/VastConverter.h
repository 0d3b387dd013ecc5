#pragma once
// VastConverter: a rendition may only point to a VAST document of another ad server. The import puts one
// rendition for each media file of that document in its place.

#include "FreeWheelModels.h"
#include "Platform/System/HttpClient.h"

namespace Pryx::Media::Advertising::FreeWheel {

struct VastConverter {
    // A reference that cannot be resolved is removed all the same. Only a cancellation reaches the caller.
    static Task<> ImportVastAsync(
        Ref<System::IHttpClient> http, Ref<FWCreative> fwCreative, CancellationToken cancellation = {}
    );
};

} // namespace Pryx::Media::Advertising::FreeWheel
