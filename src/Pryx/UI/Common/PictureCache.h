#pragma once
// PictureCache: pictures on the disk, for as long as their service allows and there is room. Later starts and
// pages need not fetch them again.
//
// Its functions block, from any thread. What cannot be read is not there, and what cannot be written is not
// kept.

#include "Platform/System/HttpClient.h"

#include <mutex>
#include <QNetworkDiskCache>

namespace Pryx::UI {

struct KeptPicture {
    QByteArray Data;     // empty when there is none
    QByteArray Tag;      // by this and the next, the service knows whether it has a newer picture
    QByteArray Modified; // the picture's date at the service
    DateTime Until;      // from then on, the service is asked again

    // For the request that asks whether there is a newer picture.
    System::HttpHeaders Conditions() const;
};

class PictureCache {
public:
    explicit PictureCache(QString folder) : Folder(std::move(folder)) {
        constexpr qint64 Room = 100LL << 20;
        files_.setCacheDirectory(Folder);
        files_.setMaximumCacheSize(Room);
    }

    const QString Folder;

    KeptPicture Find(const QUrl& url);
    // After an answer that brought the picture, or said that the one from here is still the same.
    void Keep(const QUrl& url, KeptPicture picture, const System::HttpHeaders& answer, DateTime now);

private:
    void RemoveForeignFiles();

    std::mutex one_;
    bool isClean_ = false;
    QNetworkDiskCache files_;
};

} // namespace Pryx::UI
