#pragma once
// FirstProfile: for tests and figures that are about other pages. Whenever the application asks who is
// watching, it chooses the first profile that needs no PIN.

#include "Pryx/Logic/Profiles/ProfileSelectionPageViewModel.h"
#include "QuillonPlus/App.h"

namespace Testing {

class FirstProfile {
public:
    explicit FirstProfile(QuillonPlus::App& app) {
        const auto navigation = app.Services().Resolve<Pryx::Logic::INavigationService>();
        navigated_ = navigation->Navigated.Connect([this, navigation = navigation.Get()] {
            Ui::Page* page = navigation->GetCurrentPageInstance();
            if (page && page->GetViewModel().As<Selection>())
                QObject::connect(
                    page, &Ui::Page::ready, &context_, [page] { Choose(*page); }, Qt::SingleShotConnection
                );
        });
    }

private:
    using Selection = Pryx::Logic::ProfileSelectionPageViewModel;

    static void Choose(const Ui::Page& page) {
        Post([selection = page.GetViewModel().As<Selection>()] {
            for (int i = 0; i < selection->Profiles()->Count() && !selection->IsEditing(); ++i)
                if (const auto tile = (*selection->Profiles())[i]; tile->Profile && !tile->IsPinProtected())
                    return void(selection->SelectProfileCommand()->Execute(QVariant::fromValue(tile.Get())));
        });
    }

    QObject context_;
    Connection navigated_;
};

} // namespace Testing
