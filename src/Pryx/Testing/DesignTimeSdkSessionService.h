/*
 * Acts as a signed-in session: the lifecycle calls finish without work, authorization is granted
 * for any string, and the session and experiment come back null. The base class still needs a
 * complete core, so the constructor has MakeCore build one with an HTTP stack and a cache. The
 * overrides read nothing from that core.
 */
#pragma once
// DesignTimeSdkSessionService: a session without a service. Somebody is signed in, of whom nothing is known.

#include "Kest/Sdk/SdkSession.h"
#include "Platform/System/Machine.h"

namespace Pryx::UI::DesignTime {

class DesignTimeSdkSessionService : public Kest::Sdk::SdkSession {
public:
    DesignTimeSdkSessionService() : SdkSession(MakeCore(), {}, {}) {}

    Task<> InitializeAsync(CancellationToken) override { co_return; }
    Task<bool> ResetAsync(CancellationToken) override { co_return false; }
    Task<> SuspendAsync(CancellationToken) override { co_return; }
    Task<> ResumeAsync(CancellationToken) override { co_return; }
    Task<> ReauthorizeAsync(CancellationToken) override { co_return; }
    // Does not go together with GetSessionAsync: a caller that is told yes here still gets a null
    // session there.
    bool IsAuthorized(const QString&) const override { return true; }
    Task<Ref<Kest::Sdk::Orchestration::Models::Session>> GetSessionAsync(CancellationToken) override {
        co_return nullptr;
    }
    Task<Ref<Kest::Sdk::Orchestration::Models::Experiment>> GetExperimentAssignmentAsync(
        QString, CancellationToken
    ) override {
        co_return nullptr;
    }
    Task<QString> GetSessionTokenAsync(CancellationToken) override { co_return ""; }
    Task<QString> CreateCustomerSupportCodeAsync(CancellationToken) override { co_return "ABC12"; }

private:
    // Static, because it runs while the arguments of the base constructor are evaluated, before
    // any part of this object exists.
    static Kest::Sdk::SessionCore MakeCore() {
        using namespace Kest::Sdk;
        const System::Machine machine = System::MakeMachine();
        const SessionPlatform platform{
            .Http = New<HttpStack>(machine.Http),
            .Cache = New<FileCache>(machine.Cache, machine.Secrets, "design"),
            .Environment = New<EnvironmentInfo>(),
        };
        const auto configuration = New<SdkSessionConfiguration>();
        // AccessStorage gets the same FileCache as the platform, so platform has to be made first.
        return {
            configuration, platform, New<Logger>(), "", New<AccessStorage>(platform.Cache, AccessKey), nullptr
        };
    }
};

} // namespace Pryx::UI::DesignTime
