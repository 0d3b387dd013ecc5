#pragma once
// How the compiler turns a function that returns Task into a coroutine, and what keeps its surroundings
// alive: a member function holds its object, a lambda with captures is held by Async. Included by Task.h.

#include "Task.h"

#include <functional>

namespace Foundation::Detail {

template <class T>
class PromiseBase {
public:
    Task<T> get_return_object() { return Task<T>(state_); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept { return Ending(); }
    void unhandled_exception() { state_->SetFailure(std::current_exception()); }

protected:
    // Parameters and owner end before the waiters resume, not with the last copy of the task.
    struct Ending {
        bool await_ready() noexcept { return false; }

        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> coroutine) noexcept {
            auto state = std::move(coroutine.promise().state_);
            auto owner = std::move(coroutine.promise().owner_);
            coroutine.destroy();
            state->Complete();
        }

        void await_resume() noexcept {}
    };

    Ref<TaskStateOf<T>> state_ = New<TaskStateOf<T>>();
    AnyRef owner_;
};

template <class T>
class Promise : public PromiseBase<T> {
public:
    template <class U>
    void return_value(U&& value) {
        this->state_->Value.emplace(std::forward<U>(value));
    }
};

template <>
class Promise<void> : public PromiseBase<void> {
public:
    void return_void() { state_->Value.emplace(); }
};

template <class T>
class MemberPromise : public Promise<T> {
public:
    template <class Self, class... Parameters>
    explicit MemberPromise(Self& self, Parameters&&...) {
        this->owner_ = AnyRef(&self);
    }
};

// The captures of a lambda live in the lambda, not in its coroutine. Async keeps the lambda in a holder and
// calls it inside a CapturesScope, where the new coroutine finds the holder. Called directly, it finds none.
using TypeTag = const void*;

template <class T>
inline constexpr char TagByte = 0;

template <class T>
inline constexpr TypeTag TagOf = &TagByte<T>;

template <class Signature>
inline constexpr TypeTag TagOf<std::function<Signature>> = nullptr; // some lambda is inside: any tag matches

template <class Member>
inline constexpr bool IsPlainPointer =
    std::is_pointer_v<Member> && std::is_base_of_v<Object, std::remove_cv_t<std::remove_pointer_t<Member>>>;

struct PlainPointerSearch {
    bool* Found;

    template <class... Part>
    void operator()(const char*, Part&&...) const {
        *Found |= (IsPlainPointer<std::remove_cvref_t<Part>> || ...);
    }
};

// Whether a lambda has captured `this` or another plain pointer to a shared object, which keeps nothing
// alive.
template <class Lambda>
bool HoldsPlainPointer(const Lambda& lambda) {
    bool found = false;
    if constexpr (!std::is_empty_v<Lambda>)
        __builtin_dump_struct(&lambda, PlainPointerSearch{&found}); // calls it with each member
    return found;
}

class CapturesScope {
public:
    enum class Owner { Given, NotNeeded, Missing };

    CapturesScope(const Object* holder, TypeTag lambda, Owner owner);
    CapturesScope(const CapturesScope&) = delete;
    CapturesScope& operator=(const CapturesScope&) = delete;
    ~CapturesScope();

    static AnyRef Take(TypeTag lambda); // ends the process with an explanation when nobody holds the captures

private:
    const Object* holder_;
    TypeTag lambda_;
    Owner owner_;
    CapturesScope* outer_;
};

template <class T, class Lambda>
class LambdaPromise : public Promise<T> {
public:
    LambdaPromise() {
        if constexpr (!std::is_empty_v<Lambda>)
            this->owner_ = CapturesScope::Take(TagOf<std::remove_const_t<Lambda>>);
    }
};

// Tells a lambda from a member function: in its own body a lambda's type is still incomplete.
template <class T>
concept Complete = requires { sizeof(T); };

template <class T, class First>
struct PromiseFor {
    using Type = Promise<T>;
};

template <class T, class Self>
struct PromiseFor<T, Self&> {
    static_assert(
        std::is_base_of_v<Object, Self>,
        "A coroutine takes its parameters by value, and its class, if it has one, is derived from Object."
    );
    using Type = MemberPromise<T>;
};

template <class T, class Lambda>
    requires(!Complete<Lambda>)
struct PromiseFor<T, Lambda&> {
    using Type = LambdaPromise<T, Lambda>;
};

} // namespace Foundation::Detail

template <class T>
struct std::coroutine_traits<Foundation::Task<T>> {
    using promise_type = Foundation::Detail::Promise<T>;
};

template <class T, class First, class... Rest>
struct std::coroutine_traits<Foundation::Task<T>, First, Rest...> {
    static_assert(
        !std::is_rvalue_reference_v<First> && (!std::is_reference_v<Rest> && ...),
        "A coroutine takes its parameters by value: a reference would dangle after the first wait."
    );
    using promise_type = typename Foundation::Detail::PromiseFor<T, First>::Type;
};
