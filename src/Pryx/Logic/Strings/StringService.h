#pragma once
// What string services have beside the getters of their texts, see StringServices.h.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class IStringService {
public:
    virtual ~IStringService() = default;

    // For keys that are put together at run time; all others have a getter. Empty when there is no such text.
    virtual QString GetResource(const QString& key) const = 0;

    Event<> Changed; // another language, or newer texts: texts that were filled must be filled again
};

class IAccessibilityExtras : public IStringService {
public:
    // "1 hour 30 minutes". Days are left out.
    virtual QString ConvertTimeSpanToAccessibleString(TimeSpan span) const = 0;
};

class IPaywallExtras : public IStringService {
public:
    // Names the offer that the service has made; its texts may differ from the usual ones.
    virtual QString Hash() const = 0;
    virtual void SetHash(const QString& hash) = 0;
};

class RatingItemViewModel;

class IPconExtras : public IStringService {
public:
    // Of one value of a rating system, such as "mpaaandtvpg" and "pg-13".
    virtual Ref<RatingItemViewModel> GetMaturityRatingItem(
        const QString& maturityRatingSystem, const QString& maturityRatingValue, int height
    ) const = 0; // absent when the value has no picture
    virtual QString GetMaturityRatingValue(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const = 0;
    virtual QString GetMaturityRatingDescription(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const = 0;
    virtual QString GetMaturityRatingCrantleId(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const = 0; // of the picture
};

} // namespace Pryx::Logic
