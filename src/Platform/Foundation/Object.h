#pragma once
// Object, Ref and Weak: the one kind of shared reference. The count lives in the object, so a reference can
// be taken from `this` anywhere, constructors included. Using an absent Ref throws NullReference.

#include <atomic>
#include <type_traits>
#include <utility>

namespace Foundation {

class Object;
template <class T>
class Ref;

namespace Detail {
struct WeakCell {
    const Object* Target;
    int References;
};
} // namespace Detail

class Object {
public:
    Object() = default;
    Object(const Object&) {} // copies the members of derived types, never the count
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

private:
    friend class AnyRef;
    friend class AnyWeak;
    template <class T, class... Arguments>
    friend Ref<T> New(Arguments&&... arguments);

    // A reference taken while the object is being destroyed must not destroy it again.
    static constexpr int Dying = 1 << 30;

    void AddReference() const { references_.fetch_add(1, std::memory_order_relaxed); }
    void DropReference() const;
    bool IsDying() const { return references_ >= Dying; }

    mutable std::atomic<int> references_{1}; // the maker's: New passes it on, an object on the stack keeps it
    mutable Detail::WeakCell* weak_ = nullptr;
};

// The object that counts the references to `target`. An interface is no Object, but its implementation is.
template <class T>
const Object* OwnerOf(T* target) {
    if constexpr (std::is_base_of_v<Object, T>)
        return target;
    else
        return dynamic_cast<const Object*>(target);
}

// What all references share, whatever their type. It keeps Ref<T> small: thousands of them are compiled.
class AnyRef {
public:
    AnyRef() = default;
    explicit AnyRef(const Object* object) : AnyRef(object, object) {}
    AnyRef(const void* target, const Object* owner);
    AnyRef(const AnyRef& other) : AnyRef(other.target_, other.owner_) {}
    AnyRef(AnyRef&& other) noexcept;
    AnyRef& operator=(AnyRef other) noexcept;
    ~AnyRef();

    explicit operator bool() const { return target_; }
    bool operator==(const AnyRef& other) const { return owner_ == other.owner_; }
    Object* Owner() const { return const_cast<Object*>(owner_); }

protected:
    [[noreturn]] static void ThrowNull(const char* where);

    void* target_ = nullptr;
    const Object* owner_ = nullptr;
};

template <class T>
class Ref : public AnyRef {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* target) : AnyRef(target, target ? OwnerOf(target) : nullptr) {}

    template <class Derived>
        requires std::is_convertible_v<Derived*, T*>
    Ref(const Ref<Derived>& other) : AnyRef(static_cast<T*>(other.Get()), other.Owner()) {}

    T* Get() const { return static_cast<T*>(target_); }
    T& operator*() const { return *operator->(); }

    T* operator->() const {
        if (!target_)
            ThrowNull(__PRETTY_FUNCTION__);
        return Get();
    }

    // The same object as a U, which may be a base, a derived class or an interface; absent when it is none.
    template <class U>
    Ref<U> As() const {
        return Ref<U>(dynamic_cast<U*>(Owner()));
    }
};

template <class T, class... Arguments>
Ref<T> New(Arguments&&... arguments) {
    T* made = new T(std::forward<Arguments>(arguments)...);
    Ref<T> reference(made);
    static_cast<const Object*>(made)->DropReference(); // the maker's count passes to the reference
    return reference;
}

// A reference that does not keep its object alive. Main thread only.
class AnyWeak {
public:
    AnyWeak() = default;
    explicit AnyWeak(const Object* object);
    AnyWeak(const AnyWeak& other);
    AnyWeak& operator=(AnyWeak other) noexcept;
    ~AnyWeak();

    AnyRef Lock() const;

private:
    Detail::WeakCell* cell_ = nullptr;
};

template <class T>
class Weak : AnyWeak {
public:
    Weak() = default;
    Weak(const Ref<T>& target) : AnyWeak(target.Owner()) {}
    explicit Weak(T* target) : AnyWeak(OwnerOf(target)) {}

    Ref<T> Lock() const { return Ref<T>(dynamic_cast<T*>(AnyWeak::Lock().Owner())); }
};

} // namespace Foundation
