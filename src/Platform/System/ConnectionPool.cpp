/*
 * Lets libcurl work only when a socket or its timer has something for it. Through OnSocket and
 * OnTimeout libcurl says what it waits for, and notifiers and a timer then call Act. Act drives
 * the transfers, collects notes of arrivals and ends, and tells the listeners once libcurl has
 * returned.
 */
#include "ConnectionPool.h"

namespace System {

static constexpr long MostConnectionsPerHost = 8; // further requests wait; HTTP/2 needs only one
static constexpr long MostIdleConnections = 32;

// Pools that follow one another hold the same share, and the last one frees it. It has no lock
// functions, so all its users must stay on one thread.
static std::shared_ptr<CURLSH> MakeShare() {
    std::shared_ptr<CURLSH> share(Curl::ShareInit(), [](CURLSH* share) { Curl::ShareCleanup(share); });
    Curl::ShareSetOption(share.get(), CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
    Curl::ShareSetOption(share.get(), CURLSHOPT_SHARE, CURL_LOCK_DATA_SSL_SESSION);
    return share;
}

ConnectionPool::ConnectionPool(const Ref<ConnectionPool>& before)
    : multi_(Curl::MultiInit()),
      share_(before ? before->share_ : MakeShare()) {
    Curl::MultiSetOption(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, MostConnectionsPerHost);
    Curl::MultiSetOption(multi_, CURLMOPT_MAXCONNECTS, MostIdleConnections);
    Curl::MultiSetOption(multi_, CURLMOPT_SOCKETFUNCTION, &OnSocket);
    Curl::MultiSetOption(multi_, CURLMOPT_SOCKETDATA, this);
    Curl::MultiSetOption(multi_, CURLMOPT_TIMERFUNCTION, &OnTimeout);
    Curl::MultiSetOption(multi_, CURLMOPT_TIMERDATA, this);
    timeout_->setSingleShot(true);
    timeout_->setTimerType(Qt::PreciseTimer);
    timeout_->callOnTimeout([this] { Act(CURL_SOCKET_TIMEOUT, 0); });
}

ConnectionPool::~ConnectionPool() {
    // This comes first because libcurl may still call OnSocket and OnTimeout while it closes
    // connections, and they need the members below. Those are deleted later, so they are silenced
    // here, or they could still call into a pool that is gone.
    Curl::MultiCleanup(multi_);
    timeout_->stop();
    for (const auto& [key, notifier] : notifiers_)
        notifier->setEnabled(false);
}

void ConnectionPool::Add(CURL* handle, Listener listener) {
    Curl::EasySetOption(handle, CURLOPT_SHARE, share_.get());
    if (Curl::MultiAdd(multi_, handle) != CURLM_OK)
        throw InvalidOperation("The transfer could not be begun.");
    listeners_[handle] = std::move(listener);
}

void ConnectionPool::Remove(CURL* handle) {
    // A handle that has ended or was never added is passed over, so removing twice does no harm.
    if (listeners_.erase(handle))
        Curl::MultiRemove(multi_, handle);
}

int ConnectionPool::OnSocket(CURL*, curl_socket_t socket, int wanted, void* pool, void*) {
    auto& self = *static_cast<ConnectionPool*>(pool);
    // CURL_POLL_REMOVE matches neither line, so both notifiers go. CURL_POLL_IN leaves just the
    // one for reading.
    self.Watch(socket, QSocketNotifier::Read, wanted == CURL_POLL_IN || wanted == CURL_POLL_INOUT);
    self.Watch(socket, QSocketNotifier::Write, wanted == CURL_POLL_OUT || wanted == CURL_POLL_INOUT);
    return 0;
}

int ConnectionPool::OnTimeout(CURLM*, long milliseconds, void* pool) {
    QTimer& timeout = *static_cast<ConnectionPool*>(pool)->timeout_;
    // A negative time means that no timer is wanted. Zero fires from the event loop, as libcurl
    // must not be entered from here.
    if (milliseconds < 0)
        timeout.stop();
    else
        timeout.start(int(milliseconds));
    return 0;
}

void ConnectionPool::Watch(curl_socket_t socket, QSocketNotifier::Type type, bool isWanted) {
    const auto found = notifiers_.find({socket, type});
    if (found != notifiers_.end() && !isWanted) {
        found->second->setEnabled(false);
        notifiers_.erase(found);
    } else if (found == notifiers_.end() && isWanted) {
        Later<QSocketNotifier> notifier(new QSocketNotifier(socket, type));
        const int event = type == QSocketNotifier::Read ? CURL_CSELECT_IN : CURL_CSELECT_OUT;
        QObject::connect(notifier.get(), &QSocketNotifier::activated, [=, this] { Act(socket, event); });
        notifiers_[{socket, type}] = std::move(notifier);
    }
}

void ConnectionPool::Act(curl_socket_t socket, int events) {
    const AnyRef self(this); // a listener may drop the last reference
    int count = 0;
    Curl::MultiAct(multi_, socket, events, &count);
    while (const CURLMsg* message = Curl::MultiNextMessage(multi_, &count)) {
        // The result is copied before Remove, because the message does not outlive its handle's
        // removal. The note also has its own copy of the listener, which Remove erases from the
        // map.
        notes_.push_back({listeners_.at(message->easy_handle), message->data.result});
        Remove(message->easy_handle);
    }
    while (!notes_.empty()) {
        const Note note = notes_.front();
        // Taken out before it is told, so that a listener that runs an event loop cannot have it
        // told twice.
        notes_.pop_front();
        Guarded("A transfer failed", note.Tell)(note.Result);
    }
}

} // namespace System
