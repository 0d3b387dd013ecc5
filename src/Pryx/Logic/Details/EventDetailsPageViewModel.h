#pragma once
// EventDetailsPageViewModel: an event that is on now, is to come, is over, or can be watched on demand.

#include "Pryx/Logic/Content/Presentation/ILiveNowService.h"
#include "TitlePageViewModelBase.h"

namespace Pryx::Logic {

class EventDetailsPageViewModel : public Pryx::Logic::TitlePageViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, LeagueAndLocation, leagueAndLocation)
    PROPERTY(QUrl, LeagueLogoImageUri, leagueLogoImageUri) // of an event that has no logo of its own
    PROPERTY(bool, IsTeamVsTeam, isTeamVsTeam, false)      // their logos stand in place of the league's
    PROPERTY(QUrl, FirstTeamLogoImageUri, firstTeamLogoImageUri)
    PROPERTY(QUrl, SecondTeamLogoImageUri, secondTeamLogoImageUri)
    PROPERTY(QString, ChannelName, channelName)
    PROPERTY(QUrl, ChannelLogoUri, channelLogoUri)
    PROPERTY(bool, IsOffAir, isOffAir, false) // before and after a broadcast there is nothing to play

public:
    EventDetailsPageViewModel(Ref<TitleServices> services, Ref<ILiveNowService> liveNowService);

protected:
    Task<> LoadAsync(Ref<DetailsNavigation> navigation, CancellationToken cancellation) override;
    std::vector<TileElementType> GetCallsToAction() const override;
    void ShowPictures(const KavoAsset& title, const QString& source) override;
    Task<> PlaySelectedAsync(Item item) override;

private:
    void ShowAiring(const Ref<Airing>& airing);
    void ShowFacts(const Ref<KavoMedia>& media);

    const Ref<ILiveNowService> liveNowService_;
};

} // namespace Pryx::Logic
