#pragma once
// IContentViewer: for whom the catalogue is asked.

#include "Kest/Sdk/Orchestration/Models/Session.h"

namespace Pryx::Logic {

class IContentViewer {
public:
    using Session = Kest::Sdk::Orchestration::Models::Session;

    virtual ~IContentViewer() = default;
    virtual Task<Ref<Session>> GetSessionAsync(CancellationToken cancellation) = 0;
    virtual bool IsInKidsMode() const = 0;
    virtual bool IsLiveAndUnratedContentEnabled() const = 0;
    virtual bool IsBackgroundVideoEnabled() const = 0;
};

} // namespace Pryx::Logic
