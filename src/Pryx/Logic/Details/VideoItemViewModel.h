#pragma once
// VideoItemViewModel: a tile of a details page: an extra, a related title, an episode or a version of a film.
// Its commands and its container are those of its list: see VideoItemFactory, which makes them all.

#include "Pryx/Core/Group.h"
#include "Pryx/Logic/Content/Presentation/ContentAsset.h"

namespace Pryx::Logic {

class VideoItemViewModel : public Pryx::Logic::ContentAsset {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    Q_PROPERTY(QString heading MEMBER Heading CONSTANT FINAL)
    Q_PROPERTY(QString synopsis MEMBER Synopsis CONSTANT FINAL)
    Q_PROPERTY(QString runningTimeDescription MEMBER RunningTimeDescription CONSTANT FINAL)
    Q_PROPERTY(double watchedShare READ WatchedShare CONSTANT FINAL)
    Q_PROPERTY(QUrl versionImage MEMBER VersionImage CONSTANT FINAL)
    Q_PROPERTY(QUrl rating MEMBER Rating CONSTANT FINAL)
    Q_PROPERTY(QString accessibilityContentName MEMBER AccessibilityContentName CONSTANT FINAL)
    Q_PROPERTY(QString accessibilityTileName MEMBER AccessibilityTileName CONSTANT FINAL)

public:
    using ContentAsset::ContentAsset;

    Ref<KavoVideo> Video() const { return Asset().As<KavoVideo>(); } // absent for a series
    QString Id() const override;
    QString Title() const override { return Heading; }
    ProgramContentType ContentType() const { return MemberOf(Video(), &KavoVideo::ProgramContentType); }
    QString SeasonId() const { return MemberOf(Video(), &KavoVideo::SeasonId); }
    double WatchedShare() const; // 0 to 1

    void OnGotFocus();
    Q_INVOKABLE void onGotFocus() { OnGotFocus(); }
    void OnLostFocus();
    Q_INVOKABLE void onLostFocus() { OnLostFocus(); }

    QString Heading; // of an episode with its number
    QString Synopsis;
    TimeSpan RunTime{};
    QString RunningTimeDescription;
    std::optional<TimeSpan> BookmarkPosition;
    QUrl Rating;                      // episodes have none: their series says it
    QString AccessibilityContentName; // where only its picture is shown
    QString AccessibilityTileName;    // where its texts are shown too

    // Only of versions
    std::optional<bool> IsImaxVersion;
    QUrl VersionImage;

private:
    void Run(const Ref<Ui::Command>& command);
};

using MovieItemGroup = Core::Group<Ref<VideoItemViewModel>>;

} // namespace Pryx::Logic
