#include "PryxGlobalizationService.h"

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Request;
using Kest::Sdk::Orchestration::Requests::GlobalizationRequestVariables;

static const Request<GlobalizationRequestVariables, Globalization> GlobalizationConfigurationRequest{
    {.Name = "globalizationConfigurationRequest", .Result = "globalization", .Text = R"(
query($preferredLanguages: [String!]!, $version: String) {
    globalization(version: $version) {
        uiLanguage(preferredLanguages: $preferredLanguages)
        supportedUiLanguages
        contentMaturityRatingDisplayStyle
        currency {
            codesToSymbol { currencyCode symbol }
            regionToSymbol { region symbol }
        }
        displayStyles {
            contentMaturityRating
            contentMaturityRatingAdvisory
            contentMaturityRatingIconSizeClass
        }
        formats {
            language
            format {
                audio
                currency { origin format { delimiters { decimal thousand } format } }
                date { origin format }
                fontFamily
                name { narration primary }
                shortDate { origin format }
                time { origin format }
                timedText
                ui
            }
        }
    }
}
)"}
};

PryxGlobalizationService::PryxGlobalizationService(
    Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService
)
    : orchestrationService_(std::move(orchestrationService)) {
    REQUIRE(orchestrationService_);
}

Task<Ref<Globalization>> PryxGlobalizationService::GetGlobalizationConfigurationAsync(
    QString preferredLanguage, QString version, CancellationToken cancellation
) {
    const auto variables = New<GlobalizationRequestVariables>();
    variables->PreferredLanguages = {preferredLanguage};
    variables->Version = version;
    co_return co_await orchestrationService_->QueryAsync(
        GlobalizationConfigurationRequest, variables, cancellation
    );
}

} // namespace Pryx::Logic
