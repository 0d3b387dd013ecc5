#pragma once
// What all string services share: one for each dictionary of texts, see StringServices.h.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class IStringService {
public:
    virtual ~IStringService() = default;

    // For keys that are put together at run time; all others have a getter. Empty when there is no such text.
    virtual QString GetResource(const QString& key) const = 0;

    Event<> Changed; // another language, or newer texts: whoever has filled a text fills it again
};

} // namespace Pryx::Logic
