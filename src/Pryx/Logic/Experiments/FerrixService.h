#pragma once
// IFerrixService: experiments. The service assigns each session to a variant of each feature; the variant's
// value is written into the configuration, at the path that the feature names.

#include "Kest/Sdk/Orchestration/Models/Session.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Config/FeatureConfiguration.h"

namespace Kest::Sdk {
class SdkSession;
}

namespace Pryx::Logic {

struct FerrixExperiment { // that the user takes part in
    Ref<Kest::Sdk::Orchestration::Models::Experiment> Experiment;
    Config::FerrixFeatureType Type = Config::FerrixFeatureType::Unknown;
    QString ConvivaTag;
    QString Value;
};

class IFerrixService {
public:
    virtual ~IFerrixService() = default;
    // Asks nothing of the service but the session, and not even that while no feature is enabled.
    virtual Task<> TrySetupExperimentsAsync(CancellationToken cancellation) = 0;
    // Reports that the user now meets the experiments of this kind.
    virtual Task<> TryTrackExperimentsAsync(
        Config::FerrixFeatureType type, CancellationToken cancellation
    ) = 0;
    virtual std::vector<FerrixExperiment> ActiveExperiments() const = 0;
};

// What the configuration held before the treatments. A configuration may outlive a session, so this does too.
struct FerrixOriginals : Object {
    Weak<Config::Configuration> Of;
    QHash<QString, Json> ByFeatureId;
};

class FerrixService final : public Object, public IFerrixService {
public:
    FerrixService(
        Ref<Config::Configuration> configuration,
        Ref<Kest::Sdk::SdkSession> sdkSessionService,
        Ref<FerrixOriginals> originals
    );

    Task<> TrySetupExperimentsAsync(CancellationToken cancellation) override;
    Task<> TryTrackExperimentsAsync(Config::FerrixFeatureType type, CancellationToken cancellation) override;
    std::vector<FerrixExperiment> ActiveExperiments() const override { return active_; }

private:
    using Feature = Config::FerrixFeatureConfiguration;

    Task<std::optional<FerrixExperiment>> SetUpAsync(Ref<Feature> feature, CancellationToken cancellation);
    std::optional<Json> Apply(const Feature& feature, const QString& variantId); // the value now in force
    std::optional<Json> Read(const Feature& feature) const;
    std::optional<Json> Treat(const Feature& feature, const Config::FerrixVariantConfiguration& variant);
    void Restore(const Feature& feature);

    const Ref<Config::Configuration> configuration_;
    const Ref<Kest::Sdk::SdkSession> session_;
    const Ref<FerrixOriginals> originals_;
    std::vector<FerrixExperiment> active_;
};

} // namespace Pryx::Logic
