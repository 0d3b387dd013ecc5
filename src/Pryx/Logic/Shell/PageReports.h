#pragma once
// PageReports: what was seen of one showing of a page, and the reports that wait until its loading has been
// reported. ViewModelBase knows what they contain.

#include "Messages.h"

namespace Pryx::Logic {

class PageReports {
public:
    bool WasPageLoadTracked = false;

    using Report = std::function<void()>;
    void AddContainerView(Report report) { Add(pendingContainerViews_, std::move(report)); }
    void AddTrackingEvent(Report report) { Add(pendingTrackingEvents_, std::move(report)); }
    void ProcessPendingContainerViews();
    void ProcessPendingTrackingEvents();
    void BeginNewPageView();

    // A container that is seen for the first time, with the id of this view of it. Else none.
    std::optional<ContainerViewMessage> See(ContainerViewMessage message);
    std::optional<ContainerViewMessage> GetContainerViewMessage(const Ref<ITileContainer>& container) const;

private:
    void Add(std::vector<Report>& pending, Report report); // at once when the page load was tracked

    Dict<ContainerViewMessage> seen_;
    std::vector<Report> pendingContainerViews_;
    std::vector<Report> pendingTrackingEvents_;
};

} // namespace Pryx::Logic
