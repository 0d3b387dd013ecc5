/*
 * Declares a modal that is read after it has closed: the opener passes a navigation parameter in
 * and takes ChosenEpisodeAsset out. The bound properties are filled during activation, while
 * Episodes is set once in the constructor and reports back through VideoSelectedCommand.
 */
#pragma once
// TandroChangeEpisodePageViewModel: the modal in which the host of a group picks another episode.

#include "Pryx/Logic/Details/EpisodeSelectionControlViewModel.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

class TandroChangeEpisodePageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Title, title)
    PROPERTY(QString, AccessibilityContentName, accessibilityContentName)
    PROPERTY(QUrl, LogoImageUri, logoImageUri)
    OBJECT(Pryx::Logic::EpisodeSelectionControlViewModel, Episodes, episodes)
    COMMAND(VideoSelectedCommand, videoSelectedCommand, &TandroChangeEpisodePageViewModel::VideoSelected)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<IContentService> ContentService;
        Ref<EpisodeSelectionControlViewModel> Episodes;
        Ref<ImageAddresses> Addresses;
        Ref<AccessibleNames> Names;
        Ref<Config::ContentConfiguration> Content;
    };
    explicit TandroChangeEpisodePageViewModel(Needs needs);

    // Returns a reference into this object, so copy the Ref to keep the episode longer than the
    // view model.
    const Ref<KavoVideo>& ChosenEpisodeAsset() const { return chosen_; } // absent when it was only closed

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<Ref<PersonalizedSeriesBundle>> TryContinueWatchingSeriesBySeriesIdAsync(
        QString seriesId, CancellationToken cancellation
    );
    void VideoSelected(Ref<VideoItemViewModel> item);

    const Needs needs_;
    // Null until an item with a video is selected; VideoSelected is its only writer.
    Ref<KavoVideo> chosen_;
};

} // namespace Pryx::Logic
