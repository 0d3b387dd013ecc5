#pragma once
// What the service of co-viewing groups answers when a group is not as this device thinks.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media::Tandro {

ENUM(GroupStateErrorCode, GroupDoesNotExist, ProfileNotInGroup, UnexpectedError)
WIRE(GroupStateErrorCode, "GROUP_DOES_NOT_EXIST", "PROFILE_NOT_IN_GROUP", "UNEXPECTED_ERROR")
FALLBACK(GroupStateErrorCode, UnexpectedError)

struct GroupStateError : RecordOf<GroupStateError> {
    QString Description;
    QUuid GroupId;
    GroupStateErrorCode Code = GroupStateErrorCode::UnexpectedError;

    RECORD(FIELD(Description, "description"), FIELD(GroupId, "groupId"), FIELD(Code, "code"))
};

struct GroupStateException : Failure {
    explicit GroupStateException(Ref<GroupStateError> error)
        : Failure(error ? error->Description : QString()),
          Error(std::move(error)) {}

    bool HasGroupEnded() const { return Error && Error->Code == GroupStateErrorCode::GroupDoesNotExist; }

    Ref<GroupStateError> Error; // may be absent
};

} // namespace Pryx::Media::Tandro
