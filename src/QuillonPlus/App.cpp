#include "App.h"

#include "Platform/System/Machine.h"
#include "Platform/Ui/FocusManager.h"
#include "Pryx/UI/Common/Appearance.h"

namespace QuillonPlus {

using namespace Pryx;

App::App(const Config::Deployment& deployment) {
    const System::Machine& machine = System::Machine::Current();
    AddProcessServices(*services_, machine, deployment);
    services_->Make<Logic::IApplication>([this](auto&) { return Ref<Logic::IApplication>(this); });
    Core::UI::ApplicationService::Replace(services_);
    navigation_ = services_->Resolve<Logic::INavigationService>().As<NavigationService>();

    UI::PrepareAppearance(*window_.engine());
    Ui::FocusManager::Instance().Attach(&window_);
    window_.setTitle(machine.Package.DisplayName);
    window_.setResizeMode(QQuickView::SizeRootObjectToView);
    window_.resize(1920, 1080);
    const bool isTenFoot = machine.Device.Family == System::DeviceFamily::TenFoot;
    window_.setInitialProperties({{"isTenFoot", isTenFoot}});
    window_.setSource(QUrl("qrc:/qt/qml/QuillonPlus/Shell/Window.qml"));
    navigation_->UseRootFrame(window_.rootObject()->findChild<Ui::Frame*>("RootFrame"));
}

App::~App() {
    Core::UI::ApplicationService::Replace({});
}

void App::Activate(const System::ActivatedArgs& activated) {
    window_.show();
    window_.raise();
    window_.requestActivate();
    if (std::exchange(isActivated_, true))
        return;
    const auto begin = [this, activated] {
        navigation_->Navigate(NavigationFrame::RootFrame, NavigationPage::SplashPage, activated.Link, false);
    };
    // The window is there at once, and the rest follows.
    const auto once = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
    QObject::connect(&window_, &QQuickWindow::frameSwapped, &window_, begin, once);
}

void App::Initialize(Ref<Config::Configuration> configuration, Ref<Kest::Sdk::SdkSession> session) {
    AddSessionServices(*services_, configuration, session);
}

void App::SetSkin(Logic::ApplicationSkin) {}
void App::SetFontFamily(Logic::ApplicationFontFamily) {}

} // namespace QuillonPlus
