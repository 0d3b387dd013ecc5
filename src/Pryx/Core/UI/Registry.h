#pragma once
// Registry: where a library enters its services, pages and modals, in its Module.cpp.
//     void AddCollections(Registry& app) {
//         app.Share<RestoreCache>();
//         app.Page<WatchlistPage>(NavigationPage::WatchlistPage); // and its view model
//     }
// The program makes one pass over the modules for the process, and one for each session, whose rows replace
// those of the session before. A row that is added twice in one pass fails.

#include "PageTable.h"
#include "Platform/System/Machine.h"
#include "Pryx/Core/Messenger.h"
#include "ServiceTable.h"

#include <set>

namespace Pryx::Core::UI {

class Registry {
    template <class T>
    using Factory = ServiceTable::Factory<T>;

public:
    Registry(ServiceTable& services, PageTable& pages, const System::Machine& machine)
        : Machine(machine),
          services_(services),
          pages_(pages) {}

    const System::Machine& Machine;

    // What the program and the pass before have entered, such as the configuration.
    template <class T>
    Ref<T> Resolve() {
        return services_.Resolve<T>();
    }

    // ---- Services, as in ServiceTable

    template <class T, class Class = T>
    void Share() {
        Claim(typeid(T));
        services_.Share<T, Class>();
    }
    template <class T>
    void Share(Factory<T> make) {
        Claim(typeid(T));
        services_.Share<T>(std::move(make));
    }
    template <class T, class Class = T>
    void Make() {
        Claim(typeid(T));
        services_.Make<T, Class>();
    }
    template <class T>
    void Make(Factory<T> make) {
        Claim(typeid(T));
        services_.Make<T>(std::move(make));
    }
    template <class T>
    void Use(Ref<T> instance) {
        Claim(typeid(T));
        services_.Use<T>(std::move(instance));
    }

    // Another interface of the object behind a row.
    template <class Interface, class Row>
    void Same() {
        Make<Interface>([](IApplicationService& services) { return services.Resolve<Row>(); });
    }

    // A shared service that nobody asks for, because it follows events: it is made when the pass ends.
    template <class T>
    void Start() {
        Share<T>();
        starts_.push_back([this] { Resolve<T>(); });
    }

    // The service behind a shared row does something whenever a message is sent.
    //     app.On<SignedOut, ActionGrants>(&ActionGrants::Clear);
    template <class Message, class Row, class Member>
    void On(Member member) {
        starts_.push_back([this, member] {
            const Ref<Row> service = Resolve<Row>();
            const auto follow = [member, target = service.Get()] { std::invoke(member, target); };
            Resolve<Messenger>()->template Register<Message>(service.Owner(), follow);
        });
    }

    // ---- Pages and modals, each with its view model

    template <class View, class Name>
    void Page(Name name, PageFor whom = PageFor::Viewer) {
        Claim(typeid(Name), int(name));
        pages_.Pages.Set(int(name), View::QmlName);
        if (whom == PageFor::Anybody)
            pages_.PagesForAnybody.insert(int(name));
        AddViewModel<typename View::ViewModelType>();
    }

    // Another form of a page, which takes its place while the condition holds.
    template <class View, class Name>
    void PageWhile(Name name, std::function<bool()> condition) {
        pages_.Pages.SetAlternative(int(name), View::QmlName, std::move(condition));
        AddViewModel<typename View::ViewModelType>();
    }

    template <class View, class Name>
    void Modal(Name name) {
        Claim(typeid(Name), int(name));
        pages_.Modals.Set(int(name), View::QmlName);
        AddViewModel<typename View::ViewModelType>();
    }

    void EndPass();

private:
    static constexpr int NoName = -1;

    template <class ViewModel>
    void AddViewModel() {
        if (!claimed_.contains({typeid(ViewModel), NoName})) // pages may share one
            Make<ViewModel>();
    }

    void Claim(std::type_index type, int name = NoName);

    ServiceTable& services_;
    PageTable& pages_;
    std::set<std::pair<std::type_index, int>> claimed_;
    std::vector<std::function<void()>> starts_;
};

} // namespace Pryx::Core::UI
