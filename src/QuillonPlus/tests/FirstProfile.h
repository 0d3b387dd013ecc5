#pragma once
// FirstProfile: for tests and figures that are about other pages. Whenever the application asks who is
// watching, it chooses the first profile that needs no PIN.

#include "Pryx/Logic/Profiles/ProfileSelectionPageViewModel.h"
#include "QuillonPlus/App.h"

namespace Testing {

class FirstProfile {
public:
    explicit FirstProfile(
        QuillonPlus::App& app, std::function<void()> chosen = [] {}
    )
        : chosen_(std::move(chosen)) {
        const auto navigation = app.Services().Resolve<Pryx::Logic::INavigationService>();
        navigated_ = navigation->Navigated.Connect([this, navigation = navigation.Get()] {
            Ui::Page* page = navigation->GetCurrentPageInstance();
            if (page && page->GetViewModel().As<Selection>())
                QObject::connect(
                    page,
                    &Ui::Page::ready,
                    &context_,
                    [this, page] { Choose(*page); },
                    Qt::SingleShotConnection
                );
        });
    }

private:
    using Selection = Pryx::Logic::ProfileSelectionPageViewModel;

    void Choose(const Ui::Page& page) const {
        Post([selection = page.GetViewModel().As<Selection>(), chosen = chosen_] {
            for (int i = 0; i < selection->Profiles()->Count() && !selection->IsEditing(); ++i)
                if (const auto tile = (*selection->Profiles())[i]; tile->Profile && !tile->IsPinProtected()) {
                    chosen();
                    return void(selection->SelectProfileCommand()->Execute(QVariant::fromValue(tile.Get())));
                }
        });
    }

    const std::function<void()> chosen_;
    QObject context_;
    Connection navigated_;
};

} // namespace Testing
