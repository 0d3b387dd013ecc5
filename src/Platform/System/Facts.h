#pragma once
// Facts about the device, the package and the process. Read once; tests and `--ten-foot` fill in their own.

#include "Platform/Foundation/Foundation.h"

namespace System {

ENUM(DeviceFamily, Desktop, TenFoot)

struct Version {
    int Major = 0;
    int Minor = 0;
    int Build = 0;
    int Revision = 0;

    QString ToText(int parts = 4) const; // "1.22.0.0"
    static std::optional<Version> Parse(QStringView text);
    auto operator<=>(const Version&) const = default;
};

struct DeviceFacts {
    DeviceFamily Family = DeviceFamily::Desktop;
    QString Id;           // 32 lower-case hexadecimal digits, the same at each start
    QString Name;         // the model
    QString FriendlyName; // what its user calls it, else its name in the network
    QString Manufacturer;
    QString Architecture; // "X64", "X86", "Arm64", "Arm" or "Unknown"
    QString SystemName;   // "Debian GNU/Linux 12"
    Version SystemVersion;
    DeviceFamily ActualFamily = DeviceFamily::Desktop; // as it was started, whichever form is tried on it
};

struct PackageFacts {
    QString Id = "QuillonPlus";
    QString DisplayName = "QuillonPlus";
    System::Version Version;
};

class IProcessFacts {
public:
    virtual ~IProcessFacts() = default;
    virtual TimeSpan UserTime() const = 0; // processor time of all threads since the start
    virtual TimeSpan KernelTime() const = 0;
    virtual quint64 MemoryInUse() const = 0; // bytes
    virtual quint64 MemoryLimit() const = 0;
};

DeviceFacts ReadDeviceFacts(const QString& root = {}); // tests have a file system of their own
PackageFacts ReadPackageFacts();
Ref<IProcessFacts> MakeProcessFacts();

} // namespace System
