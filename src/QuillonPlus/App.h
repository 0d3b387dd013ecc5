#pragma once
// App: the window, the services behind it, and what the system tells the application.

#include "Modules.h"
#include "NavigationService.h"
#include "Platform/Ui/Gamepads.h"
#include "Pryx/Logic/Startup/Application.h"
#include "WindowContent.h"

#include <QQuickView>

namespace QuillonPlus {

using Pryx::Core::UI::ServiceTable;

class App final : public Object, public Pryx::Logic::IApplication {
public:
    // Takes what it needs from Machine::Current().
    explicit App(const Pryx::Config::Deployment& deployment);
    ~App() override;

    QQuickView& Window() { return window_; }
    ServiceTable& Services() { return *services_; }

    void Activate(const System::ActivatedArgs& activated);
    void ShowAlone(const QString& message); // in place of everything else, until the user has read it

    Task<> EndSessionAsync() override;
    void Initialize(Ref<Pryx::Config::Configuration> configuration, Ref<Kest::Sdk::SdkSession> session)
        override;
    void SetSkin(Pryx::Logic::ApplicationSkin skin) override;
    void SetFontFamily(Pryx::Logic::ApplicationFontFamily fontFamily) override;

private:
    WindowContent& Content() const { return static_cast<WindowContent&>(*window_.rootObject()); }
    void OpenWindow();
    void ShowPointerOnlyWhileUsed();
    void OnKey(Ui::WindowKey& key);
    void FillWindow();
    void ShowWindow();
    void RememberWindowSize();
    void FollowLink(const QUrl& link);
    Task<> FollowLateKeyringAsync();

    const System::Machine machine_;
    Ref<ServiceTable> services_ = New<ServiceTable>();
    Ref<Pryx::Core::UI::PageTable> pages_ = New<Pryx::Core::UI::PageTable>();
    QQuickView window_;
    Ui::Gamepads gamepads_{&window_, machine_.LifeCycle};
    Ref<NavigationService> navigation_;
    Ref<Kest::Sdk::SdkSession> session_; // absent until the splash has opened one
    QUrl firstLink_;                     // until the splash is there
    Timer loadPlayer_, lookAgain_;
    std::vector<Connection> whileBusy_; // the user, as the keyring is unlocked
    bool isActivated_ = false;
};

} // namespace QuillonPlus
