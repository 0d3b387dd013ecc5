#include "Pryx/Logic/Home/HomePageViewModel.h"

#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Testing/FakeAccount.h"
#include "Pryx/Testing/PageOfRows.h"

using namespace Testing;

namespace {
struct NoQueries : Object, Kest::Sdk::Orchestration::IQueries {
    Task<Ref<Kest::Sdk::Orchestration::GraphQl::GraphQlResponse>> SendAsync(
        Kest::Sdk::Orchestration::RequestRow, Ref<Record>, CancellationToken
    ) override {
        co_return nullptr;
    }
};
} // namespace

class Home : public testing::Test, protected PageOfRows {
protected:
    Home() {
        Api->Answer = [](auto&) { return Collection(1); };
        grants_->Set("grant", {AuthenticateReason{}});
    }

    Ref<HomePageViewModel> Open(ModalState modal, Value state = Ui::PageState()) {
        const auto parameter = New<HomeNavigation>();
        parameter->ModalState = modal;
        const auto page = New<HomePageViewModel>(Collections, account_, grants_, Services.Modals);
        RunToEnd(page->InitializeAsync(parameter, state));
        return page;
    }

    QStringList Modals() const {
        QStringList names;
        for (const auto& opened : Services.Modals->Views)
            names += NameOf(opened.View);
        return names;
    }

    bool HasGrant() const { return !grants_->Get({AuthenticateReason{}}).isNull(); }

    void CloseModal() {
        const auto closed = Services.Modals->Views.back().Closed;
        closed.Set(nullptr);
        RunToEnd(NextTurn());
    }

    const Ref<FakeAccount> account_ = New<FakeAccount>();
    const Ref<ActionGrants> grants_ = New<ActionGrants>(New<NoQueries>());
    AlertLog alerts_;
};

TEST_F(Home, WhatTheUserIsToSeeAfterSigningInComesOnce) {
    for (const auto& [modal, view] : std::initializer_list<std::pair<ModalState, const char*>>{
             {ModalState::TvConnectSuccess, "TvConnectSuccessPage"},
             {ModalState::OffDeviceSuccess, "OffDeviceSuccessPage"},
             {ModalState::MaturityRatingConfirmation, "MaturityRatingConfirmationPage"},
         }) {
        Services.Modals->Views.clear();
        const Value state = Ui::PageState();
        const auto page = Open(modal, state);
        EXPECT_EQ(Modals(), QStringList(view));
        CloseModal();
        EXPECT_FALSE(HasGrant());
        grants_->Set("grant", {AuthenticateReason{}});
        Open(modal, state); // the user comes back
        EXPECT_EQ(Modals().size(), 1);
        EXPECT_FALSE(HasGrant());
    }
    Services.Modals->Views.clear();
    Open(ModalState::None);
    EXPECT_EQ(Modals(), QStringList());
    EXPECT_EQ(alerts_.Lines, QStringList());
}

TEST_F(Home, AProfileWithoutAPinIsOfferedOne) {
    const auto page = Open(ModalState::PromptToSetProfilePin);
    EXPECT_EQ(Modals(), QStringList("CreateProfilePinGatePage"));
    EXPECT_TRUE(Services.Modals->IsPersistentBackgroundMode());
    EXPECT_TRUE(HasGrant()); // the modal needs it
    bool isKeptWaiting = true;
    const Connection onboarding =
        account_->Onboarding.Connect([&] { isKeptWaiting = Services.Modals->IsPersistentBackgroundMode(); });
    CloseModal();
    EXPECT_FALSE(isKeptWaiting); // for what nobody sees
    EXPECT_TRUE(account_->IsOnboarded);
    EXPECT_FALSE(Services.Modals->IsPersistentBackgroundMode());
    EXPECT_FALSE(HasGrant());

    Services.Modals->Views.clear();
    account_->IsOnboarded = false;
    Profiles->Active->IsPinProtected = true;
    const auto guarded = Open(ModalState::PromptToSetProfilePin);
    EXPECT_EQ(Modals(), QStringList());
    EXPECT_TRUE(account_->IsOnboarded);
}
