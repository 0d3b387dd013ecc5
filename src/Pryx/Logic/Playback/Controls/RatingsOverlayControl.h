#pragma once
// RatingsOverlayControl: the maturity rating of what is played. It opens for a while, once, and tells a
// screen reader the first time. RatingsOverlay.qml draws it.

#include "Platform/Foundation/CancellableDelay.h"
#include "Platform/Ui/ViewModel.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"

namespace Pryx::Logic {

class RatingsOverlayControl : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QUrl, RatingImageUri, ratingImageUri)
    PROPERTY(QString, RatingValue, ratingValue)
    PROPERTY(QString, RatingWarningSectionPreBold, ratingWarningSectionPreBold)
    PROPERTY(QString, RatingWarningSectionBold, ratingWarningSectionBold)
    PROPERTY(QString, RatingWarningSectionPostBold, ratingWarningSectionPostBold)
    PROPERTY(QString, Advisories, advisories)
    PROPERTY(QString, AdvisoriesAccessibilityText, advisoriesAccessibilityText)
    SNAPSHOT(List<Ref<Pryx::Logic::AccessibleImage>>, RatingAndAdvisoryIcons, ratingAndAdvisoryIcons)
    SNAPSHOT(List<Ref<Pryx::Logic::Disclaimer>>, Disclaimers, disclaimers)
    PROPERTY(QString, AdditionalRatingInfo, additionalRatingInfo)

    // What follows from them
    PROPERTY(bool, IsRatingTextVisible, isRatingTextVisible, false) // icons take its place
    PROPERTY(QString, WarningMarkup, warningMarkup)                 // empty without a first section
    PROPERTY(bool, IsOpen, isOpen, false)

public:
    Event<> Opened;
    Event<> Closed;
    Event<> Completed; // it has had its time, or has nothing to show

    TimeSpan AutoDismissTime = 5s;
    bool AutoOpen = false; // as soon as there is content, and without a word

    void SetRatings(const VideoNavigation& video); // all of the above at once
    bool HasContent() const;
    bool HasCompleted() const { return hasCompleted_; }

    bool Open();
    void Close() { autoDismiss_.Cancel(); } // it may open again
    void Reset() { hasCompleted_ = false; }
    void Dispose() { Close(); }

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void OnContentChanged();
    void Complete();
    void EndOpening();
    void Narrate();

    CancellableDelay autoDismiss_;
    bool hasCompleted_ = false;
    bool hasNarrated_ = false;
    bool isBeingFilled_ = false;
};

} // namespace Pryx::Logic
