#pragma once
// Folder: files of the application. A file is replaced whole or not at all, whatever happens meanwhile.
//     co_await machine.Cache->WriteAsync("Access.json", ToJson(*state).Write(), cancellation);

#include "Platform/Foundation/Foundation.h"

namespace System {

FAILURE(FileNotFound, Failure, "Unable to find the specified file.", 0x80070002)
FAILURE(FileFailure, Failure, "The file could not be read or written.", 0x80070020)

// Names are relative, with "/" between folders, and none begins with a dot. Others fail with ArgumentFailure.
class IFolder {
public:
    virtual ~IFolder() = default;

    virtual Task<QByteArray> ReadAsync(QString name, CancellationToken cancellation = {}) = 0;
    virtual Task<> WriteAsync(QString name, QByteArray content, CancellationToken cancellation = {}) = 0;
    virtual Task<bool> DeleteAsync(QString name) = 0;             // false when it was not there
    virtual Task<QStringList> ListAsync(QString folder = {}) = 0; // names of the files in it
    virtual QString PathOf(const QString& name) const = 0;        // for libraries that open files themselves
};

// Where Machine::Cache has its pictures. They fill most of it, and give way when the disk is full.
inline constexpr char PictureFolder[] = "Pictures";

Ref<IFolder> OpenFolder(const QString& path); // made when the first file is written
Ref<IFolder> MakeFolder();                    // for tests: a new one, gone with its last reference

} // namespace System
