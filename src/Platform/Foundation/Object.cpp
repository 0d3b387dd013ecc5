/*
 * Keeps objects alive by a count inside them: AnyRef raises it and drops it, and the last drop
 * deletes the object. Weak references share a small separately counted cell, whose target the
 * destructor clears, so Lock gives an absent reference afterwards.
 */
#include "Object.h"

#include "Failure.h"

namespace Foundation {

Object::~Object() {
    // One is the maker's count of an object on the stack; Dying means that DropReference is
    // deleting it.
    if (const int count = references_; count > 1 && count != Dying)
        qFatal("An object was destroyed while references to it live: make it with New, not on the stack.");
    if (weak_) {
        weak_->Target = nullptr;
        if (--weak_->References == 0)
            delete weak_;
    }
}

void Object::DropReference() const {
    if (references_.fetch_sub(1, std::memory_order_acq_rel) != 1)
        return;
    // References taken and dropped during destruction count from Dying up and back, so they never
    // reach the last drop again.
    references_ = Dying;
    delete this;
}

AnyRef::AnyRef(const void* target, const Object* owner) : target_(const_cast<void*>(target)), owner_(owner) {
    if (owner_)
        owner_->AddReference();
}

AnyRef::AnyRef(AnyRef&& other) noexcept
    : target_(std::exchange(other.target_, nullptr)),
      owner_(std::exchange(other.owner_, nullptr)) {}

AnyRef& AnyRef::operator=(AnyRef other) noexcept {
    std::swap(target_, other.target_);
    std::swap(owner_, other.owner_);
    return *this;
}

AnyRef::~AnyRef() {
    if (owner_)
        owner_->DropReference();
}

void AnyRef::ThrowNull(const char* where) {
    // Clang's signature ends in "[T = Foo]", which leaves "Foo".
    const QString type = QString::fromLatin1(where).section("[T = ", 1).chopped(1);
    throw NullReference(QStringLiteral("Object reference not set to an instance of an object (%1).").arg(type)
    );
}

AnyWeak::AnyWeak(const Object* object) {
    if (!object)
        return;
    if (!object->weak_)
        object->weak_ = new Detail::WeakCell{object, 1};
    // The object itself holds the cell's first reference, so the cell outlives whichever side goes
    // last.
    cell_ = object->weak_;
    ++cell_->References;
}

AnyWeak::AnyWeak(const AnyWeak& other) : cell_(other.cell_) {
    if (cell_)
        ++cell_->References;
}

AnyWeak& AnyWeak::operator=(AnyWeak other) noexcept {
    std::swap(cell_, other.cell_);
    return *this;
}

AnyWeak::~AnyWeak() {
    if (cell_ && --cell_->References == 0)
        delete cell_;
}

AnyRef AnyWeak::Lock() const {
    const bool alive = cell_ && cell_->Target && !cell_->Target->IsDying();
    return AnyRef(alive ? cell_->Target : nullptr);
}

} // namespace Foundation
