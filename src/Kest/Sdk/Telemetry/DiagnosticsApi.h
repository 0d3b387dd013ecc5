/*
 * Switches validation by setting a flag on the event buffer concerned, which reads it anew for
 * each batch, so that a change also covers events already queued.
 */
#pragma once
// DiagnosticsApi: has the service check telemetry and tell what is wrong with it, for developers.

#include "TelemetryManager.h"

namespace Kest::Sdk {

ENUM(DiagnosticFeature, BriscaValidation, QosValidation)

class DiagnosticsApi : public Object {
public:
    explicit DiagnosticsApi(Ref<ITelemetryManager> telemetry) : telemetry_(std::move(telemetry)) {}

    bool IsEnabled(DiagnosticFeature feature) const { return BufferOf(feature)->EnableValidation; }
    void Enable(DiagnosticFeature feature) { Validate(feature, true); }
    void Disable(DiagnosticFeature feature) { Validate(feature, false); }
    void Validate(DiagnosticFeature feature, bool isEnabled) {
        BufferOf(feature)->EnableValidation = isEnabled;
    }

private:
    // Whatever is not QosValidation ends at the Brisca buffer; a feature added to the enum would
    // switch that one until it has a case here.
    Ref<MervoEventBuffer> BufferOf(DiagnosticFeature feature) const {
        return feature == DiagnosticFeature::QosValidation ? telemetry_->QosBuffer()
                                                           : telemetry_->BriscaBuffer();
    }

    Ref<ITelemetryManager> telemetry_;
};

} // namespace Kest::Sdk
