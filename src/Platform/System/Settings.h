#pragma once
// Settings: small values by name that outlast the process. Each comes back as what it was: bool, int, qint64,
// double, text, date-time or time span.
//     machine.Settings->Set("environment", "prod");
//     const QString environment = machine.Settings->Get("environment").As<QString>().value_or("prod");

#include "Platform/Foundation/Foundation.h"

namespace System {

class ISettings {
public:
    virtual ~ISettings() = default;

    virtual Value Get(const QString& name) const = 0;              // null when it is not there
    virtual void Set(const QString& name, const Value& value) = 0; // null removes it; soon on disk
    virtual QStringList Names() const = 0;
    virtual Task<> SaveAsync() = 0; // now, before the process ends
};

Ref<ISettings> OpenSettings(const QString& path); // a file that cannot be read counts as empty, with an alert
Ref<ISettings> MakeSettings();                    // in memory, for tests

} // namespace System
