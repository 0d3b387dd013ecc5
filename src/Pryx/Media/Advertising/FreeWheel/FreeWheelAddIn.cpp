/*
 * Turns the controller's events into beacons for the ad that plays and for the break, or slot,
 * around it. A loaded resource opens its slot; the slot ends when a resource outside it begins to
 * load, or when nothing follows a close, an error or a cancelled load. Between these, position
 * changes move lastQuarter_ forward and send the beacon of each quarter reached. The same load and
 * close events also set and remove the button for the advertiser's page.
 */
#include "FreeWheelAddIn.h"

#include "FreeWheelExtensions.h"
#include "Pryx/Media/Advertising/AbsoluteUri.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"

namespace Pryx::Media::Advertising::FreeWheel {

using System::IHttpClient;
using System::ILauncher;

// Serves slots and ads alike, as the type of the subject picks the overload. Nobody waits for the
// result, so a failed beacon cannot disturb the playback.
template <class Subject>
static void SendImpression(const Ref<IHttpClient>& http, const Subject& subject, const QString& name) {
    const auto sent = FreeWheelExtensions::TrackEventsAsync(http, subject, FWCallbackType::Impression, name);
    Detach(Settle(sent), "Unable to send the beacons of an ad");
}

FreeWheelAddIn::FreeWheelAddIn(Ref<IHttpClient> http, Ref<ILauncher> launcher)
    : http_(std::move(http)),
      launcher_(std::move(launcher)) {}

void FreeWheelAddIn::Initialize(IMediaController& controller) {
    controller_ = &controller;
    auto follow = [this](auto& event, auto handler) { connections_.push_back(event.Connect(handler)); };
    follow(controller.MediaLoading, [this] { ContinueOrEndSlot(); });
    follow(controller.MediaLoaded, [this] { OnMediaLoaded(); });
    follow(controller.MediaPositionChanged, [this] { OnMediaPositionChanged(); });
    // The end comes from the player's own event and not from the position, which may never be
    // reported as exactly the duration.
    follow(controller.MediaPlayer()->MediaEnded, [this] { TrackCurrentAd("complete"); });
    follow(controller.MediaClosed, [this] { OnMediaClosed(); });
    follow(controller.MediaError, [this] { EndSlotUnlessContinued(); }); // what never opened is not closed
    follow(controller.MediaLoadCancelled, [this] { EndSlotUnlessContinued(); });
}

void FreeWheelAddIn::Uninitialize() {
    // Sends the end of a running break. An end that was posted earlier and runs after this finds
    // slot_ empty and does nothing.
    EndSlot();
    connections_.clear();
    controller_ = nullptr;
}

// ---- Ads

Ref<FreeWheelAdvertisement> FreeWheelAddIn::CurrentAd() const {
    return controller_->CurrentResource().As<FreeWheelAdvertisement>();
}

void FreeWheelAddIn::OnMediaLoaded() {
    // Must come first: it closes a different break and calls off a pending end. slot_ is then
    // empty only if a new break may begin, so the second ad of a break sends no second
    // slotImpression.
    ContinueOrEndSlot();
    if (!slot_ && CurrentSlot()) {
        slot_ = CurrentSlot();
        SendImpression(http_, *slot_, "slotImpression");
    }
    // Below 0, so that the first quarter of the new ad, number 0, counts as progress.
    lastQuarter_ = -1;
    if (const auto ad = CurrentAd())
        OfferMoreInfo(ad);
}

void FreeWheelAddIn::OnMediaClosed() {
    EndSlotUnlessContinued();
    if (CurrentAd())
        OfferMoreInfo({});
}

void FreeWheelAddIn::OnMediaPositionChanged() {
    static constexpr std::array Names{"defaultImpression", "firstQuartile", "midPoint", "thirdQuartile"};
    if (!CurrentAd())
        return;
    const TimeSpan position = controller_->MediaPlayer()->Position();
    const TimeSpan duration = controller_->MediaPlayer()->Duration().value_or(TimeSpan());
    // An unknown duration has become zero above and stops here, before the division.
    if (duration <= 0s || position < 0s || position > duration)
        return;
    // At 16 s of a 30 s ad, 64 / 30 gives 2, the midPoint. At exactly 30 s it gives 4, which has
    // no name in the table.
    const int quarter = int(4 * position / duration);
    // Each quarter is sent once per load, even after a seek back. A jump from quarter 0 to 3 sends
    // only thirdQuartile.
    if (quarter <= lastQuarter_)
        return;
    lastQuarter_ = quarter;
    if (quarter < std::ssize(Names))
        TrackCurrentAd(Names[quarter]);
}

void FreeWheelAddIn::TrackCurrentAd(const QString& name) {
    if (const auto ad = CurrentAd())
        SendImpression(http_, *ad, name);
}

// ---- The advertiser's page

static Ref<FWEventCallback> FindClickThrough(const FreeWheelAdvertisement& ad) {
    // The first click callback that opens a browser wins; null means that the ad has no page.
    for (const Ref<FWEventCallback>& callback : ad.AdReference->EventCallbacks)
        if (callback->Type == FWCallbackType::Click && callback->Name == "defaultClick" &&
            callback->ShowBrowser)
            return callback;
    return {};
}

static Task<> ShowMoreInfoAsync(
    Ref<IHttpClient> http, Ref<ILauncher> launcher, Ref<FreeWheelAdvertisement> ad
) {
    // Relies on the command being enabled only when a page was found. An address that is neither
    // http nor https throws here, before any click is counted.
    launcher->Open(ToWebAddress(FindClickThrough(*ad)->Url));
    // The callback with ShowBrowser is the page just opened, so only the others are sent as
    // beacons.
    auto onlyCounts = [](const FWEventCallback& click) {
        return click.Name == "defaultClick" && !click.ShowBrowser;
    };
    co_await FreeWheelExtensions::TrackEventsAsync(http, *ad, FWCallbackType::Click, onlyCounts);
}

void FreeWheelAddIn::OfferMoreInfo(const Ref<FreeWheelAdvertisement>& ad) {
    const auto element = controller_->MediaPlayerElement();
    const auto controls = element ? element->TransportControls().As<PlayerTransportControls>() : nullptr;
    if (!controls)
        return;
    const bool hasPage = ad && FindClickThrough(*ad);
    Ref<Ui::Command> command;
    if (ad) {
        // Captures copies and not the add-in, because the command stays with the controls and may
        // outlive it.
        command = New<Ui::Command>([http = http_, launcher = launcher_, ad]() -> Task<> {
            co_await Try(ShowMoreInfoAsync(http, launcher, ad), "Unable to follow the click on an ad");
        });
        command->SetIsEnabled(hasPage);
    }
    // Without an ad, hasPage is false and the command null, which clears both.
    controls->SetIsMoreInfoButtonVisible(hasPage);
    controls->SetMoreInfoCommand(command);
}

// ---- Breaks

Ref<FWTemporalAdSlot> FreeWheelAddIn::CurrentSlot() const {
    // Ads derive from FreeWheelAdSlot, so this finds the slot of an ad as well as that of a
    // placeholder; other media give null.
    const auto resource = controller_->CurrentResource().As<FreeWheelAdSlot>();
    return resource ? resource->AdSlot : nullptr;
}

void FreeWheelAddIn::ContinueOrEndSlot() {
    // Calls off an end that EndSlotUnlessContinued has posted but that has not run yet.
    isSlotEnding_ = false;
    if (CurrentSlot() != slot_)
        EndSlot();
}

// The controller begins to load its next resource in the same turn in which it closes one.
void FreeWheelAddIn::EndSlotUnlessContinued() {
    isSlotEnding_ = true;
    // Runs after the present turn. If the next ad of the break has begun to load by then, the flag
    // is false again and the break goes on. The reference keeps the add-in alive until then.
    Post([self = Ref<FreeWheelAddIn>(this)] {
        if (self->isSlotEnding_)
            self->EndSlot();
    });
}

void FreeWheelAddIn::EndSlot() {
    // Empties slot_ before sending, so that slotEnd goes out once, whichever path comes first.
    if (const auto slot = std::exchange(slot_, {}))
        SendImpression(http_, *slot, "slotEnd");
}

} // namespace Pryx::Media::Advertising::FreeWheel
