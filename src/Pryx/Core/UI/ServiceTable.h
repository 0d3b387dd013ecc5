#pragma once
// ServiceTable: the table behind an IApplicationService. Each row says how a type is made.
//     services->Share<IContentService, ContentService>();    // one for all who ask
//     services->Make<HomePageViewModel>();                   // a new one each time
//     services->Use<IMessenger>(messenger);                  // this one
// The references of a constructor come from the table themselves. A class with more than a few takes them as
// one nested aggregate, which the table fills; a test names only those that it uses:
//     struct Needs {
//         Ref<IProfileService> Profiles;
//         Weak<IApplication> Application; // a Ref would be a cycle
//     };
//     explicit MainPageViewModel(Needs needs);
// Where a constructor wants more, the row is a function:
//     services->Share<ISearch>([](auto& s) { return New<Search>(s.template Resolve<IHttpClient>(), 300ms); });

#include "ApplicationService.h"

#include <typeindex>
#include <unordered_map>

namespace Pryx::Core::UI {

// Stands for any reference in a call of a constructor and becomes the one that is wanted there.
struct AnyService {
    IApplicationService& Services;

    template <class T>
    operator Ref<T>() const {
        return Services.Resolve<T>();
    }
    template <class T>
    operator Weak<T>() const {
        return Services.Resolve<T>();
    }
};

namespace Detail {
template <std::size_t>
using AnyServiceAt = const AnyService&;

template <class T, std::size_t... Index>
Ref<T> Construct(const AnyService& service, std::index_sequence<Index...>) {
    if constexpr (std::is_constructible_v<T, AnyServiceAt<Index>...>) {
        return New<T>((void(Index), service)...);
    } else {
        static_assert(sizeof...(Index) > 0, "its constructor wants more than references: write a function");
        return Construct<T>(service, std::make_index_sequence<sizeof...(Index) - 1>());
    }
}

// With as many references as the aggregate has members.
template <class Needs, class... Services>
Needs Fill(const AnyService& service, const Services&... others) {
    if constexpr (requires { Needs{service, others..., service}; })
        return Fill<Needs>(service, others..., service);
    else
        return Needs{service, others...};
}
} // namespace Detail

class ServiceTable : public Object, public IApplicationService {
public:
    template <class T>
    using Factory = std::function<Ref<T>(IApplicationService&)>;

    // A table inside another has its own rows first, and shared objects of its own: all of them end with it.
    explicit ServiceTable(Ref<ServiceTable> outer = {}) : outer_(std::move(outer)) {}

    template <class T>
    void Make(Factory<T> make) {
        Add(typeid(Ref<T>), {std::move(make), false});
    }

    template <class T>
    void Share(Factory<T> make) {
        Add(typeid(Ref<T>), {std::move(make), true});
    }

    template <class T, class Class = T>
    void Make() {
        Make<T>(&Construct<Class>);
    }

    template <class T, class Class = T>
    void Share() {
        Share<T>(&Construct<Class>);
    }

    template <class T>
    void Use(Ref<T> instance) {
        Make<T>([instance](IApplicationService&) { return instance; });
    }

    void ResolveAll(); // each row once, to find what is missing

protected:
    AnyRef ResolveReference(const std::type_info& type) override;

private:
    struct Row {
        std::function<AnyRef(IApplicationService&)> Make;
        bool IsShared;
    };

    template <class Class>
    static Ref<Class> Construct(IApplicationService& services) {
        constexpr std::size_t MostReferences = 24;
        if constexpr (requires { requires std::is_constructible_v<Class, typename Class::Needs>; })
            return New<Class>(Detail::Fill<typename Class::Needs>({services}));
        else
            return Detail::Construct<Class>({services}, std::make_index_sequence<MostReferences>());
    }

    void Add(std::type_index type, Row row);
    const Row* Find(std::type_index type) const;
    AnyRef MakeShared(std::type_index type, const Row& row);

    Ref<ServiceTable> outer_;
    std::unordered_map<std::type_index, Row> rows_;      // by the type of the reference
    std::unordered_map<std::type_index, AnyRef> shared_; // absent while it is being made
};

} // namespace Pryx::Core::UI
