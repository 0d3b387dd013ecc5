#pragma once
// PryxGlobalizationService: asks the orchestration service for the languages and how they write things.

#include "Kest/Sdk/Orchestration/Request.h"
#include "LocalizationService.h"

namespace Pryx::Logic {

class PryxGlobalizationService : public Object, public IGlobalizationService {
public:
    explicit PryxGlobalizationService(Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService);

    Task<Ref<Globalization>> GetGlobalizationConfigurationAsync(
        QString preferredLanguage, QString version, CancellationToken cancellation
    ) override;

private:
    Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService_;
};

} // namespace Pryx::Logic
