/*
 * Declares what the page of a series adds to the details base: the overrides through which it is
 * run, and private steps that load, pick an episode and fill the page. The series itself is held
 * in bundle_, while the user's personal bundle goes from step to step as an argument.
 */
#pragma once
// SeriesDetailsPageViewModel: a series, the episode to begin or go on with, and all its other episodes.

#include "DetailsPageViewModelBase.h"
#include "EpisodeSelectionControlViewModel.h"

namespace Pryx::Logic {

class SeriesDetailsPageViewModel : public Pryx::Logic::DetailsPageViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    OBJECT(Pryx::Logic::EpisodeSelectionControlViewModel, EpisodePicker, episodePicker)
    PROPERTY(QString, ResumeSeasonAndEpisodeWithTitleText, resumeSeasonAndEpisodeWithTitleText)
    PROPERTY(bool, IsStudioShow, isStudioShow, false)

public:
    SeriesDetailsPageViewModel(
        Ref<DetailsServices> services,
        Ref<TandroButtonViewModel> tandroButton,
        Ref<EpisodeSelectionControlViewModel> episodePicker,
        Ref<Config::DetailsConfiguration> detailsConfiguration
    );

    // Empty until pageId_ is set. TitlePageViewModelBase asks the service for the personal bundle
    // of a series by PageId(), so this must be an id which that request accepts.
    QString PageId() const override { return pageId_; }

protected:
    Task<> LoadAsync(Ref<DetailsNavigation> navigation, CancellationToken cancellation) override;
    Task<> OnRefreshAsync() override;
    Task<> OnResumeAsync() override;
    QString SourceOfTilePictures() const override { return "series"; } // episodes have others besides
    bool IsTabAvailable(DetailsTab::Kind tab) const override;
    Task<> PlaySelectedAsync(Item item) override;
    void KeepForReturn(const Item& chosen) override;

    std::vector<TileElementType> GetCallsToAction() const override;
    Values CreateTrackingVariables(Values variables = {}) const override;
    void OnPropertyChanged(const QString& name) override;

private:
    Task<Ref<PersonalizedSeriesBundle>> TryContinueWatchingSeriesBySeriesIdAsync(
        CancellationToken cancellation
    ) const;
    Task<Ref<KavoRelatedBundle>> TryGetRelatedForSeriesAsync(CancellationToken cancellation) const;
    // Follows bundle_ to its seasons bundle and on to the list at each call, so a newly assigned
    // bundle_ shows at once.
    List<Ref<KavoSeason>> Seasons() const {
        return MemberOf(bundle_, &KavoSeriesBundle::Seasons, &KavoSeasonsBundle::Seasons);
    }
    void PopulateSeriesDetails();
    Task<> ShowEpisodeToPlayAsync(Ref<PersonalizedSeriesBundle> personal, CancellationToken cancellation);
    Task<> ChooseEpisodeToPlayAsync(Ref<PersonalizedSeriesBundle> personal, CancellationToken cancellation);
    QString FirstSeasonId() const;
    Task<List<Ref<KavoVideo>>> GetEpisodesForFirstSeasonAsync(CancellationToken cancellation) const;
    // Takes a reference where ShowEpisodeToPlayAsync takes a Ref, so the caller must first make
    // sure that there is a personal bundle.
    void SetupForResume(const PersonalizedSeriesBundle& personal);
    void ShowPlayButtonTexts();
    Task<> SetPromotionalLabelAsync(Ref<Logic::PromotionalLabel> label, CancellationToken cancellation);
    bool IsAnnounced(const QString& subType) const;
    Task<> OpenEpisodesAsync(CancellationToken cancellation);
    void TrackDetailsTabChanged();

    const Ref<Config::DetailsConfiguration> configuration_;
    QString pageId_;
    Ref<KavoSeriesBundle> bundle_;
};

} // namespace Pryx::Logic
