#pragma once
// BrandCollectionPage: begins with an entrance: the brand's film, else its picture, else only its name. On
// the television the rows follow, and behind them stands the title on which the focus rests. At the desk the
// picture stays above the rows. Any key that leads into the rows ends the entrance.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Collections/BrandCollectionPageViewModel.h"
#include "Pryx/UI/Common/PictureView.h"
#include "Pryx/UI/Tiles/MotionPicture.h"

namespace Pryx::UI {

namespace BrandEntrance {
Q_NAMESPACE
QML_ELEMENT
enum State { None, VideoLoading, Video, ImageLoading, Image, Fallback };
Q_ENUM_NS(State)
} // namespace BrandEntrance

class BrandCollectionPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Collections, BrandCollectionPage)
    VIEW_MODEL(Pryx::Logic::BrandCollectionPageViewModel)
    PROPERTY(Pryx::UI::MotionPicture*, SplashVideo, splashVideo, nullptr)
    PROPERTY(Pryx::UI::PictureView*, SplashImage, splashImage, nullptr)
    PROPERTY(Pryx::UI::MotionPicture*, BackgroundVideo, backgroundVideo, nullptr)
    PROPERTY(QQuickItem*, Body, body, nullptr) // the rows, or what stands in their place

    PROPERTY(Pryx::UI::BrandEntrance::State, Entrance, entrance, BrandEntrance::None)
    PROPERTY(bool, IsEntranceOver, isEntranceOver, false)
    // Only on the television: the title behind the rows, and the one that is likely to be the next.
    OBJECT(Pryx::Logic::ContentAsset, SettledAsset, settledAsset)
    OBJECT(Pryx::Logic::ContentAsset, UpcomingAsset, upcomingAsset)
    PROPERTY(bool, IsUpcomingReady, isUpcomingReady, false) // its pictures are there, or cannot be had

public:
    ~BrandCollectionPage() override;

    Q_INVOKABLE void enterRows();

    void OnGotFocus(QQuickItem& source) override;

protected:
    void OnNavigatedTo(Ui::NavigationMode mode) override;
    void OnReady() override;
    void OnPropertyChanged(const QString& name) override;

private:
    const Config::ContentConfiguration& Times() const { return *ViewModel()->Configuration(); }

    void FollowParts();
    void PlaySplashVideo();
    void OnSplashVideoOver(bool hasFailed);
    void PlaySplashImage();
    void OnSplashImageChanged();
    void ShowForAWhile(BrandEntrance::State entrance);
    void EndEntrance();
    void TrySelectAsset();
    static Task<> SelectAssetAsync(BrandCollectionPage* page, CancellationToken newerOne);

    Timer entranceStep_;
    LatestOnly selection_;
    Event<> upcomingIsReady_;
    std::vector<Connection> films_;
};

} // namespace Pryx::UI
