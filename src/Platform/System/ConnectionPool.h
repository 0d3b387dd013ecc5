#pragma once
// ConnectionPool: the connections and cookies of one HTTP client. It drives libcurl's transfers from the
// event loop of the main thread.

#include "Libcurl.h"
#include "Platform/Foundation/Foundation.h"

#include <deque>
#include <map>
#include <QSocketNotifier>
#include <QTimer>

namespace System {

class ConnectionPool final : public Object {
public:
    // libcurl must not be entered from its own callbacks, so they only take notes. A listener is called
    // afterwards, and may do anything: without a result when something has come that is waited for, with one
    // at the end.
    using Listener = std::function<void(std::optional<CURLcode> result)>;

    // Once libcurl is loaded. The cookies of the pool before, if there was one, stay.
    explicit ConnectionPool(const Ref<ConnectionPool>& before = {});
    ~ConnectionPool() override;

    void Add(CURL* handle, Listener listener);
    void Remove(CURL* handle);
    void NoteArrival(CURL* handle) { notes_.push_back({listeners_.at(handle), std::nullopt}); }

private:
    // Deleted later, because each may end inside its own signal.
    template <class T>
    using Later = std::unique_ptr<T, QScopedPointerDeleteLater>;

    struct Note {
        Listener Tell;
        std::optional<CURLcode> Result;
    };

    static int OnSocket(CURL*, curl_socket_t socket, int wanted, void* pool, void*);
    static int OnTimeout(CURLM*, long milliseconds, void* pool);
    void Watch(curl_socket_t socket, QSocketNotifier::Type type, bool isWanted);
    void Act(curl_socket_t socket, int events);

    CURLM* multi_;
    std::shared_ptr<CURLSH> share_;
    Later<QTimer> timeout_{new QTimer}; // of the network, so it runs also while tests stop the clock
    std::map<std::pair<curl_socket_t, QSocketNotifier::Type>, Later<QSocketNotifier>> notifiers_;
    std::map<CURL*, Listener> listeners_;
    std::deque<Note> notes_;
};

} // namespace System
