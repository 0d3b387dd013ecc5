/*
 * Checks how versions are read, printed and compared, what is measured of the running process, by
 * which id and names the device is known, and how package addresses lead to resources. The names
 * are read below a root folder that the test fills itself, so they do not hang on the machine's
 * own files.
 */
#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"

#include <QDir>
#include <QRegularExpression>
#include <QTemporaryDir>

using namespace System;
using namespace Testing;

TEST(Facts, VersionsAreTextsOfOneToFourNumbers) {
    EXPECT_EQ(Version::Parse(u"1.22.3")->ToText(), "1.22.3.0");
    EXPECT_EQ(Version::Parse(u"1.22.3.4")->ToText(3), "1.22.3");
    // Parts compare as numbers: as text, 1.10 would come before 1.9.
    EXPECT_LT(*Version::Parse(u"1.9"), *Version::Parse(u"1.10"));
    for (const char* text : {"", "1.", "1.x", "1.-2", "1.2.3.4.5", "99999999999"})
        EXPECT_FALSE(Version::Parse(QString(text))) << text;
}

TEST(Facts, TheProcessIsMeasured) {
    const Ref<IProcessFacts> process = MakeProcessFacts();
    const quint64 memory = process->MemoryInUse();
    const TimeSpan time = process->UserTime();
    // Filling all 64 MiB touches each page, so that the memory is really taken; the check below
    // leaves 4 MiB of slack.
    const std::vector<char> some(64 << 20, 'x');
    while (process->UserTime() + process->KernelTime() < time + 20ms) {}
    EXPECT_GT(process->MemoryInUse(), memory + (60 << 20));
    EXPECT_GT(process->MemoryLimit(), process->MemoryInUse());
}

TEST(Facts, TheDeviceKeepsItsId) {
    const DeviceFacts device = ReadDeviceFacts();
    EXPECT_TRUE(QRegularExpression("^[0-9a-f]{32}$").match(device.Id).hasMatch());
    EXPECT_EQ(device.Id, ReadDeviceFacts().Id);
    EXPECT_GT(ReadPackageFacts().Version, Version());
}

TEST(Facts, TheDeviceIsCalledWhatItsUserCallsIt) {
    const QTemporaryDir root;
    const auto write = [&](const QString& path, const QByteArray& content) {
        QDir(root.path()).mkpath(QFileInfo(path).path());
        QFile file(root.filePath(path));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
    };
    // Nothing is written yet, so the host name has to serve.
    EXPECT_EQ(ReadDeviceFacts(root.path()).FriendlyName, QSysInfo::machineHostName());
    // The 14 characters come with a closing zero byte, counted in the 15, which must not end up in
    // the name.
    write("proc/device-tree/model", QByteArray("Raspberry Pi 4\0", 15));
    write(
        "etc/machine-info", "CHASSIS=\"desktop\"\nPRETTY_HOSTNAME=\"Noor’s \\\"big\\\" one\"\nLOCATION=here\n"
    );
    const DeviceFacts device = ReadDeviceFacts(root.path());
    EXPECT_EQ(device.FriendlyName, "Noor’s \"big\" one");
    EXPECT_EQ(device.Name, "Raspberry Pi 4");
    write("etc/machine-info", "PRETTY_HOSTNAME=Attic\n");
    EXPECT_EQ(ReadDeviceFacts(root.path()).FriendlyName, "Attic");
}

TEST(Resources, AreFoundByTheirPackageAddress) {
    EXPECT_EQ(ResourceUrl("ms-appx:///Assets/a.png"), QUrl("qrc:/Assets/a.png"));
    EXPECT_EQ(ResourceUrl("https://example.com/a.png"), QUrl("https://example.com/a.png"));
    // The source of this test is itself packed as an asset, so it can look for its own name.
    EXPECT_TRUE(ReadResource("ms-appx:///Assets/FactsTests.cpp").contains("AreFoundByTheirPackageAddress"));
    for (const char* address : {"ms-appx:///Assets/none", "ms-appx:///../../etc/passwd", "/etc/passwd"})
        EXPECT_THROW(ReadResource(address), FileNotFound) << address;
}
