#pragma once
// Failures are exceptions derived from Failure. Logs name them by class and namespace: choose both with care.

#include <exception>
#include <QString>

namespace Foundation {

class Failure;

// A failure kept for later: the inner one of another failure, or one on its way to a log.
class Caught {
public:
    Caught() = default;
    Caught(std::exception_ptr pointer);
    static Caught Current() { return Caught(std::current_exception()); } // inside a catch clause

    explicit operator bool() const { return bool(pointer_); }
    const Failure* operator->() const { return failure_; } // null for a foreign exception
    const std::exception_ptr& Pointer() const { return pointer_; }
    QString Text() const; // with the inner failures

    // A caller handles any other failure as it sees fit, and must pass these on.
    bool IsFatalOrCanceled() const;
    bool IsFatal() const; // out of memory, whatever has wrapped it: never swallowed

    [[noreturn]] void Throw() const { std::rethrow_exception(pointer_); }

    template <class F>
    const F* As() const {
        return dynamic_cast<const F*>(failure_);
    }

private:
    std::exception_ptr pointer_;
    const Failure* failure_ = nullptr; // owned by pointer_
};

class Failure : public std::exception {
public:
    static constexpr quint32 GeneralCode = 0x80131500;

    explicit Failure(QString message, Caught inner = {}, quint32 code = GeneralCode);

    QString FullName() const; // "Sample.Errors.LocationNotAllowedException"
    QString Name() const { return FullName().section(u'.', -1); }
    const char* what() const noexcept override;

    QString Message;
    Caught Inner;
    quint32 Code; // what logs and customer support see

    // The line or the service is in trouble, or so is the cause. Nobody has to mend that: where it is
    // swallowed, it is a warning, and any other failure a fault to be reported.
    bool IsTransient;

private:
    mutable QByteArray text_;
};

// Declares a failure in one line: FAILURE(Class, Base, "Default message.", code). The code may be left out,
// and other members can be set behind it: FAILURE(Class, Base, "…", GeneralCode, IsTransient = true). A
// failure with members of its own is a class derived by hand.
#define FAILURE(Class_, Base_, Message_, ...) \
    struct Class_ : Base_ { \
        explicit Class_(QString message = QStringLiteral(Message_), ::Foundation::Caught inner = {}) \
            : Base_(std::move(message), std::move(inner)) { \
            __VA_OPT__(Code = __VA_ARGS__;) \
        } \
        explicit Class_(::Foundation::Caught inner) : Class_(QStringLiteral(Message_), std::move(inner)) {} \
    };

FAILURE(Cancelled, Failure, "A task was canceled.", 0x8013153B)
FAILURE(TimeoutFailure, Failure, "The operation has timed out.", 0x80131505)
FAILURE(
    InvalidOperation, Failure, "Operation is not valid due to the current state of the object.", 0x80131509
)
FAILURE(NotImplemented, Failure, "The method or operation is not implemented.", 0x80004001)
FAILURE(KeyNotFound, Failure, "The given key was not present in the dictionary.", 0x80131577)
FAILURE(NullReference, Failure, "Object reference not set to an instance of an object.", 0x80004003)

} // namespace Foundation
