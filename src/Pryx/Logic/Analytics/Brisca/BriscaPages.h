#pragma once
// Which events of which page are reported, and as what.

#include "BriscaVocabulary.h"

namespace Pryx::Logic {

// What a page is called in an event; none when the event is not to be sent.
class BriscaPageName {
public:
    using Names = Config::BriscaPageNames;
    using Member = QString Names::*;
    using Rule = std::optional<QString> (*)(const Names& names, const Values& variables);

    BriscaPageName(Member member) : member_(member) {}
    BriscaPageName(Rule rule) : rule_(rule) {}

    std::optional<QString> For(const Names& names, const Values& variables) const {
        return rule_ ? rule_(names, variables) : names.*member_;
    }

private:
    Member member_ = nullptr;
    Rule rule_ = nullptr;
};

struct BriscaInteraction {
    BriscaInteraction(
        const char* eventUrn,
        ElementType element = ElementType::Button,
        EngagementType engagement = EngagementType::Select
    )
        : EventUrn(eventUrn),
          Element(element),
          Engagement(engagement) {}

    const char* EventUrn;
    ElementType Element;
    EngagementType Engagement;
};

struct BriscaPage {
    BriscaPageName Name;
    const char* PageView = nullptr;
    const char* ContainerView = nullptr;
    std::vector<BriscaInteraction> Interactions{};
    const char* RowClick = nullptr; // on a tile, or on the button of an inline hero
};

std::vector<BriscaPage> BriscaPages();

} // namespace Pryx::Logic
