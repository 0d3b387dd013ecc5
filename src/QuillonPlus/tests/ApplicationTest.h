#pragma once
// ApplicationTest: the whole application in a window, with a machine of its own and a service on this one.

#include "LocalService/Server.h"
#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"
#include "Platform/UiTesting/Driver.h"
#include "QuillonPlus/App.h"

class ApplicationTest : public testing::Test {
protected:
    ApplicationTest();
    ~ApplicationTest() override;

    // As main() does. The link is what the user has opened.
    void Start(const QString& link = {});
    void Stop();

    // The texts on the screen, from top to bottom.
    QStringList Texts() const;
    bool Shows(const QString& text) const; // waits for it

    // As the service's control address takes it: {"where": "token/exchange", "status": 503, "times": 1}
    void AddFault(const QByteArray& fault) {
        service_->Faults.Add(*FromJson<LocalService::Fault>(Json::Parse(fault)));
    }

    Testing::AlertLog alerts_;
    Ref<LocalService::Server> service_ =
        New<LocalService::Server>(LocalService::Options{.SignsNewDevicesIn = true});
    Ref<QuillonPlus::App> app_;
    std::optional<Testing::Driver> user_;
};
