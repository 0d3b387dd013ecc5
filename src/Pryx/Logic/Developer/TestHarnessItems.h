#pragma once
// The samples of the test harness that are more than a name.

#include "Pryx/Logic/Content/Model/PromotionScenarios.h"
#include "Pryx/Logic/Navigation/NavigationPages.h"
#include "Pryx/Logic/Shell/RichTextBlockImageModel.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"

namespace Pryx::Logic {

struct DetailPromotionalItem : RecordOf<DetailPromotionalItem> {
    int PromotionTestScenarioId = 0;
    QString TestContentId;
    QString TestScenarioTitle;
    List<Ref<PromotionalLabel>> Labels;
    ModalView ModalViewToOpen = ModalView::MovieDetailPage;

    RECORD(
        FIELD(PromotionTestScenarioId, "promotionTestScenarioId"),
        FIELD(TestContentId, "testContentId"),
        FIELD(TestScenarioTitle, "testScenarioTitle"),
        LOCAL(Labels),
        LOCAL(ModalViewToOpen)
    )
};

struct VideoBadgeOverlayItem : RecordOf<VideoBadgeOverlayItem> {
    QString State; // the name of a VideoBadgeOverlayState
    QString OverlayText;

    RECORD(FIELD(State, "state"), FIELD(OverlayText, "overlayText"))
};

struct AnalyticsEventItem : RecordOf<AnalyticsEventItem> {
    QString EventName;
    QString EventUrn;

    RECORD(FIELD(EventName, "eventName"), FIELD(EventUrn, "eventUrn"))
};

class RichTextBlockImageControlItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Text, text)
    OBJECT(Pryx::Logic::RichTextBlockImageModel, RichTextBlockImageModel, richTextBlockImageModel)
};

// Their dates count from now.
List<Ref<DetailPromotionalItem>> GetDetailPromotionalItems(const QString& testMovieId);

List<Ref<RichTextBlockImageControlItem>> GetRichTextBlockImageControlItems(const QString& imageService);
List<Ref<VideoBadgeOverlayItem>> GetVideoBadgeOverlayItems(
    const DisplayFormatter& formatter, const IDecorationsStringService& strings
);

} // namespace Pryx::Logic
