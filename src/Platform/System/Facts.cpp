#include "Facts.h"

#include <QCryptographicHash>
#include <QFile>
#include <QRegularExpression>
#include <QSysInfo>
#include <sys/resource.h>
#include <unistd.h>

namespace System {

QString Version::ToText(int parts) const {
    QStringList texts;
    for (const int part : {Major, Minor, Build, Revision})
        texts += QString::number(part);
    return texts.mid(0, parts).join(u'.');
}

std::optional<Version> Version::Parse(QStringView text) {
    const auto texts = text.split(u'.');
    std::array<int, 4> numbers{};
    if (texts.size() > qsizetype(numbers.size()))
        return {};
    for (qsizetype i = 0; i < texts.size(); ++i) {
        bool isNumber = false;
        numbers[i] = texts[i].toInt(&isNumber);
        if (!isNumber || numbers[i] < 0)
            return {};
    }
    return Version{numbers[0], numbers[1], numbers[2], numbers[3]};
}

static QString Line(const QString& path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readLine()).trimmed() : QString();
}

// The machine's own id is not for others: derive one from it that nobody can turn back.
static QString DeviceId() {
    const QByteArray seed = "QuillonPlus" + QSysInfo::machineUniqueId();
    return QString::fromLatin1(QCryptographicHash::hash(seed, QCryptographicHash::Sha256).toHex().first(32));
}

static QString Architecture() {
    static const QHash<QString, QString> names{
        {"x86_64", "X64"}, {"i386", "X86"}, {"arm64", "Arm64"}, {"arm", "Arm"}
    };
    return names.value(QSysInfo::buildCpuArchitecture(), "Unknown");
}

// As typed in the settings of the desktop.
static QString PrettyHostName(const QString& root) {
    QFile file(root + "/etc/machine-info");
    if (!file.open(QFile::ReadOnly))
        return {};
    static const QRegularExpression entry(
        R"(^PRETTY_HOSTNAME=(["']?)(.*)\1\s*$)", QRegularExpression::MultilineOption
    );
    static const QRegularExpression escaped(R"(\\(.))");
    return entry.match(QString::fromUtf8(file.readAll())).captured(2).replace(escaped, R"(\1)").trimmed();
}

DeviceFacts ReadDeviceFacts(const QString& root) {
    const QString model = Line(root + "/sys/class/dmi/id/product_name");
    const QString board = Line(root + "/proc/device-tree/model").remove(QChar::Null); // with an ARM processor
    const QString name = PrettyHostName(root);
    return {
        .Id = DeviceId(),
        .Name = model.isEmpty() ? board : model,
        .FriendlyName = name.isEmpty() ? QSysInfo::machineHostName() : name,
        .Manufacturer = Line(root + "/sys/class/dmi/id/sys_vendor"),
        .Architecture = Architecture(),
        .SystemName = QSysInfo::prettyProductName(),
        .SystemVersion = Version::Parse(QSysInfo::productVersion()).value_or(Version()),
    };
}

PackageFacts ReadPackageFacts() {
    return {.Version = Version::Parse(QStringLiteral(PACKAGE_VERSION)).value_or(Version())};
}

namespace {
class ProcessFacts final : public Object, public IProcessFacts {
public:
    TimeSpan UserTime() const override { return ToSpan(Usage().ru_utime); }
    TimeSpan KernelTime() const override { return ToSpan(Usage().ru_stime); }

    quint64 MemoryInUse() const override {
        return Line("/proc/self/statm").section(u' ', 1, 1).toULongLong() * PageSize();
    }

    // What the group of this process may use, else what the machine has.
    quint64 MemoryLimit() const override {
        const quint64 installed = sysconf(_SC_PHYS_PAGES) * PageSize();
        const QString group = Line("/proc/self/cgroup").section(u':', 2);
        bool isLimited = false;
        const quint64 limit = Line("/sys/fs/cgroup" + group + "/memory.max").toULongLong(&isLimited);
        return isLimited ? std::min(limit, installed) : installed;
    }

private:
    static quint64 PageSize() { return sysconf(_SC_PAGESIZE); }

    static rusage Usage() {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage;
    }

    static TimeSpan ToSpan(const timeval& time) {
        return std::chrono::seconds(time.tv_sec) + std::chrono::microseconds(time.tv_usec);
    }
};
} // namespace

Ref<IProcessFacts> MakeProcessFacts() {
    return New<ProcessFacts>();
}

} // namespace System
