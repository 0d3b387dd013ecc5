#pragma once
// ApplicationTest: the whole application in a window, with a machine of its own and a service on this one.

#include "FirstProfile.h"
#include "LocalService/Server/Server.h"
#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"
#include "Platform/UiTesting/Driver.h"
#include "QuillonPlus/App.h"

class ApplicationTest : public testing::Test {
protected:
    ApplicationTest();
    ~ApplicationTest() override;

    // As main() does. The link is what the user has opened.
    void Start(const QString& link = {}, const QByteArray& deployment = "{}");
    void Stop();

    // The texts on the screen, from top to bottom.
    QStringList Texts() const;
    bool Shows(const QString& text) const; // waits for it
    bool ShowsDots() const;                // waits for the sign that the application works
    QStringList Spoken() const;            // what a screen reader finds
    std::string WhatIsSeen() const;        // with the alerts, for failed expectations
    QQuickItem* FindButton(const QString& text
    ) const;                                       // what has this text or name and can be pressed, else null
    QAccessibleInterface* AccessibleFocus() const; // as a screen reader is told of it
    bool TakesText() const;                        // what is focused
    bool Choose(const QString& text) const;        // waits for that, and presses it
    void Type(const QString& text) const;          // on a keyboard
    bool Asks(const QString& question) const;      // waits for it, and for the field that takes what is typed
    bool Answer(const QString& question, const QString& text) const;
    void SetOnline(bool isOnline) { line_->IsOnlineNow = isOnline; }

    // As the service's control address takes it: {"where": "token/exchange", "status": 503, "times": 1}
    void AddFault(const QByteArray& fault) {
        service_->Faults.Add(*FromJson<LocalService::Fault>(Json::Parse(fault)));
    }

    struct Line : Object, System::IConnectivity {
        bool IsOnlineNow = true;
        System::ConnectionKind Kind() const override {
            return IsOnlineNow ? System::ConnectionKind::Unknown : System::ConnectionKind::None;
        }
    };

    Testing::AlertLog alerts_;
    Connection announcements_;
    QStringList heard_;     // by a screen reader: none may hold an unfilled placeholder
    QByteArray deployment_; // where the service is
    Ref<Line> line_ = New<Line>();
    Ref<LocalService::Server> service_ =
        New<LocalService::Server>(LocalService::Options{.SignsNewDevicesIn = true});
    Ref<QuillonPlus::App> app_;
    std::function<void(QuillonPlus::ServiceTable&)> prepare_; // replaces services before the start
    bool choosesProfile_ = true; // the first one, whenever the application asks who is watching
    std::optional<Testing::FirstProfile> firstProfile_;
    std::optional<Testing::Driver> user_;
};
