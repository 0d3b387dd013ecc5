#pragma once
// The elements of a VAST document, for AdModelFactory. A value that is there but wrong mostly fails the read.

#include "Pryx/Media/Advertising/Xml/XmlElement.h"
#include "VastModels.h"

namespace Pryx::Media::Advertising::Vast {

FAILURE(VastFormatFailure, Failure, "A value of the document cannot be read.", 0x80131537)

Ref<Ad> LoadInlineAd(const XmlElement& ad);
Ref<Ad> LoadWrapperAd(const XmlElement& wrapper); // what it adds to the ads that it leads to
Ref<Ad> LoadVast1WrapperAd(const XmlElement& wrapper);
Ref<CreativeCompanions> LoadCompanions(const XmlElement& companionAds);

std::optional<AbsoluteUri> GetUriValue(const QString& text); // absent for a blank text

} // namespace Pryx::Media::Advertising::Vast
