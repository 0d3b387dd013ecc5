#include "App.h"

#include "Platform/Streaming/Player.h"
#include "Platform/System/Application.h"
#include "Platform/System/Machine.h"
#include "Platform/Ui/FocusManager.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Home/MainPageViewModel.h"
#include "Pryx/Logic/Shell/ApplicationServices.h"
#include "Pryx/Logic/Startup/SuspensionService.h"
#include "Pryx/Logic/Tracking/TrackingService.h"
#include "Pryx/UI/Common/Appearance.h"

namespace QuillonPlus {

using namespace Pryx;
using Logic::IStartupService;
using Logic::SuspensionService;

namespace {
constexpr char WindowWidth[] = "windowWidth";
constexpr char WindowHeight[] = "windowHeight";
} // namespace

App::App(const Config::Deployment& deployment) : machine_(System::Machine::Current()) {
    Core::HttpExtensions::DefaultRetryStrategyFactory = [] { return New<Logic::HttpLoggingStrategy>(); };
    Registry app(*services_, *pages_, machine_);
    app.Use(pages_);
    app.Make<Logic::IApplication>([this](auto&) { return Ref<Logic::IApplication>(this); });
    AddProcessServices(app, deployment);
    app.EndPass();
    Core::UI::ApplicationService::Replace(services_);
    navigation_ = services_->Resolve<Logic::INavigationService>().As<NavigationService>();
    OpenWindow();
    FollowLifeCycle();
}

App::~App() {
    if (alertReports_)
        Core::Logger::Current()->RemoveSink(alertReports_);
    Core::UI::ApplicationService::Replace({});
}

void App::OpenWindow() {
    UI::PrepareAppearance(*window_.engine());
    Ui::FocusManager::Instance().Attach(&window_);
    window_.setTitle(machine_.Package.DisplayName);
    window_.setResizeMode(QQuickView::SizeRootObjectToView);
    const System::ISettings& settings = *machine_.Settings;
    window_.resize( // as it was left
        settings.Get(WindowWidth).As<int>().value_or(1200),
        settings.Get(WindowHeight).As<int>().value_or(900)
    );
    const bool isTenFoot = machine_.Device.Family == System::DeviceFamily::TenFoot;
    window_.setInitialProperties({{"isTenFoot", isTenFoot}});
    window_.setSource(QUrl("qrc:/qt/qml/QuillonPlus/Shell/Window.qml"));
    navigation_->UseRootFrame(window_.rootObject()->findChild<Ui::Frame*>("RootFrame"));
}

// ---- What the system tells

// A television has no windows.
void App::ShowWindow() {
    const bool isFullScreen = machine_.Device.Family == System::DeviceFamily::TenFoot ||
        services_->Resolve<Config::ApplicationSettings>()->IsFullScreenLaunchEnabled;
    if (isFullScreen && !isActivated_)
        window_.showFullScreen();
    else
        window_.show();
}

void App::Activate(const System::ActivatedArgs& activated) {
    ShowWindow();
    window_.raise();
    window_.requestActivate();
    if (std::exchange(isActivated_, true)) {
        // While the application starts, there is nobody yet to follow a link.
        const Ui::Page* page = navigation_->GetCurrentPageInstance(NavigationFrame::RootFrame);
        if (const auto main = page ? page->GetViewModel().As<Logic::MainPageViewModel>() : nullptr)
            Detach(TellAsync(main->UpdateAsync(activated.Link)), "Unable to follow a link");
        return;
    }
    const auto begin = [this, activated] {
        navigation_->Navigate(NavigationFrame::RootFrame, NavigationPage::SplashPage, activated.Link, false);
    };
    // The window is there at once, and the rest follows.
    const auto once = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
    QObject::connect(&window_, &QQuickWindow::frameSwapped, &window_, begin, once);
}

void App::FollowLifeCycle() {
    System::Application::Instance().Failed.Connect(this, [this](const Caught& failure) {
        if (session_)
            Detach(
                services_->Resolve<Logic::DeveloperTools>()->HandleAsync(failure),
                "Unable to tell about a failure"
            );
    });
    System::ILifeCycle& lifeCycle = *machine_.LifeCycle;
    lifeCycle.EnteredBackground.Connect(this, [this] {
        if (session_)
            Detach(services_->Resolve<IStartupService>()->EnterBackgroundAsync(), "Unable to go away");
    });
    lifeCycle.LeavingBackground.Connect(this, [this] {
        if (session_)
            Detach(
                TellAsync(services_->Resolve<IStartupService>()->LeaveBackgroundAsync({})),
                "Unable to come back"
            );
    });
    lifeCycle.Suspending.Connect(this, [this](System::SuspendingArgs& suspending) {
        if (window_.visibility() == QWindow::Windowed) {
            machine_.Settings->Set(WindowWidth, window_.width());
            machine_.Settings->Set(WindowHeight, window_.height());
        }
        if (session_)
            suspending.Defer(services_->Resolve<SuspensionService>()->SuspendAsync());
    });
    lifeCycle.Resuming.Connect(this, [this] {
        if (session_)
            Detach(TellAsync(ResumeAsync()), "Unable to resume");
    });
}

Task<> App::ResumeAsync() {
    const auto tracking = services_->Resolve<Logic::ITrackingService>();
    tracking->TrackEvent("app:startup:state:AppResumeStarted", {});
    co_await services_->Resolve<SuspensionService>()->ResumeAsync();
    tracking->TrackEvent("app:startup:state:AppResumeCompleted", {});
}

Task<> App::TellAsync(Task<> work) {
    const auto done = co_await Settle(work);
    if (done.Failure && Judge(done.Failure.Pointer()) == Triage::Other)
        co_await services_->Resolve<Logic::IErrorService>()->HandleExceptionAsync(done.Failure);
    else if (done.Failure)
        done.Failure.Throw();
}

// ---- What the start asks for

void App::Initialize(Ref<Config::Configuration> configuration, Ref<Kest::Sdk::SdkSession> session) {
    if (session_) {
        Detach(session_->SuspendAsync(), "Unable to end the session before");
        Detach(services_->Resolve<Logic::ISentryService>()->UninitializeAsync(), "Unable to end its reports");
    }
    session_ = session;
    Registry app(*services_, *pages_, machine_);
    AddSessionServices(app, configuration, session);
    app.EndPass();
    navigation_->Initialize(configuration->Content);
    loadPlayer_ = Timer(3s, &Streaming::Player::LoadLibraries); // after home, before the first film

    const auto& logger = Core::Logger::Current();
    if (alertReports_)
        logger->RemoveSink(alertReports_);
    const auto reports = services_->Resolve<Logic::ISentryService>();
    Detach(reports->InitializeAsync(), "Unable to deliver reports");
    alertReports_ = New<Logic::DevAlertSentryLogSink>(reports);
    logger->AddSink(alertReports_);
}

void App::SetSkin(Logic::ApplicationSkin skin) {
    UI::UseColoursForKids(*window_.engine(), skin == Logic::ApplicationSkin::Kids);
}

void App::SetFontFamily(Logic::ApplicationFontFamily fontFamily) {
    constexpr const char* Families[] = {
        "", "Noto Sans CJK SC", "Noto Sans CJK TC", "Noto Sans CJK KR", "Noto Sans CJK JP"
    }; // by ApplicationFontFamily
    UI::UseFontBesides(Families[int(fontFamily)]);
}

} // namespace QuillonPlus
