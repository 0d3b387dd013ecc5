#pragma once
// SessionManager: the session as the service sees it, read once for each access token, and the way back to an
// anonymous one. docs/sessions.md tells how the two belong together.

#include "DeviceManager.h"
#include "Kest/Sdk/Helpers/Stash.h"
#include "Kest/Sdk/Identity/KestIdentityManager.h"
#include "Kest/Sdk/Token/TokenManager.h"

namespace Kest::Sdk {

struct SessionChangedEventArgs {
    Ref<Orchestration::Models::Session> OldSession; // absent before the first
    Ref<Orchestration::Models::Session> NewSession;
};

class SessionManager : public Object {
public:
    SessionManager(
        Ref<Orchestration::IOrchestrationManager> orchestration,
        Ref<TokenManager> tokens,
        Ref<DeviceManager> devices,
        Ref<Identity::Kest::KestIdentityManager> identity
    );

    Task<Ref<Orchestration::Models::Session>> GetSessionAsync(CancellationToken cancellation = {});

    // The last one read, without a request; absent before the first.
    Ref<Orchestration::Models::Session> StashedSession() const;

    // Nobody is signed in afterwards. True when the device had to register.
    Task<bool> ResetAsync(CancellationToken cancellation = {});

    Event<SessionChangedEventArgs> SessionChanged; // whichever caller has had it read

private:
    using Session = Orchestration::Models::Session;
    static constexpr TimeSpan ShortestRetryPause = 2s;

    void OnTokenChanged(AccessTokenChangedEventArgs& change);
    void Announce();
    Task<> RepeatAfterFailureAsync(Task<Ref<Session>> read);
    Task<bool> GetAnonymousAccessAsync(CancellationToken cancellation);

    Ref<Orchestration::IOrchestrationManager> orchestration_;
    Ref<TokenManager> tokens_;
    Ref<DeviceManager> devices_;
    Ref<Identity::Kest::KestIdentityManager> identity_;
    Ref<ThreadSafeStash<Ref<Session>>> stash_ = New<ThreadSafeStash<Ref<Session>>>();
    Ref<Session> last_; // of which everybody has heard
    Timer retry_;
    TimeSpan retryPause_ = ShortestRetryPause;
};

} // namespace Kest::Sdk
