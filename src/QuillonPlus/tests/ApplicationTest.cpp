#include "ApplicationTest.h"

using namespace Pryx;

ApplicationTest::ApplicationTest() {
    System::Machine::Current() = System::MakeMachine();
}

ApplicationTest::~ApplicationTest() {
    Stop();
    System::Machine::Current() = {};
}

void ApplicationTest::Start(const QString& link) {
    Config::Deployment deployment = Config::ReadDeployment();
    const auto http = System::Machine::Current().Http;
    const auto answer = RunToEnd(http->Send({.Url = service_->Url("/deployment.json")}));
    deployment.Add(Json::Parse(RunToEnd(answer->Body())));
    app_ = New<QuillonPlus::App>(deployment);
    user_.emplace(app_->Window());
    app_->Activate({.Link = QUrl(link)});
}

void ApplicationTest::Stop() {
    user_.reset();
    app_ = {};
    RunToEnd(NextTurn()); // pages that are just closing go,
    RunToEnd(NextTurn()); // then what they used
}

static void Collect(const QQuickItem* item, QStringList& texts) {
    if (!item->isVisible() || item->opacity() < 0.01)
        return;
    const QString text = item->property("text").toString();
    if (!text.isEmpty() && !texts.contains(text))
        texts += text;
    for (const QQuickItem* child : item->childItems())
        Collect(child, texts);
}

QStringList ApplicationTest::Texts() const {
    QStringList texts;
    Collect(app_->Window().contentItem(), texts);
    return texts;
}

bool ApplicationTest::Shows(const QString& text) const {
    return Testing::Driver::WaitUntil([&] { return Texts().contains(text); });
}
