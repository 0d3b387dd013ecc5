#pragma once
// LyingService: what the application asks with, in a machine whose service answers wrongly.
//     liar->Lie = Replacing("playhead", {{"PlayheadFound", "Unavailable"}});

#include "Platform/System/HttpClient.h"
#include "Platform/System/Machine.h"

#include <QRegularExpression>

// Changes an answer of the service, or says that it is none of those meant.
using Change = std::function<bool(const QUrl& url, QByteArray& body)>;

struct ChangedResponse : System::HttpResponse {
    QByteArray Content;
    Task<QByteArray> Body(CancellationToken) override { co_return Content; }
};

struct LyingService : Object, System::IHttpClient {
    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until
    ) override {
        const auto honest = co_await Honest->Send(request, cancellation);
        const auto changed = New<ChangedResponse>();
        changed->Status = honest->Status;
        changed->Headers = honest->Headers;
        changed->Url = honest->Url;
        changed->Content = co_await honest->Body();
        Lies += Lie(request.Url, changed->Content);
        co_return changed;
    }

    Ref<System::IHttpClient> Honest = System::Machine::Current().Http;
    Change Lie;
    int Lies = 0;
};

// In the answers that hold the mark, each pattern gives way to its text.
inline Change Replacing(const char* mark, std::vector<std::pair<QString, QString>> replacements) {
    return [=](const QUrl&, QByteArray& body) {
        if (!body.contains(mark))
            return false;
        QString text = QString::fromUtf8(body);
        for (const auto& [pattern, replacement] : replacements)
            text.replace(QRegularExpression(pattern), replacement);
        return std::exchange(body, text.toUtf8()) != body;
    };
}
