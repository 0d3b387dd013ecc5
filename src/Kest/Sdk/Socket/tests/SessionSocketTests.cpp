#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Socket;

TEST_F(LocalSessionTest, TheServiceReachesTheDeviceThroughTheSocket) {
    const auto session = Start();
    RunToEnd(session->Socket->StartAsync());
    const auto connected = service_->Socket.Devices();
    ASSERT_EQ(connected.size(), 1);

    const auto answer = session->Socket->MessageReceived.Next();
    RunToEnd(session->Socket->SendMessageAsync(New<ExperimentExposureMessageData>()));
    EXPECT_EQ(
        RunToEnd(answer).Data.As<ReceivedMessageData>()->Status, ReceivedMessageStatus::DeliveredSynchronously
    );

    // It is refreshed when the service asks for it, and authenticates the next connection.
    const QString token = RunToEnd(session->GetSessionTokenAsync());
    Clock::Advance(1min);
    const auto refreshed = session->Core.Tokens->AccessTokenChanged.Next();
    service_->Socket.SendToAll(TokenRefreshMessageData::EventUrn, Json::Parse(R"({"reason":"test"})"));
    RunToEnd(refreshed);
    EXPECT_NE(RunToEnd(session->GetSessionTokenAsync()), token);

    const auto back = Async([session]() -> Task<> {
        while ((co_await session->Socket->ConnectionStateChanged.Next()).State !=
               SocketConnectionState::Connected) {}
    });
    service_->Socket.Close(1011);
    RunToEnd(back);
    EXPECT_EQ(service_->Socket.Devices(), connected);

    RunToEnd(session->SuspendAsync());
    EXPECT_EQ(session->Socket->CurrentConnectionState(), SocketConnectionState::Closed);
    RunToEnd(session->ResumeAsync());
    RunToEnd(session->Socket->StartAsync());
}
