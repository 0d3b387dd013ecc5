#pragma once
// FreeWheelFactory: reads a response in Smart XML. A value that is missing or wrong leaves its default.

#include "FreeWheelModels.h"
#include "Pryx/Media/Advertising/Xml/XmlElement.h"

namespace Pryx::Media::Advertising::FreeWheel {

struct FreeWheelFactory {
    static Ref<FWAdResponse> CreateFromSmartXml(const QByteArray& document);

    // No response leads to one of these.
    static Ref<FWNonTemporalAdSlot> LoadNonTemporalAdSlot(const XmlElement& element);
};

} // namespace Pryx::Media::Advertising::FreeWheel
