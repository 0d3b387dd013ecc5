#pragma once
// App: the window, the services behind it, and what the system tells the application.

#include "NavigationService.h"
#include "Platform/Ui/Gamepads.h"
#include "Pryx/Core/Logger.h"
#include "Services.h"

#include <QQuickView>

namespace QuillonPlus {

class App final : public Object, public Pryx::Logic::IApplication {
public:
    // Takes what it needs from Machine::Current().
    explicit App(const Pryx::Config::Deployment& deployment);
    ~App() override;

    QQuickView& Window() { return window_; }
    ServiceTable& Services() { return *services_; }

    void Activate(const System::ActivatedArgs& activated);

    void Initialize(Ref<Pryx::Config::Configuration> configuration, Ref<Kest::Sdk::SdkSession> session)
        override;
    void SetSkin(Pryx::Logic::ApplicationSkin skin) override;
    void SetFontFamily(Pryx::Logic::ApplicationFontFamily fontFamily) override;

private:
    void OpenWindow();
    void ShowWindow();
    void FollowLifeCycle();
    Task<> TellAsync(Task<> work); // and the user, when it fails
    Task<> ResumeAsync();

    const System::Machine machine_;
    Ref<ServiceTable> services_ = New<ServiceTable>();
    QQuickView window_;
    Ui::Gamepads gamepads_{&window_};
    Ref<NavigationService> navigation_;
    Ref<Kest::Sdk::SdkSession> session_; // absent until the splash has opened one
    Ref<Pryx::Core::ILogSink> alertReports_;
    Timer loadPlayer_;
    bool isActivated_ = false;
};

} // namespace QuillonPlus
