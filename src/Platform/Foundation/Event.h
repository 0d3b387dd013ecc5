#pragma once
// Event<Args>: tells C++ objects that something happened. Handlers run before Raise returns, in the order of
// their subscription, and may write into the arguments or leave them out. Qt signals are for QML.
//     player->Ended.Connect(this, [this](EndedArgs& e) { e.Playlist = NextPlaylist(); });

#include "Completion.h"
#include "Waiting.h"

namespace Foundation {

namespace Detail {
class Subscription : public Object {
public:
    using Handler = std::function<void(void* args)>;
    enum class Lifetime { OfConnection, OfOwner };

    Subscription(Lifetime lifetime, const Object* owner, Handler handler);

    bool IsActive() const;
    void Run(void* args);
    void End() { ended_ = true; }

private:
    Lifetime lifetime_;
    AnyWeak owner_;
    Handler handler_;
    bool ended_ = false;
};
} // namespace Detail

// A subscription that ends with this object.
class [[nodiscard]] Connection {
public:
    Connection() = default;
    explicit Connection(Ref<Detail::Subscription> subscription) : subscription_(std::move(subscription)) {}
    Connection(Connection&&) noexcept = default;
    Connection& operator=(Connection&& other) noexcept;
    ~Connection();

private:
    Ref<Detail::Subscription> subscription_;
};

struct NoArgs {};

// Arguments of an event whose raiser waits for the asynchronous part of its handlers.
//     language->Changed.Connect(this, [this](LanguageChanged& e) { e.Defer(ReloadAsync(e.Language)); });
struct Deferrable {
    void Defer(AnyTask work) { Pending.push_back(std::move(work)); }

    std::vector<AnyTask> Pending;
};

class EventBase {
public:
    bool HasHandlers() const;

protected:
    void Add(Ref<Detail::Subscription> subscription);
    void Run(void* args) const;

private:
    std::vector<Ref<Detail::Subscription>> subscriptions_;
};

template <class Args = NoArgs>
class Event : public EventBase {
public:
    // Lasts until the owner or the event ends. The owner stays alive while its handler runs.
    template <class Function>
    void Connect(const Object* owner, Function handler) {
        Add(New<Subscription>(Subscription::Lifetime::OfOwner, owner, Wrap(std::move(handler))));
    }

    // Lasts until the connection or the event ends.
    template <class Function>
    Connection Connect(Function handler) {
        const auto lifetime = Subscription::Lifetime::OfConnection;
        const auto subscription = New<Subscription>(lifetime, nullptr, Wrap(std::move(handler)));
        Add(subscription);
        return Connection(subscription);
    }

    // The next time it is raised. Without a token, an event that never comes is awaited for ever.
    Task<Args> Next(CancellationToken cancellation = {}) {
        Completion<Args> raised;
        Connection connection = Connect([raised](Args& args) { raised.Set(args); });
        return WaitFor(raised.Task(), std::move(connection), std::move(cancellation));
    }

    // Handlers may do anything, even destroy the event's owner: raise last, or read your members again.
    void Raise(Args& args) const { Run(&args); }
    void Raise(Args&& args = {}) const { Run(&args); }

    Task<> RaiseAndWait(Args args) const {
        Run(&args);
        return WhenAll(std::move(args.Pending));
    }

private:
    using Subscription = Detail::Subscription;

    static Task<Args> WaitFor(Task<Args> raised, Connection, CancellationToken cancellation) {
        co_return co_await Wait(raised, std::move(cancellation));
    }

    template <class Function>
    static Subscription::Handler Wrap(Function handler) {
        return [handler = std::move(handler)]([[maybe_unused]] void* args) mutable {
            if constexpr (std::is_invocable_v<Function&>)
                Call(handler);
            else
                Call(handler, *static_cast<Args*>(args));
        };
    }

    template <class Function, class... Given>
    static void Call(Function& handler, Given&... args) {
        static_assert(
            std::is_void_v<std::invoke_result_t<Function&, Given&...>>,
            "Handlers return nothing: give their asynchronous part to Detach or to args.Defer."
        );
        handler(args...);
    }
};

} // namespace Foundation
