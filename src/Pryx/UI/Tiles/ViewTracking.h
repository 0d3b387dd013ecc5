#pragma once
// Reports of what the user has seen. Lists say which tiles are on the screen; the page of each makes an event
// of it.

#include "Platform/Ui/Control.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Logic/Content/Api/ContentQueries.h"
#include "Pryx/Logic/Shell/Messages.h"

namespace Pryx::UI {

class IViewTrackable {
public:
    virtual ~IViewTrackable() = default;
    virtual void CheckForViewedEvent() = 0; // reports at once which of its tiles are on the screen
};

// What lists and tiles ask of the application.
struct TileServices : Object {
    TileServices(
        Ref<Core::Messenger> messenger,
        Ref<Config::Configuration> configuration,
        Ref<Logic::IContentViewer> viewer
    );

    static Ref<TileServices> Current(); // absent without an application, as in a test of the layout

    const Ref<Core::Messenger> Messenger;
    const Ref<Config::Configuration> Configuration;
    const Ref<Logic::IContentViewer> Viewer;

    bool AreViewsReported() const;
};

// For a key that led out of a list to the left.
bool TryOpenMenu(const QKeyEvent& event);

// What is on the screen after the machine has slept counts as seen again.
Connection OnResuming(std::function<void()> report);

QUuid GetPageViewId(const QQuickItem* item); // of the page around it

// Both overlap with more than an edge.
bool IsOnScreen(const QQuickItem* item, const QQuickItem* list = nullptr);

} // namespace Pryx::UI
