#include "Files.h"

#include "Folder.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <QDir>
#include <QFile>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace System {

namespace {
[[noreturn]] void Fail(const QString& path) {
    throw FileFailure(path + ": " + QString::fromLocal8Bit(std::strerror(errno)));
}

// The new content on its way. All writers of one file use the same name for it, one after the other, and so
// take over what a killed one has left.
class Part {
public:
    explicit Part(const QString& path) : path_(path) {
        const QFileInfo info(path);
        name_ = QFile::encodeName(info.path() + "/." + info.fileName() + ".part");
        do {
            Close();
            handle_ = open(name_, O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
            if (handle_ < 0)
                Fail(path_);
            while (flock(handle_, LOCK_EX) < 0 && errno == EINTR) {}
        } while (!IsStillThere());
    }

    Part(const Part&) = delete;
    Part& operator=(const Part&) = delete;
    ~Part() { Close(); }

    void Become(const QByteArray& target, const QByteArray& content) {
        if (ftruncate(handle_, 0) == 0 && Write(content) && fsync(handle_) == 0 && rename(name_, target) == 0)
            return;
        const int error = errno;
        unlink(name_);
        errno = error;
        Fail(path_);
    }

private:
    bool IsStillThere() const { // or has the writer before us renamed it?
        struct stat opened{};
        struct stat named{};
        return fstat(handle_, &opened) == 0 && stat(name_, &named) == 0 && opened.st_ino == named.st_ino;
    }

    bool Write(QByteArrayView content) {
        while (!content.isEmpty()) {
            const ssize_t written = write(handle_, content.data(), content.size());
            if (written < 0 && errno != EINTR)
                return false;
            content = content.sliced(std::max<ssize_t>(written, 0));
        }
        return true;
    }

    void Close() {
        if (handle_ >= 0)
            close(handle_);
        handle_ = -1;
    }

    QString path_;
    QByteArray name_;
    int handle_ = -1;
};
} // namespace

QByteArray ReadFile(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) {
        if (!file.exists())
            throw FileNotFound("There is no file " + path + ".");
        throw FileFailure(path + ": " + file.errorString());
    }
    QByteArray content = file.readAll();
    if (file.error() != QFile::NoError)
        throw FileFailure(path + ": " + file.errorString());
    return content;
}

void ReplaceFile(const QString& path, const QByteArray& content) {
    QDir().mkpath(QFileInfo(path).path());
    Part(path).Become(QFile::encodeName(path), content);
}

} // namespace System
