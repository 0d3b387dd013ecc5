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

Failure::Failure(QString message, Caught inner, quint32 code)
    : Message(std::move(message)),
      Inner(std::move(inner)),
      Code(code) {}

QString Failure::FullName() const {
    return ClassName(typeid(*this)).replace("::", ".");
}

const char* Failure::what() const noexcept {
    if (text_.isEmpty())
        text_ = Message.toUtf8();
    return text_.constData();
}

Triage Judge(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const Cancelled&) {
        return Triage::Cancelled;
    } catch (const std::bad_alloc&) {
        return Triage::Fatal;
    } catch (const Failure& outer) { // whatever has wrapped it
        const bool isFatal = outer.Inner && Judge(outer.Inner.Pointer()) == Triage::Fatal;
        return isFatal ? Triage::Fatal : Triage::Other;
    } catch (...) {
        return Triage::Other;
    }
}

} // namespace Foundation
