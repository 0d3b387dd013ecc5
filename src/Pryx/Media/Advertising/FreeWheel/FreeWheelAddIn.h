#pragma once
// FreeWheelAddIn: while the controller plays FreeWheel resources, it sends their beacons and offers the
// button that leads to the advertiser's page. A beacon that fails is neither repeated nor reported.

#include "FreeWheelAdvertisement.h"
#include "Platform/System/Desktop.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Media::Advertising::FreeWheel {

class FreeWheelAddIn : public Object, public IMediaAddIns {
public:
    FreeWheelAddIn(Ref<System::IHttpClient> http, Ref<System::ILauncher> launcher);

    void Initialize(IMediaController& controller) override;
    void Uninitialize() override;

private:
    Ref<FreeWheelAdvertisement> CurrentAd() const;
    void OnMediaLoaded();
    void OnMediaClosed();
    void OnMediaPositionChanged();
    void TrackCurrentAd(const QString& name);
    void OfferMoreInfo(const Ref<FreeWheelAdvertisement>& ad); // none: takes the button away

    // A break lasts from the first of its resources to the last.
    Ref<FWTemporalAdSlot> CurrentSlot() const;
    void ContinueOrEndSlot();
    void EndSlotUnlessContinued();
    void EndSlot();

    Ref<System::IHttpClient> http_;
    Ref<System::ILauncher> launcher_;
    IMediaController* controller_ = nullptr;
    std::vector<Connection> connections_;
    Ref<FWTemporalAdSlot> slot_; // whose impression has been sent, and whose end has not
    bool isSlotEnding_ = false;
    int lastQuarter_ = -1; // of the ad; 4 at its very end
};

} // namespace Pryx::Media::Advertising::FreeWheel
