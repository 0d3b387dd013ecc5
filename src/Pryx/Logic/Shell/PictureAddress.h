#pragma once
// PictureAddress: where a picture is that a dictionary names.
//     PictureAddress(onBoarding->UrlFormat, crantle->CrantleBaseUrl, strings->image_cd_checkmark())

#include "Platform/Foundation/Foundation.h"
#include "Pryx/Core/CompositeFormat.h"

#include <QUrl>

namespace Pryx::Logic {

// Fails when a part is missing or the result is no absolute address.
inline QUrl PictureAddress(const QString& format, const QString& baseUrl, const QString& imageId) {
    const QUrl address(Core::Format(format, {baseUrl, imageId}));
    if (IsBlank(imageId) || !address.isValid() || address.host().isEmpty())
        throw ArgumentFailure("imageId", "This is no address of a picture: " + address.toString());
    return address;
}

} // namespace Pryx::Logic
