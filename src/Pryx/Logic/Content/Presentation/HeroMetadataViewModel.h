#pragma once
// HeroMetadataViewModel: the words beside the picture of a hero. Of a sports event they say who plays, when
// and on which channel, of all other titles what they are about and for whom they are made.

#include "ContentAsset.h"

namespace Pryx::Logic {

class HeroMetadataViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    Q_PROPERTY(bool isSportsAsset MEMBER IsSportsAsset CONSTANT FINAL)
    Q_PROPERTY(QString metadataText MEMBER MetadataText CONSTANT FINAL)

    // Of sports events
    Q_PROPERTY(QString title MEMBER Title CONSTANT FINAL)
    Q_PROPERTY(QString airingBadgeText MEMBER AiringBadgeText CONSTANT FINAL)
    Q_PROPERTY(QUrl channelImageSource MEMBER ChannelImageSource CONSTANT FINAL)
    Q_PROPERTY(QString channelImageAccessibilityText MEMBER ChannelImageAccessibilityText CONSTANT FINAL)

    // Of all others
    Q_PROPERTY(QString ctaText MEMBER CtaText CONSTANT FINAL)
    Q_PROPERTY(QString yearAndRunningTime MEMBER YearAndRunningTime CONSTANT FINAL)
    Q_PROPERTY(QUrl ratingImageSource MEMBER RatingImageSource CONSTANT FINAL)
    Q_PROPERTY(QString ratingImageAccessibilityText MEMBER RatingImageAccessibilityText CONSTANT FINAL)

public:
    explicit HeroMetadataViewModel(const Ref<ContentAsset>& asset);

    bool IsSportsAsset = false;
    QString MetadataText;
    QString Title;
    QString AiringBadgeText;
    VideoBadgeOverlayState AiringBadgeVideoState = VideoBadgeOverlayState::Unknown;
    QUrl ChannelImageSource;
    QString ChannelImageAccessibilityText;
    QString CtaText;
    QString YearAndRunningTime;
    QUrl RatingImageSource;
    QString RatingImageAccessibilityText;

    // For a hero with room for one line only. To be called before it is shown.
    void ClearGeSecondLine() {
        MetadataText = "";
        RatingImageSource.clear();
    }

    bool ShowCta() const { return !CtaText.isEmpty(); }
    bool ShowAiringBadge() const { return !AiringBadgeText.isEmpty(); }
};

} // namespace Pryx::Logic
