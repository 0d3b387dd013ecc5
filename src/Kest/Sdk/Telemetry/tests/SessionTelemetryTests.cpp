#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;

TEST_F(LocalSessionTest, TelemetryHearsOfTheStartAndOfThePlayback) {
    const auto session = Start();
    const auto sample = New<StreamSampleTelemetryPayload>();
    sample->Client = New<StreamSampleClientData>();
    sample->Client->TimeStamp = Clock::Now();
    sample->Client->PlayheadPosition = 60s;
    session->Telemetry->ReportStreamSample(sample);
    RunToEnd(session->Telemetry->ForceMervoReportAsync());
    EXPECT_EQ(outside_->Count("/telemetry/samples"), 1);
    EXPECT_EQ(outside_->Count("/telemetry/events"), 1);

    session->Diagnostics->Enable(DiagnosticFeature::BriscaValidation);
    EXPECT_FALSE(session->Diagnostics->IsEnabled(DiagnosticFeature::QosValidation));
    LogMervoEvent(session->Core.Logger, MervoKind::Brisca, BriscaUrn);
    RunToEnd(session->Telemetry->ForceMervoReportAsync());
    EXPECT_TRUE(log_->Text.contains("Success")) << log_->Text.toStdString();
}
