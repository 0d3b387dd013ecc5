#include "CustomStringService.h"

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DecorationsStrings.h"
#include "Pryx/Logic/Strings/DrevikStrings.h"

namespace Pryx::Logic {

namespace {

const QString AllRegions = "ZZ";
const QString DefaultChannel = "lumraplus_default";

QString Key(const QStringList& parts) {
    return parts.join(u'_');
}

QString FindFirst(const IStringService& strings, const QStringList& keys) {
    for (const QString& key : keys)
        if (const QString text = strings.GetResource(key); !IsBlank(text))
            return text;
    return {};
}

} // namespace

CustomStringService::CustomStringService(
    Ref<IAppStringService> stringService,
    Ref<IDrevikStringService> drevikStringService,
    Ref<IDecorationsStringService> decorationsStringService
)
    : strings_(std::move(stringService)),
      drevikStrings_(std::move(drevikStringService)),
      decorationsStrings_(std::move(decorationsStringService)) {
    REQUIRE(strings_, drevikStrings_, decorationsStrings_);
}

QString CustomStringService::FindRegional(const QStringList& bases, const QString& region, const QString& id)
    const {
    QStringList keys;
    for (const QString& base : bases)
        keys += {Key({base, region, id}), Key({base, AllRegions, id}), base};
    return FindFirst(*strings_, keys);
}

QString CustomStringService::GetComingSoonLabel(const QString& region, const QString& id) const {
    const QString base = "promo_comingsoon"; // says nothing without a title
    return FindFirst(*strings_, {Key({base, region, id}), Key({base, AllRegions, id})});
}

QString CustomStringService::GetPromoLabelForTypeAndSubType(
    const QString& type, const QString& subType, const QString& suffix
) const {
    QStringList parts{"promo", type, subType};
    if (!IsBlank(suffix))
        parts += suffix;
    return strings_->GetResource(Key(parts));
}

QString CustomStringService::GetGenreFromGenreId(const QString& genreId) const {
    return strings_->GetResource(Key({"genre", genreId}));
}

QString CustomStringService::GetEarlyAccessComingSoonHeadlineLabel(const QString& region, const QString& id)
    const {
    return FindRegional({"ea_headline_comingsoon_movie", "ea_headline_comingsoon_neutral_movie"}, region, id);
}

QString CustomStringService::GetEarlyAccessHeadlineLabel(const QString& region, const QString& id) const {
    return FindRegional({"ea_headline_movie", "ea_headline_neutral_movie"}, region, id);
}

#define REGIONAL(Name_, Base_) \
    QString CustomStringService::Name_(const QString& region, const QString& id) const { \
        return FindRegional({Base_}, region, id); \
    }

REGIONAL(GetEarlyAccessComingSoonHeadlineNeutralLabel, "ea_headline_comingsoon_neutral_movie")
REGIONAL(GetEarlyAccessHeadlineNeutralLabel, "ea_headline_neutral_movie")
REGIONAL(GetEarlyAccessPromoLabel, "ea_promo_movie")
REGIONAL(GetEarlyAccessDisclaimerLabel, "ea_disclaimer_movie")
REGIONAL(GetEarlyAccessBadgeImageHorizontal, "ea_badge_image_horizontal")
REGIONAL(GetEarlyAccessBadgeImageVertical, "ea_badge_image_vertical")
REGIONAL(GetEarlyAccessConfirmationLabel, "ea_access_confirmation")
REGIONAL(GetEarlyAccessCtaLabel, "ea_access_cta")
REGIONAL(GetEarlyAccessLandingTitle, "ea_cd_lp_title")
REGIONAL(GetEarlyAccessLandingCopy, "ea_cd_lp_copy")
REGIONAL(GetEarlyAccessLandingComplete, "ea_cd_lp_complete")
REGIONAL(GetEarlyAccessPurchaseSuccessfulFlash, "ea_purchase_successful_flash")

QString CustomStringService::GetEarlyAccessLandingBadge(const QString& id) const {
    return FindFirst(*strings_, {Key({"image_ea_badge_cd", id}), "image_ea_badge_cd"});
}

QString CustomStringService::GetEarlyAccessLandingUrl(const QString& id) const {
    return FindFirst(*strings_, {Key({"ea_cd_lp_url", id}), "ea_cd_lp_url"});
}

QString CustomStringService::GetEarlyAccessPurchaseColorStart(const QString& id) const {
    return strings_->GetResource(Key({"ea_purchase_color", id, "start"}));
}

QString CustomStringService::GetEarlyAccessPurchaseColorMiddle(const QString& id) const {
    return strings_->GetResource(Key({"ea_purchase_color", id, "mid"}));
}

QString CustomStringService::GetEarlyAccessPurchaseColorEnd(const QString& id) const {
    return strings_->GetResource(Key({"ea_purchase_color", id, "end"}));
}

QString CustomStringService::GetPriceIncreaseMessage(const QString& region) const {
    return FindFirst(*drevikStrings_, {Key({"price_increase_message", region}), "price_increase_message"});
}

ChannelAttribution CustomStringService::GetChannelAttributionInformation(
    const std::optional<ChannelOfContent>& channel
) const {
    if (!channel)
        return {"", ""};
    const auto find = [&](const QString& base) {
        QStringList keys{Key({base, channel->ChannelId}), Key({base, channel->NetworkId})};
        if (channel->IsDefaultAllowed)
            keys += Key({base, DefaultChannel});
        return FindFirst(*decorationsStrings_, keys);
    };
    const QString name = find("channel_name");
    return {find("image_channel"), name.isNull() ? "" : name};
}

} // namespace Pryx::Logic
