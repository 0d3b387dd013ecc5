#pragma once
// BriscaHelper: makes the data of one event from the variables that a page has reported. What is missing
// costs a field and a line in the log; only without the variables that every event has does it fail.
//     const Values data = BriscaHelper(configuration, variables).CreatePageViewVariables("welcome");

#include "BriscaVocabulary.h"

namespace Pryx::Logic {

class BriscaStateService;
class ContentAssetContainer;

class BriscaHelper {
public:
    BriscaHelper(const Config::BriscaConfiguration& configuration, Values variables);

    Values CreatePageViewVariables(const QString& pageName) &&;
    Values CreateContainerViewVariables(const QString& pageName) &&;
    Values CreateInteractionVariables(
        const QString& pageName, ElementType type, EngagementType engagement, BriscaStateService& state
    ) &&;
    Values CreateInputVariables(
        const QString& pageName, ElementType type, const QString& inputValue, BriscaStateService& state
    ) &&;
    Values CreateAppDeepLinkVariables(const QString& pageName) &&;
    Values CreateAppStartupVariables() &&;

    static void AddDeviceIdVariables(Values& data, const Values& variables);
    static QString FormatDateTimeOffset(DateTime time) { return time.ToText(DateTime::Form::Milliseconds); }

private:
    struct Identity {
        QString Id;
        QString Type;
    };

    // One visible element of a container.
    struct ElementView {
        Identity Element;
        QString Name;
        int Index = 0;
        QString MediaFormatType;
    };

    // Who reports, and from which page
    void AddClientVariables();
    void AddPageVariables(const QString& pageName);
    bool AddExperimentTokens(); // false without any

    // Containers
    void AddContainerVariables(const Ref<ITileContainer>& container);
    void AddContainerOfInteraction();
    void AddRowVariables(const ContentAssetContainer& row);
    void AddBackgroundAssetVariables();
    int GetElementsPerWidth(const Ref<ITileContainer>& container) const;
    Value::Items GetElementViews(const Value::Items& elements) const;
    std::optional<ElementView> ViewOf(const Value& element) const;
    ElementView ViewOfButton(const TileElement& element) const;

    // The element that the user has acted on
    bool TakeEmbeddedButton();
    void AddElementVariables(ElementType type);
    void AddButtonIdVariables(ElementType type, TileElementType button);
    void AddElementIdVariables(ElementType type);
    void AddDeepLinkElementIdVariables();
    void AddIdentity(const Identity& identity);
    void AddContentTypeVariables(ElementType type);
    int GetElementIndex() const;
    int GetAssetIndex(const KavoAsset& asset) const;
    Identity Identify(const Ref<KavoAsset>& asset) const;
    QString GetMediaFormatType() const;
    Values GetContentKeys() const;

    Ref<KavoAsset> Asset() const;
    Ref<VirtualTileContainer> VirtualContainer() const;
    const Value::Items* VisibleElements() const; // null when the event names none

    const Config::BriscaConfiguration& configuration_;
    const Config::BriscaStringValues& words_;
    const BriscaVocabulary vocabulary_;
    Values variables_;
    Values data_;
};

} // namespace Pryx::Logic
