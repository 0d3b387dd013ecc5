#pragma once
// LumraIntroViewModel: plays the second brand's introduction once, then leads the profile on: to its maturity
// rating, or home. There is no way back from here, so no film may hold the user: one that stands still counts
// as ended.

#include "Platform/Streaming/Player.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

class LumraIntroViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QUrl, LumraIntroVideoUri, lumraIntroVideoUri)
    OBJECT(Streaming::Player, Player, player)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<IContentService> Content;
        Ref<IProfileService> Profiles;
        Ref<Streaming::IPlayer> Player;
        Ref<Config::LumraConfiguration> Lumra;
    };
    explicit LumraIntroViewModel(Needs needs);

    bool CanNavigateBack() const override { return false; }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    void OnPropertyChanged(const QString& name) override;

private:
    Task<> FindVideoAsync(CancellationToken cancellation);
    Task<> RunAsync(CancellationToken cancellation);
    Task<> IntroduceAsync(CancellationToken cancellation);
    Task<> PlayVideoAsync(CancellationToken cancellation);
    Task<> NavigateToNextPageAsync(Ref<Profile> profile, CancellationToken cancellation);

    Needs needs_;
    bool isDue_ = false; // as soon as the page is on the screen
    bool videoPlayed_ = false;
};

} // namespace Pryx::Logic
