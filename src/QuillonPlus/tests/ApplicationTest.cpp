#include "ApplicationTest.h"

#include "Platform/Ui/Announcer.h"

#include <QAccessible>

using namespace Pryx;

ApplicationTest::ApplicationTest() {
    System::Machine::Current() = System::MakeMachine();
    System::Machine::Current().Connectivity = line_;
    const auto http = System::Machine::Current().Http;
    const auto answer = RunToEnd(http->Send({.Url = service_->Url("/deployment.json")}));
    deployment_ = RunToEnd(answer->Body());
    announcements_ = Ui::Announcer::Instance().Announced.Connect([this](Ui::Announcement& e) {
        EXPECT_FALSE(e.Text.contains("${")) << e.Text.toStdString();
        heard_ += e.Text;
    });
}

ApplicationTest::~ApplicationTest() {
    Stop();
    // Beacons that are still under way would fail in the next test, with this one's service gone.
    const Weak<System::IHttpClient> http = System::Machine::Current().Http;
    System::Machine::Current() = {};
    for (int round = 0; round < 200 && http.Lock(); ++round)
        Testing::Driver::Wait(10ms);
}

void ApplicationTest::Start(const QString& link, const QByteArray& furtherDeployment) {
    Config::Deployment deployment = Config::ReadDeployment();
    deployment.Add(Json::Parse(deployment_));
    deployment.Add(Json::Parse(furtherDeployment));
    app_ = New<QuillonPlus::App>(deployment);
    app_->Window().resize(1920, 1080);
    if (prepare_)
        prepare_(app_->Services());
    if (choosesProfile_)
        firstProfile_.emplace(*app_);
    user_.emplace(app_->Window());
    System::ILifeCycle& lifeCycle = *System::Machine::Current().LifeCycle;
    lifeCycle.Activated.Connect(app_.Get(), [this](System::ActivatedArgs& activated) {
        app_->Activate(activated);
    });
    lifeCycle.Start(QUrl(link));
}

void ApplicationTest::Stop() {
    user_.reset();
    firstProfile_.reset();
    const Weak<QuillonPlus::App> left = app_;
    app_ = {};
    // What it has begun still ends. Then pages that are just closing go, and after them what they used.
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return !left.Lock(); }));
    RunToEnd(NextTurn());
    RunToEnd(NextTurn());
}

// Of the item's children, those that a user can see: while the start still covers the page, nothing of it.
static QList<QQuickItem*> SeenIn(const QQuickItem* item) {
    const QList<QQuickItem*> children = item->childItems();
    const auto curtain = std::ranges::find_if(children, [](const QQuickItem* child) {
        return child->isVisible() && child->objectName() == "Curtain";
    });
    return curtain == children.end() ? children : QList{*curtain};
}

static void Collect(const QQuickItem* item, QStringList& texts) {
    if (!item->isVisible() || item->opacity() < 0.01)
        return;
    const QString text = item->property("text").toString();
    if (!text.isEmpty() && !texts.contains(text))
        texts += text;
    for (const QQuickItem* child : SeenIn(item))
        Collect(child, texts);
}

QStringList ApplicationTest::Texts() const {
    QStringList texts;
    Collect(app_->Window().contentItem(), texts);
    return texts;
}

static bool HasDots(const QQuickItem* item) {
    if (!item->isVisible() || item->opacity() < 0.01)
        return false;
    return item->objectName() == "LoadingDots" || std::ranges::any_of(SeenIn(item), HasDots);
}

bool ApplicationTest::ShowsDots() const {
    return Testing::Driver::WaitUntil([this] { return HasDots(app_->Window().contentItem()); });
}

static void CollectNames(QAccessibleInterface* element, QStringList& names) {
    if (!element || element->state().invisible)
        return;
    names += element->text(QAccessible::Name);
    for (int i = 0; i < element->childCount(); ++i)
        CollectNames(element->child(i), names);
}

QStringList ApplicationTest::Spoken() const {
    QStringList names;
    CollectNames(QAccessible::queryAccessibleInterface(&app_->Window()), names);
    return names;
}

std::string ApplicationTest::WhatIsSeen() const {
    return (Texts() + alerts_.Lines).join('\n').toStdString();
}

bool ApplicationTest::Shows(const QString& text) const {
    // A copy: the text may belong to a page that goes meanwhile.
    return Testing::Driver::WaitUntil([this, text] { return Texts().contains(text); });
}

static QQuickItem* FindIn(QQuickItem* item, const QString& text) {
    if (!item->isVisible() || !item->isEnabled())
        return nullptr;
    if (item->activeFocusOnTab() && (item->objectName() == text || item->property("text") == text))
        return item;
    const QList<QQuickItem*> children = SeenIn(item);
    for (auto child = children.rbegin(); child != children.rend(); ++child) // the uppermost first
        if (QQuickItem* found = FindIn(*child, text))
            return found;
    return nullptr;
}

QQuickItem* ApplicationTest::FindButton(const QString& text) const {
    return FindIn(app_->Window().contentItem(), text);
}

bool ApplicationTest::Choose(const QString& text) const {
    const auto takesFocus = [&] {
        QQuickItem* item = FindButton(text);
        return item && Ui::FocusManager::Instance().TryFocus(item) && item->hasActiveFocus();
    };
    if (!Testing::Driver::WaitUntil(takesFocus))
        return false;
    user_->Press(Qt::Key_Return);
    return true;
}

void ApplicationTest::Type(const QString& text) const {
    for (const QChar letter : text) {
        const int key = letter == '\n' ? Qt::Key_Return
            : letter == '\b'           ? Qt::Key_Backspace
                                       : int(letter.toUpper().unicode());
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, letter < ' ' ? QString() : QString(letter));
        QCoreApplication::sendEvent(&app_->Window(), &press);
    }
}

QAccessibleInterface* ApplicationTest::AccessibleFocus() const {
    return Ui::Announcer::Told(app_->Window().activeFocusItem());
}

// A field, or a key of the keyboard on the screen.
bool ApplicationTest::TakesText() const {
    const QAccessibleInterface* focused = AccessibleFocus();
    if (focused && focused->role() == QAccessible::EditableText)
        return true;
    const QQuickItem* item = app_->Window().activeFocusItem();
    while (item && !item->property("isCapital").isValid())
        item = item->parentItem();
    return item;
}

bool ApplicationTest::Asks(const QString& question) const {
    return Testing::Driver::WaitUntil([&] { return Texts().contains(question) && TakesText(); });
}

bool ApplicationTest::Answer(const QString& question, const QString& text) const {
    if (!Asks(question))
        return false;
    Type(text + '\n');
    return true;
}
