/*
 * Looks into kept exceptions and describes them with their causes. A Caught rethrows its pointer
 * once to learn whether it holds a Failure; Text and IsFatal then follow the chain of Inner, and
 * rethrow again only for foreign exceptions.
 */
#include "Failure.h"

#include "ClassName.h"

#include <new>

namespace Foundation {

Caught::Caught(std::exception_ptr pointer) : pointer_(std::move(pointer)) {
    if (!pointer_)
        return;
    try {
        std::rethrow_exception(pointer_);
    } catch (const Failure& failure) {
        failure_ = &failure;
    } catch (...) {}
}

QString Caught::Text() const {
    if (!pointer_)
        return {};
    if (failure_) {
        const QString text = failure_->FullName() + ": " + failure_->Message;
        return failure_->Inner ? text + " <- " + failure_->Inner.Text() : text;
    }
    try {
        std::rethrow_exception(pointer_);
    } catch (const std::exception& foreign) {
        return foreign.what();
    } catch (...) {
        return "unknown failure";
    }
}

bool Caught::IsFatalOrCanceled() const {
    return As<Cancelled>() || IsFatal();
}

bool Caught::IsFatal() const {
    // A Failure is fatal only through what it wraps; the chain ends in false at an empty Inner.
    if (failure_ || !pointer_)
        return failure_ && failure_->Inner.IsFatal();
    try {
        Throw();
    } catch (const std::bad_alloc&) {
        return true;
    } catch (...) {
        return false;
    }
}

// As is asked first because -> gives null for an empty or foreign Inner.
Failure::Failure(QString message, Caught inner, quint32 code)
    : Message(std::move(message)),
      Inner(std::move(inner)),
      Code(code),
      IsTransient(Inner.As<Failure>() && Inner->IsTransient) {}

QString Failure::FullName() const {
    return ClassName(typeid(*this)).replace("::", ".");
}

const char* Failure::what() const noexcept {
    // Kept in a member so that the returned pointer outlives the call. Message is not read again
    // once text_ is filled.
    if (text_.isEmpty())
        text_ = Message.toUtf8();
    return text_.constData();
}

} // namespace Foundation
