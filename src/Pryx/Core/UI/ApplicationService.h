#pragma once
// IApplicationService: what stands behind each interface. Services and view models are given theirs by their
// constructors; only views, which QML creates, ask here:
//     ApplicationService::Current()->Resolve<IAppStringService>()

#include "Platform/Foundation/Foundation.h"

#include <typeinfo>

namespace Pryx::Core::UI {

class IApplicationService {
public:
    virtual ~IApplicationService() = default;

    // A view model is made anew for each caller, a service is shared. Fails when T is not registered. Code
    // that only passes a service on needs no more than its forward declaration.
    template <class T>
    Ref<T> Resolve() {
        Ref<T> service;
        static_cast<AnyRef&>(service) = ResolveReference(typeid(Ref<T>));
        return service;
    }

protected:
    virtual AnyRef ResolveReference(const std::type_info& type) = 0; // of exactly this type
};

// Where the application's own one is kept.
class ApplicationService {
public:
    static const Ref<IApplicationService>& Current() { return current_; }
    static void Initialize(Ref<IApplicationService> instance); // once

    // For tests, which have one after the other. Returns the one before.
    static Ref<IApplicationService> Replace(Ref<IApplicationService> instance);

private:
    static inline Ref<IApplicationService> current_;
};

} // namespace Pryx::Core::UI
