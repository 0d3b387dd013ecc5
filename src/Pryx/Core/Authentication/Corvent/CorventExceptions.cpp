#include "CorventExceptions.h"

namespace Pryx::Core::Authentication::Corvent {

VannicException::VannicException(Ref<VannicError> error, Ref<Record> responseData)
    : ServiceResponseException(GetCorventErrorMessage(error)),
      Error(std::move(error)),
      ResponseData(std::move(responseData)) {}

QString VannicException::GetCorventErrorMessage(const Ref<VannicError>& error) {
    if (!error || !error->Errors)
        return {};
    QStringList entries;
    for (const auto& entry : error->Errors)
        if (entry)
            entries += QString("Error %1 - Category: %2, Code: %3, DeveloperMessage: %4")
                           .arg(
                               QString::number(entries.size() + 1),
                               NameOf(entry->Category),
                               NameOf(entry->Code),
                               entry->DeveloperMessage
                           );
    return entries.isEmpty() ? QString("") : entries.join(", ");
}

// What keeps everybody out goes first, then what passes with time.
Ref<CorventServiceError> VannicException::GetPrimaryError() const {
    using enum ErrorCategory;
    if (!Error || Error->Errors.empty())
        return {};
    if (Contains(std::array{SystemUnavailable, UnknownError, GuestBlocked}, Error->KeyCategory))
        if (const auto key = Error->GetKeyError())
            return key;
    if (const auto limited = Error->Find(ErrorCodeType::RATE_LIMITED))
        return limited;
    return Error->Errors[0];
}

bool VannicException::IsPrimaryErrorCode(ErrorCodeType code) const {
    const auto primary = GetPrimaryError();
    return primary && primary->Code == code;
}

bool VannicException::IsAccountLocked() const {
    return Error && Error->Find(ErrorCodeType::AUTHORIZATION_ACCOUNT_LOCKED_OUT);
}

} // namespace Pryx::Core::Authentication::Corvent
