/*
 * Keeps named values in memory and, for a store with a file, writes them all as one JSON document.
 * A Set there raises a version and starts one timer for each batch of changes; SaveAsync then
 * hands a worker a snapshot with its version, and VersionedFile drops a snapshot that is not newer
 * than the last one written. The destructor writes through the same check, on its own thread.
 */
#include "Settings.h"

#include "Files.h"
#include "Folder.h"

#include <mutex>
#include <QLocale>

namespace System {

namespace {
// In the file, each value stands under the name of its kind: {"volume": {"double": "0.5"}}.
Json WriteValue(const Value& value) {
    const auto entry = [](const char* kind, Json content) {
        Json json = Json::Object();
        json.Add(kind, std::move(content));
        return json;
    };
    if (const auto flag = value.As<bool>())
        return entry("bool", *flag);
    if (const auto number = value.As<int>())
        return entry("int", *number);
    if (const auto number = value.As<qint64>())
        return entry("long", *number);
    if (const auto number = value.As<double>()) // as text, because JSON has no infinity
        return entry("double", QString::number(*number, 'g', QLocale::FloatingPointShortest));
    if (const auto text = value.As<QString>())
        return entry("text", *text);
    if (const auto date = value.As<DateTime>())
        return entry("date", Json::Array({date->Ticks, date->OffsetMinutes}));
    if (const auto span = value.As<TimeSpan>())
        return entry("span", qint64(span->count()));
    // A null result marks a kind that cannot be stored; MemorySettings::Set relies on it to refuse
    // the value.
    return {};
}

Value ReadValue(const Json& entry) {
    // An entry without exactly one member reads as null, which Set takes as a removal: a malformed
    // entry is left out while the others still load.
    if (entry.Members().size() != 1)
        return {};
    const Json& content = entry.Members().front();
    const qint64 number = content.ToInteger().value_or(0);
    if (content.Name == "bool")
        return content.ToBool();
    if (content.Name == "int")
        return int(number);
    if (content.Name == "long")
        return number;
    if (content.Name == "double")
        return content.ToText().toDouble();
    if (content.Name == "text")
        return content.ToText();
    if (content.Name == "span")
        return TimeSpan(number);
    if (content.Name == "date" && content.Members().size() == 2)
        return DateTime{
            content.Members()[0].ToInteger().value_or(0), int(content.Members()[1].ToInteger().value_or(0))
        };
    return {};
}

class MemorySettings : public Object, public ISettings {
public:
    Value Get(const QString& name) const override {
        const Value* value = values_.Find(name);
        return value ? *value : Value();
    }

    void Set(const QString& name, const Value& value) override {
        if (value.IsNull())
            values_.Remove(name);
        else if (WriteValue(value).IsNull())
            throw ArgumentFailure("value", "Settings keep no values of this kind: " + name);
        else
            values_[name] = value;
    }

    QStringList Names() const override {
        QStringList names;
        for (const auto& entry : values_)
            names += entry.Name;
        return names;
    }

    Task<> SaveAsync() override { co_return; }

protected:
    Values values_;
};

// Written by workers and, in the end, by the main thread, which must not lose to an older write.
class VersionedFile : public Object {
public:
    explicit VersionedFile(QString path) : Path(std::move(path)) {}

    void Write(qint64 version, const QByteArray& content) {
        const std::scoped_lock alone(writing_);
        // If the main thread has written version 7 and a worker then arrives with 5, the 5 is
        // dropped. Version 0 is never written, so settings that nobody has changed leave the file
        // alone.
        if (version <= written_)
            return;
        ReplaceFile(Path, content);
        // Set only after the replacement: when that throws, the same version can still be written
        // by a later call.
        written_ = version;
    }

    const QString Path;

private:
    std::mutex writing_;
    qint64 written_ = 0;
};

class FileSettings final : public MemorySettings {
public:
    explicit FileSettings(const QString& path) : file_(New<VersionedFile>(path)) {
        try {
            // Values are loaded through the base class's Set, so version_ stays 0 and reading the
            // file schedules no save.
            const Json document = Json::Parse(ReadFile(path));
            for (const Json& entry : document.Members())
                MemorySettings::Set(entry.Name, ReadValue(entry));
        } catch (const FileNotFound&) {
        } catch (const Failure&) {
            Alert("The settings could not be read", Caught::Current());
        }
    }

    ~FileSettings() override {
        Guarded("Unable to save the settings", [this] { file_->Write(version_, Content()); })();
    }

    void Set(const QString& name, const Value& value) override {
        MemorySettings::Set(name, value);
        // Compares the version before this change. With both at 4, the first Set starts the timer
        // and makes it 5; a second finds 5 against 4 and leaves the timer running. The save then
        // covers both and sets scheduled_ to 6.
        if (version_++ == scheduled_)
            later_ = Timer(200ms, [this] { Detach(SaveAsync(), "Unable to save the settings"); });
    }

    Task<> SaveAsync() override {
        scheduled_ = version_;
        // The content is built here, before the worker starts, so the worker never touches
        // values_. It holds its own reference to the file and does not need this object to live
        // on.
        return OnWorker([file = file_, version = version_, content = Content()] {
            file->Write(version, content);
        });
    }

private:
    QByteArray Content() const {
        Json document = Json::Object();
        for (const auto& entry : values_)
            document.Add(entry.Name, WriteValue(entry.Value));
        return document.Write();
    }

    Ref<VersionedFile> file_;
    qint64 version_ = 0;   // of the values
    qint64 scheduled_ = 0; // the version that was last given to a worker
    Timer later_;
};
} // namespace

Ref<ISettings> OpenSettings(const QString& path) {
    return New<FileSettings>(path);
}

Ref<ISettings> MakeSettings() {
    return New<MemorySettings>();
}

} // namespace System
