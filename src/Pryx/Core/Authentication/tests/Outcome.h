#pragma once

#include "Platform/Testing/Testing.h"
#include "Pryx/Core/Authentication/Corvent/CorventService.h"

// How a call ends: "ok", the code of a refusal, or the class of another failure with what it says.
inline QString OutcomeOf(const AnyTask& call) {
    using namespace Pryx::Corvent;
    RunToEnd(WaitUntilCompleted(call));
    const Caught failure(call.Failure());
    if (!failure)
        return "ok";
    if (const auto* refusal = failure.As<VannicException>())
        return refusal->GetPrimaryError() ? NameOf(refusal->GetPrimaryError()->Code) : "refused";
    const auto* velisk = failure.As<VeliskLoginExceptionBase>();
    return failure->Name() + ": " + (velisk ? velisk->ErrorMessage : failure->Message);
}
