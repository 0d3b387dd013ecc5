#pragma once
// FreeWheelFactory: reads a response in Smart XML. A value that is missing or wrong leaves its default.

#include "FreeWheelModels.h"
#include "Pryx/Media/Advertising/Xml/XmlElement.h"

namespace Pryx::Media::Advertising::FreeWheel {

struct FreeWheelFactory {
    static Ref<FWAdResponse> CreateFromSmartXml(const QByteArray& document);
    static Ref<FWNonTemporalAdSlot> LoadNonTemporalAdSlot(const XmlElement& element
    ); // no response leads to one
};

} // namespace Pryx::Media::Advertising::FreeWheel
