#pragma once
// PendingAnswer: where the one request of its kind that is under way waits for its answer.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media::Tandro {

template <class Answer>
class PendingAnswer : public Object {
public:
    // The key tells the answer from those to other requests.
    Task<Ref<Answer>> ExpectAsync(std::optional<QUuid> key, CancellationToken cancellation) {
        const Completion<Ref<Answer>> answer = answer_.emplace();
        key_ = key;
        const int turn = ++turns_;
        const auto ended = co_await Settle(Wait(answer.Task(), cancellation));
        if (turn == turns_) { // else the next request waits here already
            answer_.reset();
            key_.reset();
        }
        co_return co_await ended.Work;
    }

    bool IsWaiting() const { return answer_.has_value(); }
    const std::optional<QUuid>& Key() const { return key_; }
    bool Matches(const std::optional<QUuid>& key) const { return key_ && key_ == key; }

    // Both resume the request before they return, and do nothing when none waits.
    void Complete(const Ref<Answer>& answer) {
        if (const auto waiting = answer_)
            waiting->Set(answer);
    }
    template <class F>
    void Fail(F failure) {
        if (const auto waiting = answer_)
            waiting->Fail(std::move(failure));
    }

private:
    std::optional<Completion<Ref<Answer>>> answer_;
    std::optional<QUuid> key_;
    int turns_ = 0;
};

} // namespace Pryx::Media::Tandro
