/*
 * Keeps pictures in a disk cache together with their expiry, the marks for asking the service
 * again, and a digest. `Find` also returns a picture that has expired: `Until` tells so, and
 * `Conditions` turns its marks into request headers. `Keep` then stores the outcome, whether new
 * data came or the old was confirmed. One mutex covers both, because QNetworkDiskCache is not made
 * for several threads.
 */
#include "PictureCache.h"

#include <filesystem>
#include <QCryptographicHash>
#include <QDateTime>
#include <QFile>
#include <QFileInfo>

namespace Pryx::UI {

// None when the answer may not be kept.
static std::optional<DateTime> FreshUntil(const System::HttpHeaders& answer, DateTime now) {
    // Entries are found by address alone, so an answer that varies with other request headers
    // could be given to the wrong request.
    const QByteArray vary = answer.Value("Vary").toLower();
    if (!vary.isEmpty() && vary != "accept-encoding")
        return {};
    // `no-cache` wins over `max-age` in either order: it overwrites an age, and `max-age` is read
    // only while there is none.
    std::optional<TimeSpan> age;
    for (const QByteArray& part : answer.Value("Cache-Control").toLower().split(',')) {
        const QByteArray rule = part.trimmed();
        if (rule == "no-store")
            return {};
        if (rule == "no-cache")
            age = 0s;
        constexpr QByteArrayView Lifetime = "max-age=";
        constexpr qint64 Year = 31'536'000;
        // Unreadable or negative numbers become 0, and the upper limit keeps the sum below from
        // overflowing.
        if (rule.startsWith(Lifetime) && !age)
            age = std::chrono::seconds(std::clamp(rule.sliced(Lifetime.size()).toLongLong(), 0LL, Year));
    }
    // `Age` is the time already spent in caches on the way: `max-age=600` with an `Age` of 100
    // leaves 500 seconds.
    if (age)
        return now + *age - std::chrono::seconds(std::max(0, answer.Value("Age").toInt()));
    // Qt's reader of this format expects a numeric offset. Without a readable date the picture
    // counts as expired at once.
    const QString expires = QString::fromLatin1(answer.Value("Expires")).replace("GMT", "+0000");
    const QDateTime date = QDateTime::fromString(expires, Qt::RFC2822Date);
    return date.isValid() ? DateTime::FromUnix(std::chrono::milliseconds(date.toMSecsSinceEpoch())) : now;
}

System::HttpHeaders KeptPicture::Conditions() const {
    System::HttpHeaders conditions;
    if (!Tag.isEmpty())
        conditions.Add("If-None-Match", Tag);
    if (!Modified.isEmpty())
        conditions.Add("If-Modified-Since", Modified);
    return conditions;
}

static QByteArray DigestOf(const QByteArray& data) {
    return QCryptographicHash::hash(data, QCryptographicHash::Md5).toHex();
}

// To read a pipe would take for ever, and a file of gigabytes all memory.
void PictureCache::RemoveForeignFiles() {
    namespace Disk = std::filesystem;
    constexpr std::uintmax_t Largest = 10 << 20;
    std::vector<Disk::path> foreign;
    std::error_code none; // there may be no folder
    for (const Disk::directory_entry& entry :
         Disk::recursive_directory_iterator(QFile::encodeName(Folder).toStdString(), none)) {
        // Does not follow links, so a link counts as foreign and is itself removed, not what it
        // points to.
        const Disk::file_status status = entry.symlink_status();
        const bool isPicture = Disk::is_regular_file(status) && entry.file_size() <= Largest;
        if (!isPicture && !Disk::is_directory(status))
            foreign.push_back(entry.path());
    }
    // Removal waits until the walk is over, as changing a folder during it may upset the iterator.
    for (const Disk::path& path : foreign)
        Disk::remove(path);
}

KeptPicture PictureCache::Find(const QUrl& url) {
    const std::lock_guard lock(one_);
    if (!std::exchange(isClean_, true))
        RemoveForeignFiles();
    const std::unique_ptr<QIODevice> file(files_.data(url));
    if (!file)
        return {};
    const QNetworkCacheMetaData about = files_.metaData(url);
    System::HttpHeaders headers;
    for (const auto& [name, value] : about.rawHeaders())
        headers.Add(name, value);
    const QByteArray data = file->readAll();
    if (DigestOf(data) != headers.Value("Digest")) // the disk was full, or worse
        return {};
    const std::chrono::milliseconds until(about.expirationDate().toMSecsSinceEpoch());
    return {data, headers.Value("ETag"), headers.Value("Last-Modified"), DateTime::FromUnix(until)};
}

void PictureCache::Keep(
    const QUrl& url, KeptPicture picture, const System::HttpHeaders& answer, DateTime now
) {
    const std::lock_guard lock(one_);
    if (!QFileInfo::exists(Folder)) // the user or a full disk has emptied it; the next start makes it anew
        return;
    // A confirmation may leave these headers out; the marks from before then stay.
    for (const auto& [mark, name] : {std::pair(&picture.Tag, "ETag"), {&picture.Modified, "Last-Modified"}})
        if (const QByteArray value = answer.Value(name); !value.isEmpty())
            *mark = value;
    const std::optional<DateTime> until = FreshUntil(answer, now);
    const bool isMarked = !picture.Tag.isEmpty() || !picture.Modified.isEmpty();
    // An expired picture with a mark is still worth keeping: the service can confirm it without
    // sending it again.
    if (!until || (*until <= now && !isMarked)) { // of no use later
        files_.remove(url);
        return;
    }
    QNetworkCacheMetaData about;
    about.setUrl(url);
    about.setSaveToDisk(true);
    const std::chrono::milliseconds end = std::chrono::floor<std::chrono::milliseconds>(until->SinceUnix());
    about.setExpirationDate(QDateTime::fromMSecsSinceEpoch(end.count()));
    about.setRawHeaders({
        {"ETag", picture.Tag},
        {"Last-Modified", picture.Modified},
        {"Digest", DigestOf(picture.Data)},
    });
    // The entry can be found only after `insert`, which also takes over the file.
    if (QIODevice* file = files_.prepare(about)) {
        file->write(picture.Data);
        files_.insert(file);
    }
}

} // namespace Pryx::UI
