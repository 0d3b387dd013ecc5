/*
 * Declares a page model that offers QML two texts and gives its opener a result through
 * IModalResult. All its services arrive in one Needs, of which the base class takes Page and the
 * rest serve the countdown.
 */
#pragma once
// NegativeStereotypeInterstitialPageViewModel: the advisory before a title. It counts down while the user can
// read it, and closes itself.

#include "Platform/System/LifeCycle.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/MediaSession/NegativeStereotypeInterstitialPageResult.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"

namespace Pryx::Logic {

class NegativeStereotypeInterstitialPageViewModel
    : public Pryx::Logic::ViewModelBase,
      public IModalResult<NegativeStereotypeInterstitialPageResult> {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, AccessibleName, accessibleName)
    PROPERTY(QString, CountdownText, countdownText)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<IAccessibilityStringService> Accessibility;
        Ref<DisplayFormatter> Formatter;
        Ref<Config::MediaPlaybackConfiguration> Configuration;
        Ref<System::ILifeCycle> LifeCycle;
    };

    // The base copies Page out of needs before the member initialiser moves needs away, so that
    // order must stay.
    explicit NegativeStereotypeInterstitialPageViewModel(Needs needs);

    NegativeStereotypeInterstitialPageResult Result() const override { return result_; }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    Task<> StartCountdownTimerAsync(CancellationToken cancellation);

    const Needs needs_;
    // Value-initialised, so a page that goes before the countdown ends reports the enumerator with
    // the value zero.
    NegativeStereotypeInterstitialPageResult result_{};
};

} // namespace Pryx::Logic
