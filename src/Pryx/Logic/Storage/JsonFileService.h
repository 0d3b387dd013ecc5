#pragma once
// JsonFileService: records in small files, which outlast the process but may be lost at any time. One
// operation at a time, each within ten seconds from its call.
//     const auto strings = co_await files->TryReadFileAsync<ResourceDictionaries>("strings.json", cancellation);
// Failures are alerts. Only a cancellation and FileOperationTimedOutException reach the caller.

#include "Platform/System/Folder.h"

namespace Pryx::Logic {

class JsonFileService : public Object {
public:
    explicit JsonFileService(Ref<System::IFolder> cache) : folder_(std::move(cache)) {}

    // Without a folder, the file is in the cache.
    Task<bool> TryWriteFileAsync(
        QString fileName,
        Ref<Record> content,
        CancellationToken cancellation = {},
        Ref<System::IFolder> folder = {}
    );
    Task<bool> TryDeleteFileAsync(
        QString fileName, CancellationToken cancellation = {}, Ref<System::IFolder> folder = {}
    );

    // Absent when there is no such file, or another content in it. "ms-appx:///…" is a file of the package.
    template <class T>
    Task<Ref<T>> TryReadFileAsync(
        QString fileName, CancellationToken cancellation = {}, Ref<System::IFolder> folder = {}
    ) {
        const auto record =
            co_await ReadAsync(&T::StaticType(), std::move(fileName), std::move(cancellation), folder);
        co_return record.template As<T>();
    }

private:
    template <class T>
    using Operation = std::function<Task<T>(CancellationToken)>;

    Task<Ref<Record>> ReadAsync(
        const RecordType* type, QString fileName, CancellationToken cancellation, Ref<System::IFolder> given
    );

    template <class T>
    Task<T> PerformFileOperationAsync(
        Operation<T> operation, QString context, T fallback, CancellationToken cancellation
    );
    template <class T>
    Task<T> RunAloneAsync(Operation<T> operation, CancellationToken cancellation);

    Ref<System::IFolder> folder_;
    AsyncLock lock_;
};

} // namespace Pryx::Logic
