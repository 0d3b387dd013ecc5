#pragma once
// EarlyAccessViewModel: a film that is sold before all subscribers get it: where this user stands, and what
// its page says about that.

#include "Platform/Ui/ViewModel.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Commerce/CommerceService.h"
#include "Pryx/Logic/Commerce/EntitlementService.h"
#include "Pryx/Logic/Commerce/PaywallService.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Strings/CustomStringService.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Logic/Strings/Forward.h"

#include <QUrl>

namespace Pryx::Logic {

using PromotionalLabels = List<Ref<PromotionalLabel>>;

Ref<PromotionalLabel> FindLabel(const PromotionalLabels& labels, const List<QString>& types); // ignoring case
QString FormatSunset(const Ref<PromotionalLabel>& label, const DisplayFormatter& formatter);  // in local time

enum class EarlyAccessState {
    ComingSoon,
    Purchase,
    NoAccess, // a child can't buy it
    Entitled,
    Unverified, // nobody knows whether it was bought: it can be neither played nor bought again
    GapPeriod,  // no longer sold, not yet for everyone
    Refused     // for a reason that buying would not change: Play tells it, as for any other film
};

class EarlyAccessViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Headline, headline)
    PROPERTY(QString, Promo, promo)
    PROPERTY(QString, Disclaimer, disclaimer)
    PROPERTY(QString, PurchaseLabel, purchaseLabel)
    PROPERTY(QUrl, BadgeUrl, badgeUrl)
    PROPERTY(QStringList, PurchaseColors, purchaseColors) // from left to right; none: as other buttons

public:
    struct Needs {
        Ref<IEntitlementService> Entitlements;
        Ref<IPaywallService> Paywall;
        Ref<ICommerceService> Commerce;
        Ref<IProfileService> Profiles;
        Ref<ICustomStringService> CustomStrings;
        Ref<IAppStringService> Strings;
        Ref<DisplayFormatter> Formatter;
        Ref<Config::PromotionConfiguration> Promotion;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::WelcomeConfiguration> Welcome;
    };
    explicit EarlyAccessViewModel(Needs needs) : needs_(std::move(needs)) {}

    bool HasEarlyAccessPromo(const PromotionalLabels& labels) const { return bool(FindOffer(labels)); }

    Task<EarlyAccessState> EvaluateAsync(
        Ref<KavoVideo> video, PromotionalLabels labels, Task<QString> region, CancellationToken cancellation
    );

    const QString& Region() const { return region_; }
    const QString& ProductSku() const { return productSku_; } // null until a price was found

private:
    Ref<PromotionalLabel> FindOffer(const PromotionalLabels& labels) const;
    Task<EarlyAccessState> FindStateAsync(Ref<KavoVideo> video, QString type, CancellationToken cancellation)
        const;
    Task<EarlyAccessState> IsEntitledAsync(QString mediaId, CancellationToken cancellation)
        const; // else why not; Purchase: not bought
    Task<bool> IsPurchasableAsync(QString familyId, CancellationToken cancellation) const;
    Task<QString> GetPriceAsync(QString familyId, CancellationToken cancellation);
    QString ChooseHeadline(EarlyAccessState state, bool hasPrice, const QString& id) const;
    void ShowBadge(const QString& id);
    void ShowPurchaseColors(const QString& id);

    const Needs needs_;
    bool wasEntitled_ = false; // which lasts while nobody knows. All else may have changed, on another device
    QString region_;
    QString productSku_;
};

} // namespace Pryx::Logic
