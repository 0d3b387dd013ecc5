/*
 * Subscribes to the events that pages raise and turns them into page views, container views,
 * interactions, inputs and app lifecycle events for the provider. The table of BriscaPages
 * supplies the page handlers; start-up, search input, search containers and the maturity toggle
 * are registered by hand. Two members carry state from one event to the next: a flag that lets
 * only the first page view with a deep link count as its result, and the interaction for that
 * link, which waits until the container view it belongs to has been sent.
 */
#include "BriscaTrackingMapper.h"

#include "BriscaPages.h"
#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace {
using enum BriscaTrackingCategory;

constexpr char PageViewUrn[] = "urn:pryx:event:brisca:impression:pageView";
constexpr char ContainerViewUrn[] = "urn:pryx:event:brisca:impression:containerView";
constexpr char InteractionUrn[] = "urn:pryx:event:brisca:engagement:interaction";
constexpr char InputUrn[] = "urn:pryx:event:brisca:engagement:input";
constexpr char AppDeepLinkUrn[] = "urn:pryx:event:fed:lifecycle:app-deeplink";
constexpr char AppInstallUrn[] = "urn:pryx:event:fed:lifecycle:appInstall";
constexpr char AppLifecycleUrn[] = "urn:pryx:event:app-performance:app-lifecycle:lifecycle";

// Results are named after the category that was searched, also in the interactions that follow.
void NameSearchResults(const Values& variables) {
    using enum TileContainerType;
    const auto category = ReadObject<Config::SearchCategory>(variables, TrackingKeys::SearchCategory);
    const auto container = ReadObject<ITileContainer>(variables, TrackingKeys::Container);
    const std::array results{SearchResults, AllSearchResults, MoviesAndSeriesResults, SportsResults};
    // The types that can be assigned below are in this list too, so a container is named anew when
    // the category changes: one that was SportsResults becomes MoviesAndSeriesResults under "ge".
    if (!category || !container || !Contains(results, container->TileContainerType))
        return;
    // This default stays for "top" and also for an unknown category, which is logged.
    container->TileContainerType = AllSearchResults;
    if (category->Category == "ge")
        container->TileContainerType = MoviesAndSeriesResults;
    else if (category->Category == "sports")
        container->TileContainerType = SportsResults;
    else if (category->Category != "top")
        LogFlaw(QString("Unexpected Search Category encountered, '%1'").arg(category->Category));
}
} // namespace

BriscaTrackingMapper::BriscaTrackingMapper(Needs needs) : BriscaTrackingMapperBase(std::move(needs)) {
    // Each deep link navigation lets one more page view be reported as the result of a link.
    needs_.DeepLinks->DeepLinkNavigated.Connect(this, [this] { isDeepLinkTracked_ = false; });
}

// ---- Which events it takes

void BriscaTrackingMapper::RegisterEvents(const Registrar& on) {
    RegisterAppStartupEvents(on);
    for (const BriscaPage& page : BriscaPages())
        RegisterPageEvents(on, page);
    on(SearchPageUrns::ContainerViewedUrn, [this](const Values& variables) {
        // Must come first: it changes the container object itself, which TrackContainerViewed then
        // reads through the same variables.
        NameSearchResults(variables);
        TrackContainerViewed(Words().PageNames->CollectionPage, variables);
    });
    RegisterInputEvents(on);
}

void BriscaTrackingMapper::RegisterAppStartupEvents(const Registrar& on) {
    using States = Config::BriscaOperationStates;
    using Names = Config::BriscaOperationNames;
    // The outer lambda runs at once, but the handlers it registers run later, so they copy the URN
    // and the member pointers and look up the words only when the event arrives.
    const auto onLifecycle = [&](const char* eventUrn, QString States::* state, QString Names::* name) {
        on(eventUrn, [=, this](const Values& variables) {
            Values data = Helper(variables).CreateAppStartupVariables();
            data["operationState"] = (*Words().OperationStates).*state;
            data["operationName"] = (*Words().OperationNames).*name;
            data["operationType"] = Words().OperationTypes->LifeCycle;
            needs_.Provider->TrackEvent(AppLifecycleUrn, Impression, data);
        });
    };
    onLifecycle(AppStartupUrns::AppLaunchStartedUrn, &States::Start, &Names::ColdStart);
    onLifecycle(AppStartupUrns::AppLaunchCompletedUrn, &States::End, &Names::ColdStart);
    onLifecycle(AppStartupUrns::AppResumeStartedUrn, &States::Start, &Names::WarmStart);
    onLifecycle(AppStartupUrns::AppResumeCompletedUrn, &States::End, &Names::WarmStart);
    // This URN has a second handler beside the lifecycle one above: on a first run the completed
    // launch is also reported as an install.
    on(AppStartupUrns::AppLaunchCompletedUrn, [this](const Values& variables) {
        if (!IsSet(variables, TrackingKeys::IsFirstRun))
            return;
        Values data = Helper(variables).CreateAppStartupVariables();
        data["kochavaAppId"] = Configuration().KochavaAppId;
        needs_.Provider->TrackEvent(AppInstallUrn, Impression, data);
    });
}

void BriscaTrackingMapper::RegisterPageEvents(const Registrar& on, const BriscaPage& page) {
    // Registers nothing for a null URN. The naming rule is copied into the handler, because the
    // page belongs to the temporary table that RegisterEvents loops over and is gone when events
    // arrive. A rule that gives no name ends the handler before anything is built or sent.
    const auto onNamed = [&](const char* eventUrn, auto track) {
        if (eventUrn)
            on(eventUrn, [this, rule = page.Name, track](const Values& variables) {
                if (const auto pageName = rule.For(*Words().PageNames, variables))
                    track(*pageName, variables);
            });
    };
    onNamed(page.PageView, std::bind_front(&BriscaTrackingMapper::TrackPageViewed, this));
    onNamed(page.ContainerView, std::bind_front(&BriscaTrackingMapper::TrackContainerViewed, this));
    for (const BriscaInteraction& each : page.Interactions)
        onNamed(each.EventUrn, [this, each](const QString& pageName, const Values& variables) {
            TrackEngagement(pageName, each.Element, each.Engagement, variables);
        });
    onNamed(page.RowClick, [this](const QString& pageName, const Values& variables) {
        // Without a TileElementType the optional is empty and equals no value, so the click counts
        // as one on a tile.
        const auto pressed = Read<TileElementType>(variables, TrackingKeys::TileElementType);
        const auto type =
            pressed == TileElementType::InlineHeroDetailsButton ? ElementType::Button : ElementType::Tile;
        TrackEngagement(pageName, type, EngagementType::Select, variables);
    });
}

void BriscaTrackingMapper::RegisterInputEvents(const Registrar& on) {
    on(SearchPageUrns::SearchStartedUrn, [this](const Values& variables) {
        const QString term =
            variables.Find(TrackingKeys::SearchTerm) ? ReadText(variables, TrackingKeys::SearchTerm) : "";
        TrackInput(Words().PageNames->CollectionPage, ElementType::InputForm, term, variables);
    });
    // An event is named after the new state of the toggle; its value is the state before.
    using Inputs = Config::BriscaInputValues;
    const auto onToggle = [&](const char* eventUrn, QString Inputs::* value) {
        on(eventUrn, [=, this](const Values& variables) {
            const QString& pageName = Words().PageNames->SetMaturityPageName;
            TrackInput(pageName, ElementType::ToggleButton, (*Words().InputValues).*value, variables);
        });
    };
    onToggle(SetMaturityPageUrns::ToggleOnClickedUrn, &Inputs::OffValue);
    onToggle(SetMaturityPageUrns::ToggleOffClickedUrn, &Inputs::OnValue);
}

// ---- What it sends

// The first page after a link says where the user came from.
void BriscaTrackingMapper::TrackPageViewed(const QString& pageName, const Values& variables) {
    // Each set of data below needs a helper of its own, since the Create methods can be called
    // only on an rvalue.
    Values data = Helper(variables).CreatePageViewVariables(pageName);
    if (const auto isStudioShow = Read<bool>(variables, TrackingKeys::IsStudioShow))
        data["seriesType"] = *isStudioShow ? Words().SeriesTypes->StudioShow : Words().SeriesTypes->Standard;
    const auto link = Read<QUrl>(variables, TrackingKeys::DeepLink);
    // The exchange runs only when there is a link, so a page without one does not use up the flag.
    // The first page view with a link turns the flag from false to true and follows the link; a
    // second one finds true and does not, until another deep link navigation resets it.
    const bool followsLink = link && !std::exchange(isDeepLinkTracked_, true);
    if (followsLink)
        data["referrer"] = Value(*link).ToText();
    needs_.Provider->TrackEvent(PageViewUrn, Impression, data);
    if (!followsLink)
        return;
    needs_.Provider->TrackEvent(
        AppDeepLinkUrn, Engagement, Helper(variables).CreateAppDeepLinkVariables(pageName)
    );
    // Held back here and sent by TrackContainerViewed once the container with the same
    // containerViewId has been reported. An interaction still waiting from an earlier link is
    // replaced and never goes out.
    heldDeepLinkInteraction_ = Helper(variables).CreateInteractionVariables(
        pageName, ElementType::DeepLink, EngagementType::DeepLink, *needs_.State
    );
}

void BriscaTrackingMapper::TrackContainerViewed(const QString& pageName, const Values& variables) {
    const auto container = ReadObject<ITileContainer>(variables, TrackingKeys::Container);
    if (!container)
        return LogFlaw("ContainerView event did not have a container to track.", Core::LogLevel::Error);
    if (container->TileContainerType == TileContainerType::ActivationErrorMessage)
        return;
    const Values data = Helper(variables).CreateContainerViewVariables(pageName);
    needs_.Provider->TrackEvent(ContainerViewUrn, Impression, data);

    auto& held = heldDeepLinkInteraction_;
    // Views of other containers leave the held interaction waiting.
    if (!held || ReadText(*held, "containerViewId") != ReadText(data, "containerViewId"))
        return;
    // The reference points to the member, so the exchange empties it and the interaction is sent
    // only once.
    Values interaction = *std::exchange(held, {});
    // The data was made at the page view, so the time is set anew to that of the sending, which
    // comes after the container view.
    interaction["timestamp"] = BriscaHelper::FormatDateTimeOffset(Clock::Now());
    needs_.Provider->TrackEvent(InteractionUrn, Engagement, interaction);
}

void BriscaTrackingMapper::TrackEngagement(
    const QString& pageName, ElementType type, EngagementType engagement, const Values& variables
) {
    const Values data =
        Helper(variables).CreateInteractionVariables(pageName, type, engagement, *needs_.State);
    needs_.Provider->TrackEvent(InteractionUrn, Engagement, data);
}

void BriscaTrackingMapper::TrackInput(
    const QString& pageName, ElementType type, const QString& value, const Values& variables
) {
    const Values data = Helper(variables).CreateInputVariables(pageName, type, value, *needs_.State);
    needs_.Provider->TrackEvent(InputUrn, Engagement, data);
}

} // namespace Pryx::Logic
