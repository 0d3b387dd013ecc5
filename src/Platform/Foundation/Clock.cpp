#include "Clock.h"

#include "Alert.h"

#include <algorithm>
#include <map>
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTimer>

namespace Foundation {

// All timers of the process behind a single QTimer: thousands of delays cost no more than a map.
class TimerQueue {
public:
    struct FrozenTime {
        DateTime Now;
        TimeSpan Elapsed;
    };

    static TimerQueue& Instance() {
        static auto* queue = new TimerQueue; // never destroyed: timers may end during process exit
        return *queue;
    }

    TimeSpan Elapsed() const { return Frozen ? Frozen->Elapsed : TimeSpan(running_.nsecsElapsed() / 100); }

    Timer::Key Add(TimeSpan after, std::function<void()> run) {
        Timer::Key key(Elapsed() + std::max(after, TimeSpan::zero()), ++lastNumber_);
        waiting_.emplace(key, std::move(run));
        if (waiting_.begin()->first == key)
            WaitForNext();
        return key;
    }

    void Remove(const Timer::Key& key) { waiting_.erase(key); }

    // Runs the first timer due by `time`. It is out of the map by then: its function may add and remove.
    bool RunNextDueBy(TimeSpan time) {
        if (waiting_.empty() || waiting_.begin()->first.first > time)
            return false;
        auto next = waiting_.extract(waiting_.begin());
        if (Frozen)
            MoveFrozenTo(std::max(next.key().first, Frozen->Elapsed));
        Guarded("A timer failed", std::ref(next.mapped()))();
        return true;
    }

    void MoveFrozenTo(TimeSpan elapsed) {
        Frozen->Now = Frozen->Now + (elapsed - Frozen->Elapsed);
        Frozen->Elapsed = elapsed;
    }

    void WaitForNext() {
        constexpr TimeSpan Longest = 1h; // QTimer takes an int of milliseconds; after an hour we look again
        if (Frozen || waiting_.empty() || !QCoreApplication::instance())
            return;
        const TimeSpan wait =
            std::clamp(waiting_.begin()->first.first - Elapsed(), TimeSpan::zero(), Longest);
        AlarmClock().start(std::chrono::ceil<std::chrono::milliseconds>(wait));
    }

    std::optional<FrozenTime> Frozen;

private:
    TimerQueue() { running_.start(); }

    QTimer& AlarmClock() {
        if (!alarm_) {
            alarm_ = new QTimer(QCoreApplication::instance());
            alarm_->setSingleShot(true);
            alarm_->setTimerType(Qt::PreciseTimer);
            QObject::connect(alarm_, &QTimer::timeout, [this] {
                const TimeSpan now = Elapsed(); // timers that are set meanwhile wait for the next turn
                while (RunNextDueBy(now - TimeSpan(1))) {}
                WaitForNext();
            });
        }
        return *alarm_;
    }

    std::map<Timer::Key, std::function<void()>> waiting_;
    qint64 lastNumber_ = 0;
    QElapsedTimer running_;
    QTimer* alarm_ = nullptr;
};

bool Clock::IsWithin(TimeSpan span, DateTime since) {
    const TimeSpan age = Now() - since;
    return age >= 0s && age < span;
}

DateTime Clock::Now() {
    if (auto& frozen = TimerQueue::Instance().Frozen)
        return frozen->Now;
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return DateTime::FromUnix(std::chrono::duration_cast<TimeSpan>(sinceEpoch));
}

TimeSpan Clock::Elapsed() {
    return TimerQueue::Instance().Elapsed();
}

void Clock::Freeze(DateTime now) {
    TimerQueue::Instance().Frozen = TimerQueue::FrozenTime{now, Elapsed()};
}

void Clock::Advance(TimeSpan span) {
    auto& queue = TimerQueue::Instance();
    const TimeSpan end = Elapsed() + span;
    while (queue.RunNextDueBy(end)) {}
    queue.MoveFrozenTo(end);
}

void Clock::Thaw() {
    auto& queue = TimerQueue::Instance();
    queue.Frozen.reset();
    queue.WaitForNext();
}

Timer::Timer(TimeSpan after, std::function<void()> run)
    : key_(TimerQueue::Instance().Add(after, std::move(run))) {}

Timer& Timer::operator=(Timer&& other) noexcept {
    Timer moved(std::move(other)); // ends the old timer
    std::swap(key_, moved.key_);
    return *this;
}

Timer::~Timer() {
    if (key_ != Key())
        TimerQueue::Instance().Remove(key_);
}

} // namespace Foundation
