#include "CtvActivationService.h"

#include "Platform/System/Machine.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"

#include <QRandomGenerator>

namespace Pryx::Logic {

static constexpr TimeSpan Turn = 250ms;

static CtvActivationEndpoint EndpointFor(const CtvActivationService::Needs& needs) {
    Require("configuration, broadcastService", needs.Configuration, needs.BroadcastService);
    const QString& name = needs.Machine->Device.FriendlyName;
    return {
        .Configuration = needs.Configuration,
        .Network = needs.Network,
        .TcpConnectionProvider =
            New<System::TcpConnectionProvider>(needs.Network, needs.Configuration->TcpPort),
        .DeviceName = IsBlank(name) ? needs.Machine->Package.DisplayName : name,
    };
}

CtvActivationService::CtvActivationService(Needs needs)
    : broadcastService_(needs.BroadcastService),
      endpoint_(EndpointFor(needs)) {
    broadcastService_->MessageReceived.Connect(this, [this](auto& broadcast) {
        constexpr size_t MostUnheard = 256;
        const bool isTurnDue = !unheard_.empty();
        if (unheard_.size() == MostUnheard)
            unheard_.clear();
        unheard_[broadcast.Sender.toIPv4Address()] = broadcast;
        if (!isTurnDue)
            turn_ = Timer(Turn, [this] { HearOne(); });
    });
    broadcastService_->MessageReceiveFailed.Connect(this, [this](auto& failed) {
        if (alerts_.Take())
            Alert("Broadcast message receive failure.", failed.Error);
    });
}

Task<> CtvActivationService::StartAsync() {
    co_await broadcastService_->ListenAsync(endpoint_.Configuration->UdpPort);
    const auto started = co_await Settle(endpoint_.TcpConnectionProvider->StartAsync());
    if (!started.Failure)
        co_return;
    Stop(); // a companion would be found, and could not answer
    started.Failure.Throw();
}

void CtvActivationService::Stop() {
    endpoint_.TcpConnectionProvider->Stop();
    broadcastService_->StopListening();
    unheard_.clear();
    turn_ = {};
    for (const auto& device : std::exchange(devices_, {}))
        device->Dispose();
}

Task<> CtvActivationService::UntilMayInterruptAsync(CancellationToken cancellation) {
    while (!interruptions_.Take())
        co_await Delay(interruptions_.UntilRenewal(), cancellation);
}

Ref<CtvActivationDevice> CtvActivationService::Find(const auto& value, auto member) const {
    const auto found =
        std::ranges::find_if(devices_, [&](const auto& device) { return (*device).*member == value; });
    return found == devices_.end() ? nullptr : *found;
}

// Any host on the network may broadcast, as often as it likes and under many addresses. Four hosts a second
// are heard, by lot, beside those that say nothing new: that costs little, and keeps no companion out for
// long.
void CtvActivationService::HearOne() {
    for (bool isNew = false; !isNew && !unheard_.empty();) {
        const int drawn = QRandomGenerator::global()->bounded(int(unheard_.size()));
        const auto broadcast = unheard_.extract(std::next(unheard_.begin(), drawn)).mapped();
        try {
            isNew = HandleBroadcast(broadcast);
        } catch (const Failure&) {
            isNew = true;
            if (alerts_.Take())
                Alert("Broadcast message decode failure.", Caught::Current());
        }
    }
    if (!unheard_.empty())
        turn_ = Timer(Turn, [this] { HearOne(); });
}

bool CtvActivationService::HandleBroadcast(const System::BroadcastMessageEventArgs& broadcast) {
    const auto payload = FromJson<CtvActivationMessage>(Json::Parse(broadcast.Data))->Payload;
    if (payload->Type != CtvActivationMessageType::Pair) {
        if (alerts_.Take())
            Core::Logger::Current()->Log(
                "Received broadcast message of non-pair type " + NameOf(payload->Type),
                LogCategories::DevAlert,
                Core::LogLevel::Warning
            );
        return true;
    }
    Require("peerId", payload->PeerId);
    // Every neighbour hears the peer id, and one that repeats it must not take the place of the companion.
    const auto known = Find(broadcast.Sender, &CtvActivationDevice::HostName);
    const bool isNew = !known || known->PeerId != payload->PeerId;
    if (isNew)
        Add(broadcast.Sender, *payload);
    return isNew;
}

// With all places taken, a refused companion gives way, else the one that has waited longest for the user,
// after a minute. The first companion stays: the user is being asked about it.
Ref<CtvActivationDevice> CtvActivationService::WhoGivesWay() const {
    const auto refused = Find(true, &CtvActivationDevice::IsLoginDeclined);
    const bool hasWaited = Clock::Now() - devices_[1]->PairTime >= 1min;
    return refused || !hasWaited ? refused : devices_[1];
}

void CtvActivationService::Add(const QHostAddress& host, const CtvActivationPayload& payload) {
    // A host has one companion: with another peer id, that has started anew.
    auto leaving = Find(host, &CtvActivationDevice::HostName);
    if (!leaving && devices_.size() == MostDevices && !(leaving = WhoGivesWay()))
        return;
    const auto device = New<CtvActivationDevice>(endpoint_, host, payload);
    device->Disconnected.Connect(this, [this, gone = device.Get()] {
        std::erase_if(devices_, [gone](const auto& each) { return each.Get() == gone; });
    });
    devices_.push_back(device);
    if (leaving)
        leaving->Disconnect();
    DeviceDetected.Raise({device});
}

} // namespace Pryx::Logic
