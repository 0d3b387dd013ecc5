#include "VannicError.h"

namespace Pryx::Core::Authentication::Corvent {

// The service ends one of its codes with a no-break space.
const char* WireOf(ErrorCodeType) {
    static const QByteArray texts = [] {
        QByteArray quoted;
        for (const QByteArray& name : QByteArray(NamesOf(ErrorCodeType{})).split(','))
            quoted += '"' + name.trimmed() + '"';
        return quoted.replace("PHONE_VERIFICATION_NOT_ALLOWED", "PHONE_VERIFICATION_NOT_ALLOWED\u00A0");
    }();
    return texts.constData();
}

Ref<CorventServiceError> VannicError::GetKeyError() const {
    for (const auto& error : Errors)
        if (error && error->Category == KeyCategory)
            return error;
    return {};
}

Ref<CorventServiceError> VannicError::Find(ErrorCodeType code) const {
    for (const auto& error : Errors)
        if (error && error->Code == code)
            return error;
    return {};
}

constexpr char MarketingType[] = "MarketingPPUErrorData";
constexpr char LegalType[] = "LegalPPUErrorData";

static void ReadErrorData(const Codec&, const Json& json, void* member, Rules) {
    const QString type = json[u"type"].ToText();
    *static_cast<ServiceErrorData*>(member) = {
        .Marketing = type == MarketingType ? FromJson<MarketingSite>(json) : nullptr,
        .Legal = type == LegalType ? FromJson<LegalSite>(json) : nullptr,
    };
}

static Json WriteErrorData(const Codec&, const void* member, Rules, Use use) {
    const auto& data = *static_cast<const ServiceErrorData*>(member);
    if (!data.Marketing && !data.Legal)
        return {};
    Json json = data.Marketing ? ToJson(*data.Marketing, use) : ToJson(*data.Legal, use);
    json.Add("type", data.Marketing ? MarketingType : LegalType);
    return json;
}

} // namespace Pryx::Core::Authentication::Corvent

namespace Foundation::Detail {

using namespace Pryx::Core::Authentication::Corvent;

const Codec CodecFor<ServiceErrorData>::Value{ReadErrorData, WriteErrorData};

} // namespace Foundation::Detail
