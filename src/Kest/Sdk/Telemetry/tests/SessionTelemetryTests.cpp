/*
 * Runs whole sessions and looks at the uploads that reach the outside: what goes out after a
 * start, what waits while there is no token, and whether two sessions send the same event. A
 * forced report makes the uploads happen at a known point, after which outside_ can be asked for
 * its requests. Faults given to the service make it refuse or delay an answer.
 */
#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;
using namespace Testing;

TEST_F(LocalSessionTest, TelemetryHearsOfTheStartAndOfThePlayback) {
    const auto session = Start();
    const auto sample = New<StreamSampleTelemetryPayload>();
    sample->Client = New<StreamSampleClientData>();
    sample->Client->TimeStamp = Clock::Now();
    sample->Client->PlayheadPosition = 60s;
    session->Telemetry->ReportStreamSample(sample);
    RunToEnd(session->Telemetry->ForceMervoReportAsync());
    EXPECT_EQ(outside_->Count("/telemetry/samples"), 1);
    // The test has reported only a sample, so this upload carries what the session logged at its
    // start.
    EXPECT_EQ(outside_->Count("/telemetry/events"), 1);

    session->Diagnostics->Enable(DiagnosticFeature::BriscaValidation);
    EXPECT_FALSE(session->Diagnostics->IsEnabled(DiagnosticFeature::QosValidation));
    LogMervoEvent(session->Core.Logger, session.Get(), MervoKind::Brisca, BriscaUrn);
    RunToEnd(session->Telemetry->ForceMervoReportAsync());
    // The verdict of the service comes back as a line of the log, which shows that the event went
    // through validation.
    EXPECT_TRUE(log_->Text.contains("Success")) << log_->Text.toStdString();
}

// Each refusal of a token would be another event to upload.
TEST_F(LocalSessionTest, AfterALogOutWithoutALineTelemetryWaitsForAToken) {
    const auto session = Start();
    LogIn(session);
    // The exchange fails, so the reset throws and leaves the session without a token.
    AddFault(R"({"where": "token/exchange", "status": 503})");
    EXPECT_TRUE(Throws<TemporarilyUnavailableException>(session->ResetAsync()));
    // Forgets the requests of the start and the login, so that a single attempt after this shows.
    outside_->Requests.clear();
    RunToEnd(session->Telemetry->ForceMervoReportAsync());
    EXPECT_EQ(outside_->Requests, QStringList());

    // Now a token can be had, and the events that waited go out in one upload.
    service_->Faults.Clear();
    RunToEnd(session->GetSessionTokenAsync());
    RunToEnd(session->Telemetry->ForceMervoReportAsync());
    EXPECT_EQ(outside_->Count("/telemetry/events"), 1);
}

// The next session of the same process begins while the service is still thinking about the last batch.
TEST_F(LocalSessionTest, ASecondSessionSendsNoEventAgain) {
    // The delayed answer and the waiting below need a clock that runs.
    Clock::Thaw();
    AddFault(R"({"where": "telemetry/mervoEvent", "delay": 1})");
    const auto first = Start();
    LogMervoEvent(first->Core.Logger, first.Get(), MervoKind::Qos, "urn:pryx:event:fed:test");
    const auto isKept = [this] {
        return RunToEnd(outside_->ListAsync("kest.sdk.quillon.prod")).contains("QosBuffer.json");
    };
    // Looks every 10 ms, up to 500 times, until the event has its file: without one, a second
    // session could not send it again and the test would prove nothing.
    for (int i = 0; i < 500 && !isKept(); ++i)
        RunToEnd(Delay(10ms));
    ASSERT_TRUE(isKept());
    // Not awaited before the suspension, so that the upload is under way when it begins.
    const auto uploading = first->Telemetry->ForceQoSDispatchAsync();
    RunToEnd(first->SuspendAsync());
    RunToEnd(Start()->Telemetry->ForceMervoReportAsync());
    RunToEnd(uploading);

    QStringList events;
    for (const auto& id : QRegularExpression(R"re("eventId":"([^"]+)")re").globalMatch(outside_->Telemetry))
        events += id.captured(1);
    // Proves that there were events to compare. Below, removeDuplicates gives the number it
    // removed, so 0 means that no identifier occurs twice.
    EXPECT_GT(events.size(), 1);
    EXPECT_EQ(events.removeDuplicates(), 0);
}
