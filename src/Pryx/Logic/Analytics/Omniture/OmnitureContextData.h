#pragma once
// OmnitureContextData: what every beacon says of the visitor, the device, the profile and the content, in the
// order of its parameters.

#include "Pryx/Config/AnalyticsConfiguration.h"

namespace Pryx::Logic {

class AssetTexts;
class IDeepLinkService;
class IProfileService;

class OmnitureContextData : public Object {
public:
    struct Needs {
        Ref<Config::AnalyticsConfiguration> Configuration;
        Ref<IDeepLinkService> DeepLinks;
        Ref<IProfileService> Profiles;
        Ref<AssetTexts> Texts;
    };
    explicit OmnitureContextData(Needs needs) : needs_(std::move(needs)) {}

    Values Create(const QString& section, const Values& variables); // fails without the global variables
    static void AddExceptionVariables(Values& data, const Values& variables);

private:
    void AddProfiles(Values& data, const Values& variables) const;
    void AddDeepLink(Values& data, const Values& variables);
    void AddGenres(Values& data, const Values& variables) const;

    Needs needs_;
    QString latestDeepLink_; // that named a page
    QString latestDeepLinkLandingPage_;
};

} // namespace Pryx::Logic
