#pragma once
// PageReports: what was seen of one showing of a page, and the reports that wait until its loading has been
// reported. ViewModelBase knows what they contain.

#include "Messages.h"

namespace Pryx::Logic {

class PageReports {
public:
    bool WasPageLoadTracked = false;

    void AfterPageLoad(std::function<void()> report); // at once when that was tracked
    void ProcessPending();
    void BeginNewPageView();

    // A container that is seen for the first time, with the id of this view of it. Else none.
    std::optional<ContainerViewMessage> See(ContainerViewMessage message);
    std::optional<ContainerViewMessage> GetContainerViewMessage(const Ref<ITileContainer>& container) const;

private:
    Dict<ContainerViewMessage> seen_;
    std::vector<std::function<void()>> pending_;
};

} // namespace Pryx::Logic
