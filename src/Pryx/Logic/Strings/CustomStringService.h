#pragma once
// CustomStringService: texts that differ by region, title or channel. Each looks for the most specific one
// that is there: for the region and the title, for the title everywhere, for all. Null when there is none.

#include "Forward.h"

namespace Pryx::Logic {

// Where a video is or was broadcast; empty where that is not known.
struct ChannelOfContent {
    QString ChannelId;
    QString NetworkId;
    bool IsDefaultAllowed = false; // the usual logo will do: sports and studio shows
};

struct ChannelAttribution {
    QString LogoId; // of the picture
    QString Name;   // for screen readers
};

class ICustomStringService {
public:
    virtual ~ICustomStringService() = default;

    virtual QString GetComingSoonLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetPromoLabelForTypeAndSubType(
        const QString& type, const QString& subType, const QString& suffix = {}
    ) const = 0;
    virtual QString GetGenreFromGenreId(const QString& genreId) const = 0;

    // Early access. The id is the encoded family id of the title.
    virtual QString GetEarlyAccessComingSoonHeadlineLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessComingSoonHeadlineNeutralLabel(const QString& region, const QString& id)
        const = 0;
    virtual QString GetEarlyAccessHeadlineLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessHeadlineNeutralLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessPromoLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessDisclaimerLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessBadgeImageHorizontal(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessBadgeImageVertical(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessConfirmationLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessCtaLabel(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessLandingTitle(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessLandingCopy(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessLandingComplete(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessLandingBadge(const QString& id) const = 0;
    virtual QString GetEarlyAccessPurchaseSuccessfulFlash(const QString& region, const QString& id) const = 0;
    virtual QString GetEarlyAccessLandingUrl(const QString& id) const = 0;
    virtual QString GetEarlyAccessPurchaseColorStart(const QString& id) const = 0;
    virtual QString GetEarlyAccessPurchaseColorMiddle(const QString& id) const = 0;
    virtual QString GetEarlyAccessPurchaseColorEnd(const QString& id) const = 0;

    virtual QString GetPriceIncreaseMessage(const QString& region) const = 0;

    // Without a channel both are empty: films and series have none.
    virtual ChannelAttribution GetChannelAttributionInformation(const std::optional<ChannelOfContent>& channel
    ) const = 0;
};

class CustomStringService : public Object, public ICustomStringService {
public:
    CustomStringService(
        Ref<IAppStringService> stringService,
        Ref<IDrevikStringService> drevikStringService,
        Ref<IDecorationsStringService> decorationsStringService
    );

    QString GetComingSoonLabel(const QString& region, const QString& id) const override;
    QString GetPromoLabelForTypeAndSubType(const QString& type, const QString& subType, const QString& suffix)
        const override;
    QString GetGenreFromGenreId(const QString& genreId) const override;
    QString GetEarlyAccessComingSoonHeadlineLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessComingSoonHeadlineNeutralLabel(const QString& region, const QString& id)
        const override;
    QString GetEarlyAccessHeadlineLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessHeadlineNeutralLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessPromoLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessDisclaimerLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessBadgeImageHorizontal(const QString& region, const QString& id) const override;
    QString GetEarlyAccessBadgeImageVertical(const QString& region, const QString& id) const override;
    QString GetEarlyAccessConfirmationLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessCtaLabel(const QString& region, const QString& id) const override;
    QString GetEarlyAccessLandingTitle(const QString& region, const QString& id) const override;
    QString GetEarlyAccessLandingCopy(const QString& region, const QString& id) const override;
    QString GetEarlyAccessLandingComplete(const QString& region, const QString& id) const override;
    QString GetEarlyAccessLandingBadge(const QString& id) const override;
    QString GetEarlyAccessPurchaseSuccessfulFlash(const QString& region, const QString& id) const override;
    QString GetEarlyAccessLandingUrl(const QString& id) const override;
    QString GetEarlyAccessPurchaseColorStart(const QString& id) const override;
    QString GetEarlyAccessPurchaseColorMiddle(const QString& id) const override;
    QString GetEarlyAccessPurchaseColorEnd(const QString& id) const override;
    QString GetPriceIncreaseMessage(const QString& region) const override;
    ChannelAttribution GetChannelAttributionInformation(const std::optional<ChannelOfContent>& channel
    ) const override;

private:
    QString FindRegional(const QStringList& bases, const QString& region, const QString& id) const;

    Ref<IAppStringService> strings_;
    Ref<IDrevikStringService> drevikStrings_;
    Ref<IDecorationsStringService> decorationsStrings_;
};

} // namespace Pryx::Logic
