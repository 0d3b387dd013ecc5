/*
 * Gives each refusal from the service an exception type of its own that carries the refusal
 * message, so that a catcher can read its code. The message handlers create them and fail the
 * pending answer with them. They share TandroExceptionBase with the time-out and the missing
 * profile, so one catch can take them all.
 */
#pragma once
// How requests to the co-viewing service fail.

#include "TandroMessages.h"

namespace Pryx::Media::Tandro {

FAILURE(TandroExceptionBase, Failure, "Tandro request failed.")
FAILURE(RequestTimedOutException, TandroExceptionBase, "The Tandro request timed out.")
FAILURE(UnknownProfileException, TandroExceptionBase, "Profile not set.")

template <class Refusal>
struct RefusedException : TandroExceptionBase {
    // The base is initialised first, so the description is read before the reference is moved into
    // Error. The error must not be null.
    explicit RefusedException(Ref<Refusal> error)
        : TandroExceptionBase(error->Description),
          Error(std::move(error)) {}

    Ref<Refusal> Error;
};

struct CreateGroupException : RefusedException<CreateGroupError> {
    using RefusedException::RefusedException;
};

struct JoinGroupException : RefusedException<JoinGroupError> {
    using RefusedException::RefusedException;
};

struct ProfileLeaveException : RefusedException<ProfileLeaveError> {
    using RefusedException::RefusedException;
    // An unknown code falls back to UnexpectedError and so counts as not having left.
    bool HasLeftAlready() const { return Error->Code != ProfileLeaveErrorCode::UnexpectedError; }
};

struct DeviceLeaveException : RefusedException<DeviceLeaveError> {
    using RefusedException::RefusedException;
    bool HasGroupEnded() const { return Error->Code == DeviceLeaveErrorCode::GroupDoesNotExist; }
};

struct GroupStateException : RefusedException<GroupStateError> {
    using RefusedException::RefusedException;
    // False for ProfileNotInGroup: the group goes on without this profile.
    bool HasGroupEnded() const { return Error->Code == GroupStateErrorCode::GroupDoesNotExist; }
};

struct CreatePlayheadException : RefusedException<CreatePlayheadError> {
    using RefusedException::RefusedException;
};

} // namespace Pryx::Media::Tandro
