#pragma once
// IKidProofExit: what the modal answers that stands between a child and the other profiles.

namespace Pryx::Logic {

class IKidProofExit {
public:
    virtual ~IKidProofExit() = default;
    virtual bool IsPinCodeVerified() const = 0; // false also when it was closed without an answer
};

} // namespace Pryx::Logic
