#pragma once

#include "Pryx/Config/FeatureConfiguration.h"

namespace Pryx::Logic {

struct FerrixExperiment { // that the user takes part in
    QString Experiment;
    Config::FerrixFeatureType Type = Config::FerrixFeatureType::Unknown;
    QString ConvivaTag;
    QString Value;
};

// Experiments, which change the configuration for some users.
class IFerrixService {
public:
    virtual ~IFerrixService() = default;
    virtual Task<> TrySetupExperimentsAsync(CancellationToken cancellation) = 0;
    // Reports that the user now meets the experiments of this kind.
    virtual Task<> TryTrackExperimentsAsync(
        Config::FerrixFeatureType type, CancellationToken cancellation
    ) = 0;
    virtual std::vector<FerrixExperiment> ActiveExperiments() const = 0;
};

} // namespace Pryx::Logic
