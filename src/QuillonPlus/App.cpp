#include "App.h"

#include "Platform/Streaming/Player.h"
#include "Platform/System/Certificates.h"
#include "Platform/System/Keyring.h"
#include "Platform/System/Machine.h"
#include "Platform/System/X11.h"
#include "Platform/Ui/FocusManager.h"
#include "Pryx/Core/UI/ViewModelBase.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/IAppExitService.h"
#include "Pryx/Logic/Shell/IErrorService.h"
#include "Pryx/Logic/Shell/MessageViewModel.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Media/Controls/FilmWindow.h"
#include "Pryx/UI/Common/Appearance.h"

#include <QGuiApplication>
#include <QIcon>
#include <QPalette>
#include <QQmlComponent>
#include <QScreen>

namespace QuillonPlus {

using namespace Pryx;

namespace {
constexpr char WindowWidth[] = "windowWidth";
constexpr char WindowHeight[] = "windowHeight";
constexpr char IsWindowMaximized[] = "isWindowMaximized";
} // namespace

App::App(const Config::Deployment& deployment) : machine_(System::Machine::Current()) {
    Core::HttpExtensions::DefaultRetryStrategyFactory = [] { return New<Logic::HttpLoggingStrategy>(); };
    System::SetAdditionalAuthority(deployment.CertificateAuthority);
    Registry app(*services_, *pages_, machine_);
    app.Use(pages_);
    app.Make<Logic::IApplication>([this](auto&) { return Ref<Logic::IApplication>(this); });
    AddProcessServices(app, deployment);
    app.EndPass();
    Core::UI::ApplicationService::Replace(services_);
    navigation_ = services_->Resolve<Logic::INavigationService>().As<NavigationService>();
    OpenWindow();
    machine_.LifeCycle->Suspending.Connect(this, [this](System::SuspendingArgs& suspending) {
        RememberWindowSize();
        // Without a session no other code saves, and the next run must not go on with what an earlier one had
        // unlocked.
        if (!session_)
            suspending.Defer(services_->Resolve<Core::UI::SuspensionManager>()->SaveAsync());
    });
    System::KeyringUnlockedLate().Connect(this, [this] {
        Detach(FollowLateKeyringAsync(), "Unable to follow the keyring");
    });
}

App::~App() {
    window_.setSource({}); // its pages and modals end while their services are there
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); // and their items before the engine
    Core::UI::ApplicationService::Replace({});
}

void App::OpenWindow() {
    UI::PrepareEngine(*window_.engine());
    Ui::FocusManager::Instance().Attach(&window_);
    Core::EnvironmentHelper::Initialize(window_);
    Media::FilmWindow::Of(window_); // follows what becomes of it from now on
    window_.setTitle(machine_.Package.DisplayName);
    window_.setMinimumSize({360, 240}); // what a tiling desktop takes from it, Wayland cuts off
    window_.setResizeMode(QQuickView::SizeRootObjectToView);
    const System::ISettings& settings = *machine_.Settings;
    const QSize asItWasLeft(
        settings.Get(WindowWidth).As<int>().value_or(1200), settings.Get(WindowHeight).As<int>().value_or(900)
    );
    constexpr QSize Frame(0, 80); // the title, and the panel, of which Wayland does not tell
    window_.resize(asItWasLeft.boundedTo(window_.screen()->availableSize() - Frame));
    // A desktop may promise OpenGL and have none, as after an update of its driver.
    QObject::connect(&window_, &QQuickWindow::sceneGraphError, &window_, [this] {
        qputenv("QT_QUICK_BACKEND", "software");
        const QString link = QString::fromLatin1(firstLink_.toEncoded());
        Detach(
            services_->Resolve<Logic::IAppExitService>()->RestartOrExitAppAsync(link),
            "Unable to draw without OpenGL"
        );
    });
    const QColor background = UI::Appearance::Instance().Background;
    window_.setColor(background);
    QPalette frame; // where Qt draws it
    frame.setColor(QPalette::Window, background);
    frame.setColor(QPalette::WindowText, Qt::white);
    QGuiApplication::setPalette(frame);
    System::X11::DarkenFrame(window_);
    if (machine_.Device.Family == System::DeviceFamily::TenFoot)
        ShowPointerOnlyWhileUsed();
    else
        Ui::FocusManager::Instance().KeyInWindow.Connect(this, [this](Ui::WindowKey& key) { OnKey(key); });
}

void App::OnKey(Ui::WindowKey& key) {
    auto& film = Media::FilmWindow::Of(window_);
    if (key.Key.type() != QEvent::KeyPress || key.Key.key() != Qt::Key_F11 || !film.IsFullScreen())
        return;
    film.LeaveFullScreen(); // on every page
    key.IsHandled = true;
}

// On a television the pointer would stand in the middle of the picture, with no mouse to move it away.
void App::ShowPointerOnlyWhileUsed() {
    const Ui::FocusManager& focus = Ui::FocusManager::Instance();
    const auto update = [this, &focus] {
        if (focus.UsesPointer())
            window_.unsetCursor();
        else
            window_.setCursor(Qt::BlankCursor);
    };
    QObject::connect(&focus, &Ui::FocusManager::usesPointerChanged, &window_, update);
    update();
}

void App::FillWindow() {
    UI::LoadFonts();
    window_.setIcon(QIcon(":/quillonplus.png")); // where the desktop has none from the package
    const bool isTenFoot = machine_.Device.Family == System::DeviceFamily::TenFoot;
    window_.setInitialProperties(
        {{"isTenFoot", isTenFoot},
         {"isViewbox", services_->Resolve<Config::ApplicationSettings>()->IsViewboxEnabled}}
    );
    window_.setSource(QUrl("qrc:/qt/qml/QuillonPlus/Shell/WindowContent.qml"));
    navigation_->UseRootFrame(Content().RootFrame());
}

// ---- What the system tells

// In its ten-foot form the application fills the screen.
void App::ShowWindow() {
    const bool isTenFoot = machine_.Device.Family == System::DeviceFamily::TenFoot;
    const bool isFullScreen =
        isTenFoot || services_->Resolve<Config::ApplicationSettings>()->IsFullScreenLaunchEnabled;
    if (isActivated_) { // as the user has left it
        window_.setWindowStates(window_.windowStates() & ~Qt::WindowMinimized);
        window_.setVisible(true);
    } else if (isFullScreen) {
        if (isTenFoot) // there may be no window manager to do it
            window_.setGeometry(window_.screen()->geometry());
        window_.showFullScreen();
    } else if (machine_.Settings->Get(IsWindowMaximized).As<bool>().value_or(false)) {
        window_.showMaximized();
    } else {
        window_.show();
    }
}

void App::Activate(const System::ActivatedArgs& activated) {
    if (activated.WantsOtherForm)
        return Detach(
            services_->Resolve<Logic::IAppExitService>()->RestartInOtherFormAsync(activated.Link),
            "Unable to begin in the other form"
        );
    ShowWindow();
    window_.raise();
    window_.requestActivate();
    if (std::exchange(isActivated_, true))
        return FollowLink(activated.Link);
    firstLink_ = activated.Link;
    const auto begin = [this] {
        FillWindow();
        navigation_->Navigate(NavigationFrame::RootFrame, NavigationPage::SplashPage, firstLink_, false);
    };
    // The window is there at once, and the rest follows.
    const auto once = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
    QObject::connect(&window_, &QQuickWindow::frameSwapped, &window_, begin, once);
}

void App::ShowAlone(const QString& message) {
    const auto shown = New<Logic::MessageViewModel>();
    shown->SetMessage(message);
    shown->SetPrimaryButtonContent(services_->Resolve<Logic::IAppStringService>()->btn_ok());
    shown->SetPrimaryButtonCommand(New<Ui::Command>([] { QCoreApplication::quit(); }));
    UI::LoadFonts();
    const bool isTenFoot = machine_.Device.Family == System::DeviceFamily::TenFoot;
    window_.setInitialProperties({{"isTenFoot", isTenFoot}, {"message", QVariant::fromValue(shown.Get())}});
    window_.setSource(QUrl("qrc:/qt/qml/QuillonPlus/Shell/LoneMessage.qml"));
    ShowWindow();
    window_.requestActivate();
    Ui::FocusManager::Instance().TryFocus(window_.rootObject());
    QGuiApplication::exec();
}

// A window that the user has closed is hidden by now: only its state still tells how it was.
void App::RememberWindowSize() {
    const auto& film = Media::FilmWindow::Of(window_);
    const Qt::WindowState state = film.OwnState();
    if (state == Qt::WindowFullScreen)
        return;
    machine_.Settings->Set(IsWindowMaximized, state == Qt::WindowMaximized);
    if (state == Qt::WindowMaximized || window_.windowStates() != Qt::WindowNoState || film.IsMini())
        return;
    machine_.Settings->Set(WindowWidth, window_.width());
    machine_.Settings->Set(WindowHeight, window_.height());
}

// Only with the keyring can it be known which user has been signed in all the time: the start begins anew. If
// another user has signed in meanwhile, that one takes the first one's place on the disk. A user who may just
// be typing is left in peace until then.
Task<> App::FollowLateKeyringAsync() {
    whileBusy_.clear();
    const auto session = session_;
    const bool isSignedIn = session && session->IsAuthorized(Logic::KestAuthorizationProvider);
    const auto page = navigation_->GetCurrentPage(NavigationFrame::MainFrame); // none during the start
    const bool isBusy = page &&
        (page != NavigationPage::WelcomePage || services_->Resolve<Logic::IModalService>()->HasView());
    if (isBusy && !isSignedIn) {
        const auto look = [this] { // when the page or modal has gone
            lookAgain_ =
                Timer(0ms, [this] { Detach(FollowLateKeyringAsync(), "Unable to follow the keyring"); });
        };
        whileBusy_.push_back(navigation_->Navigated.Connect(look));
        whileBusy_.push_back(services_->Resolve<Logic::IModalService>()->ViewClosed.Connect(look));
        co_return;
    }
    const auto unlocked = machine_.Secrets->UseLateKeyAsync();
    const Ui::Page* root = navigation_->GetCurrentPageInstance(NavigationFrame::RootFrame);
    if (!isSignedIn && root)
        navigation_->Navigate(
            NavigationFrame::RootFrame, NavigationPage::SplashPage, root->GetViewModel()->Parameter(), true
        );
    co_await unlocked;
    if (isSignedIn) // a new token is written; the one in use could not be
        co_await session->Core.Tokens->RefreshAccessTokenAsync(true);
}

// While the application starts, the newest link takes the place of the first.
void App::FollowLink(const QUrl& link) {
    const auto page = navigation_->GetCurrentPage(NavigationFrame::RootFrame);
    const bool isStarting = page != NavigationPage::MainPage;
    if (!page) {
        if (!link.isEmpty())
            firstLink_ = link;
        return;
    }
    const auto root = navigation_->GetCurrentPageInstance(NavigationFrame::RootFrame)
                          ->GetViewModel()
                          .As<Core::UI::ViewModelBase>();
    if (root->ActivationState() == Ui::Activation::Failed) { // who opens it again wants another attempt
        if (!link.isEmpty())
            Detach(root->UpdateAsync(link), "Unable to note a link");
        root->RetryCommand()->Execute();
        return;
    }
    if (isStarting && link.isEmpty())
        return;
    Task<> following = root->UpdateAsync(link);
    if (!isStarting) // the splash only notes it
        following = Logic::TellIfItFailsAsync(services_->Resolve<Logic::IErrorService>(), following);
    Detach(following, "Unable to follow a link");
}

// ---- What the start asks for

// Pages that can follow the splash film: while it plays, another thread reads their files.
static void ReadPagesAhead(const Core::UI::PageTable& pages, WindowContent& content) {
    using enum Logic::NavigationPage;
    for (const auto page : {MainPage, HomePage, ProfileSelectionPage}) {
        const QUrl file = Ui::PageStackEntry{.Page = pages.Pages.Find(int(page))}.QmlFile();
        new QQmlComponent(qmlEngine(&content), file, QQmlComponent::Asynchronous, &content);
    }
}

Task<> App::EndSessionAsync() {
    if (!session_)
        co_return;
    co_await session_->SuspendAsync();
    session_->Socket->Stop(); // one whose start has failed does not suspend, and would go on connecting
}

void App::Initialize(Ref<Config::Configuration> configuration, Ref<Kest::Sdk::SdkSession> session) {
    session_ = session;
    Content().SetHasSession(false);
    Registry app(*services_, *pages_, machine_);
    AddSessionServices(app, configuration, session);
    app.EndPass();
    navigation_->Initialize(configuration->Content);
    Content().SetHasSession(true);
    ReadPagesAhead(*pages_, Content());
    const TimeSpan afterHome = firstLink_.isEmpty() ? 3s : 0s; // a link may lead to a film
    loadPlayer_ = Timer(afterHome, &Streaming::Player::LoadLibraries);
}

void App::SetSkin(Logic::ApplicationSkin skin) {
    UI::Appearance::Instance().SetIsForKids(skin == Logic::ApplicationSkin::Kids);
}

void App::SetFontFamily(Logic::ApplicationFontFamily fontFamily) {
    constexpr const char* Families[] = {
        "", "Noto Sans CJK SC", "Noto Sans CJK TC", "Noto Sans CJK KR", "Noto Sans CJK JP"
    }; // by ApplicationFontFamily
    UI::UseFontBesides(Families[int(fontFamily)]);
}

} // namespace QuillonPlus

#include "moc_WindowContent.cpp"
