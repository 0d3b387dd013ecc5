#pragma once
// TestAccess: access tokens out of nowhere, "token-1" and, after a rejection by the edge, "token-2".

#include "Kest/Sdk/Token/AccessTokenProvider.h"

class TestAccess : public Object, public Kest::Sdk::IAccessTokenProvider {
public:
    TestAccess() { Refresh(); }

    Ref<Kest::Sdk::AccessToken> StoredAccessToken() const override { return Token; }
    Task<Ref<Kest::Sdk::AccessToken>> GetAccessTokenAsync(CancellationToken) override { co_return Token; }
    bool IsAccessModeSet(const QString&) const override { return bool(Token); }

    Task<> RunWithAccessAsync(
        Kest::Sdk::AccessCall call,
        Ref<Kest::Sdk::MervoServiceObserver> observer,
        CancellationToken cancellation
    ) override {
        const auto run = [this, call](Ref<Kest::Sdk::HttpServerDataCollector> data, CancellationToken t) {
            return call(Token, data, t);
        };
        const auto first = co_await Settle(ExecuteAsync(observer, run, cancellation));
        if (!first.Failed<Kest::Sdk::Services::EdgeUnauthorizedException>()) {
            co_await first.Work;
            co_return;
        }
        Refresh();
        co_await ExecuteAsync(observer, run, cancellation);
    }

    Task<> RefreshAccessTokenAsync(bool, QString reason, CancellationToken) override {
        Refreshes += reason;
        Refresh();
        co_return;
    }

    void MarkAsDue() override { IsDue = true; }

    Ref<Kest::Sdk::AccessToken> Token;
    bool IsDue = false;
    QStringList Refreshes; // that were asked for, by their reason

private:
    void Refresh() {
        Token = New<Kest::Sdk::AccessToken>();
        Token->Token = QStringLiteral("token-%1").arg(++count_);
    }

    int count_ = 0;
};
