/*
 * Tells what a companion shows from the class of its resource, and gets its MIME type and content
 * from there.
 */
#include "VastModels.h"

namespace Pryx::Media::Advertising::Vast {

CompanionType Companion::Type() const {
    if (Item.As<StaticResource>())
        return CompanionType::Static;
    if (Item.As<IFrameResource>())
        return CompanionType::IFrame;
    if (Item.As<HtmlResource>())
        return CompanionType::Html;
    throw NotImplemented();
}

QString Companion::MimeType() const {
    const auto resource = Item.As<StaticResource>();
    return resource ? resource->CreativeType : QString();
}

QString Companion::Content() const {
    // Throws before the casts below could meet a missing resource.
    const CompanionType type = Type();
    if (type == CompanionType::Html)
        return Item.As<HtmlResource>()->Value;
    // The reference stays valid because Item keeps the resource alive.
    const auto& address =
        type == CompanionType::Static ? Item.As<StaticResource>()->Value : Item.As<IFrameResource>()->Value;
    // Null if the resource has no address.
    return address ? address->OriginalString : QString();
}

} // namespace Pryx::Media::Advertising::Vast
