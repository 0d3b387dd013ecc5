/*
 * Fills the welcome page from session, paywall and configuration, and leads on to sign-up, log-in
 * or pairing with a device nearby. LoadAsync first settles the promotion and the products, since
 * labels, pictures and headings depend on them, then shows the log-in texts and replaces them once
 * the prices are known. Prices, pictures and pairing may each fail without ending the load.
 * Detected devices arrive through an event while the page is up, and one flag keeps their handlers
 * from opening a second modal.
 */
#include "WelcomePageViewModel.h"

#include "CtvActivationPairingPageViewModel.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PaywallStrings.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

Task<> WelcomePageViewModel::LoadAsync(CancellationToken cancellation) {
    const Config::WelcomeConfiguration& welcome = *Services().Welcome;
    IPaywallStringService& texts = *needs_.PaywallStrings;
    // Set before the first request, so that the note shows while the page waits for the service.
    SetProgressIndicationText(LogOutNote());
    SetIsQuillonPlus(needs_.Settings->Identity == Config::AppIdentity::QuillonPlus);
    const auto session = co_await needs_.Profiles->GetSessionAsync(cancellation);
    // The comparison ignores case: with "DE" excluded, a session in "de" gets no promotion.
    // Without a location the country is empty, so it matches no country code and the promotion
    // stays on.
    const QString country = session->Location ? session->Location->CountryCode : QString();
    SetIsPromoActive(
        welcome.IsPromoEnabled &&
        std::ranges::none_of(
            welcome.PromoExcludedCountryCodes,
            [&](const QString& excluded) { return Core::AreEqualIgnoringCase(excluded, country); }
        )
    );

    const auto paywall = co_await needs_.Paywall->GetPaywallAsync(cancellation);
    Products products;
    // A product is dropped as soon as one of its groups is excluded: groups A and B with B
    // excluded find a match before the end, while A alone does not. Null entries are skipped too.
    for (const auto& product : paywall->Products)
        if (product &&
            std::ranges::find_first_of(product->Groups, welcome.ExcludedSkuGroups) == product->Groups.end())
            products.Add(product);
    // The price request relies on this: it reads the first product without a check, so it must not
    // run on an empty list.
    SetOffersSignUp(welcome.IsSignUpEnabled && !products.empty());

    // The hash goes in before the texts are read below, so that they match the paywall just
    // fetched.
    texts.SetHash(paywall->PaywallHash);
    SetSignUpButtonLabel(
        IsPromoActive() ? texts.promo_btn_welcome_signup_cta() : texts.btn_welcome_signup_cta()
    );
    SetLogInButtonLabel(texts.btn_login());
    SetPaywallMobileLink(texts.paywall_mobile_link());
    SetLoginOrCopy(texts.login_or_copy());
    SetImages();
    // These texts are the fallback, and so come before the prices are asked for. With a sign-up on
    // offer just the subheading is cleared, as it speaks of log-in alone.
    SetLogInState();
    if (OffersSignUp()) {
        SetSubHeader({});
        // Settle keeps the failure as a value. A cancelled load is thrown on before the alert, so
        // that leaving the page is not reported as a missing price.
        const Caught failure = (co_await Settle(SetSignUpLogInStateAsync(products, cancellation))).Failure;
        ThrowIfCancelled(cancellation);
        if (failure) // the heading without a price stays
            Alert("Unable to get price order info", failure);
    }

    // The outcome is also what OnUninitialize goes by when it decides whether there is something
    // to stop.
    if (needs_.CtvActivationConfiguration->IsEnabled) // with its port taken, the other ways in remain
        SetCtvActivationEnabled(
            co_await Try(StartPairingAsync(), "Unable to listen for CTV Activation devices")
        );

    // Log-in is there in either case; sign-up goes in front of it when offered.
    std::vector buttons{TileElementType::LogInButton};
    if (OffersSignUp())
        buttons.insert(buttons.begin(), TileElementType::SignUpButton);
    loginContainer_ = MakeContainer(TileContainerType::OnboardingCta, buttons);
    SetProgressIndicationText({}); // later work of the page has nothing to do with it
}

// For a user who has just logged out, perhaps on a dead line: this page needs the service.
QString WelcomePageViewModel::LogOutNote() const {
    const bool hasLoggedOut = Parameter().As<bool>().value_or(false);
    return hasLoggedOut ? StringService()->log_out_all_devices_logged_out_title() : QString();
}

// The base class goes first, as it makes the error whose title is replaced here. Without a note
// its own title stays.
void WelcomePageViewModel::SetActivationErrorViewModelFor(const Caught& failure) {
    SignInViewModelBase::SetActivationErrorViewModelFor(failure);
    if (const auto error = ActivationErrorViewModel(); error && !LogOutNote().isEmpty())
        error->SetTitle(LogOutNote());
}

// The promotion and the brand must be set before this runs. The first failure ends the block: if
// the background fails, the brands and the logo are not set either, but the page goes on loading.
void WelcomePageViewModel::SetImages() {
    const IPaywallStringService& texts = *needs_.PaywallStrings;
    const Config::OnBoardingConfiguration& formats = *needs_.Content->OnBoarding;
    const auto address = [this](const QString& format, const QString& id) {
        return PictureAddress(format, needs_.Crantle->CrantleBaseUrl, id);
    };
    try {
        SetLogoAccessibleText(
            IsQuillonPlus() ? Services().AccessibilityStrings->image_quillonplus_logo()
                            : Services().AccessibilityStrings->image_lumraplus_logo()
        );
        SetBackgroundImageUri(address(
            formats.UrlFormat,
            IsPromoActive() ? texts.promo_image_welcome_background_unauthenticated_landscape()
                            : texts.image_welcome_background_unauthenticated_landscape()
        ));
        SetBrandsImageUri(address(formats.BrandUrlFormat, texts.image_welcome_brandlogos_unauthenticated()));
        SetLogoImageUri(address(
            formats.LogoUrlFormat,
            IsQuillonPlus() ? texts.image_welcome_quillonplus_logo() : texts.image_welcome_lumraplus_logo()
        ));
    } catch (const Failure&) {
        Alert("Unable to get image from dictionary - " + Caught::Current().Text());
    }
}

void WelcomePageViewModel::SetLogInState() {
    SetSubHeader(Replacer(needs_.PaywallStrings->welcome_subcta_loginonly_copy())
                     .Add("platform", Services().Welcome->WelcomeSignUpPlatform)
                     .Render());
    SetHeader(needs_.PaywallStrings->welcome_tagline_loginonly());
}

// Needs at least one product. The first one supplies the trial and the unnumbered placeholders;
// the numbered ones follow the order of the list.
Task<> WelcomePageViewModel::SetSignUpLogInStateAsync(Products products, CancellationToken cancellation) {
    std::vector<Task<SubscriptionInfo>> asked; // all at once
    for (const auto& product : products)
        asked.push_back(GetSubscriptionInfoAsync(product, cancellation));
    // Once they are done, the answers are collected in the order of the products, whichever came
    // first. One failed price fails the whole step, so no heading is filled in part.
    co_await WhenAll(std::vector<AnyTask>(asked.begin(), asked.end()));
    std::vector<SubscriptionInfo> infos;
    for (const auto& answer : asked)
        infos.push_back(co_await answer);

    const IPaywallStringService& texts = *needs_.PaywallStrings;
    const QString trial = QString::number(infos[0].Duration);
    // The texts may name a second price. With a single product at 9.99, PRICE and PRICE_0 become
    // 9.99, and PRICE_1 gets the text for a missing value instead of showing as a bare
    // placeholder.
    if (infos.size() == 1)
        infos.push_back({texts.welcome_token_null_value(), texts.welcome_token_null_value()});
    const auto withPrices = [&](const QString& text) {
        Replacer replacer(text);
        replacer.Add("TRIAL_DURATION", trial)
            .Add("PRICE", infos[0].Price)
            .Add("TIME_UNIT", infos[0].TimeUnit);
        for (size_t i = 0; i < infos.size(); ++i)
            replacer.Add(QString("PRICE_%1").arg(i), infos[i].Price)
                .Add(QString("TIME_UNIT_%1").arg(i), infos[i].TimeUnit);
        return replacer.Render();
    };
    SetHeader(withPrices(IsPromoActive() ? texts.promo_welcome_tagline_copy() : texts.welcome_tagline_copy())
    );
    SetSubHeader(withPrices(IsPromoActive() ? texts.promo_welcome_subcta_copy() : texts.welcome_subcta_copy())
    );
    if (infos[0].Duration > 0) // else the button has no more to say than it shows
        SetFreeTrialAccessibleText(Replacer(Services().AccessibilityStrings->onboardinglanding_btn_signup())
                                       .Add("trial_duration_unit", trial)
                                       .Render());
}

// Asks for a priced order of this one product, because the trial and the subtotal come from the
// order and not from the paywall.
Task<WelcomePageViewModel::SubscriptionInfo> WelcomePageViewModel::GetSubscriptionInfoAsync(
    Ref<Kest::Sdk::Paywall::Product> product, CancellationToken cancellation
) {
    const auto request = New<Kest::Sdk::Commerce::PriceOrderRequest>();
    if (Services().Welcome->IncludeOfferIdInPriceOrderRequest)
        request->OfferId = product->OfferId;
    request->ProductIdentifiers = {product->Sku};
    if (product->Campaign)
        request->OrderCampaign = New<Kest::Sdk::Commerce::OrderCampaign>(*product->Campaign);
    const auto order = co_await needs_.Commerce->PriceOrderAsync(request, cancellation);
    // With no item there is no price, and with several it would be unclear which to show. The
    // exception reaches LoadAsync, which keeps the heading without a price.
    if (order->OrderItems.size() != 1)
        throw InvalidOperation("The order has not exactly one item.");

    const auto& item = order->OrderItems[0];
    const IPaywallStringService& texts = *needs_.PaywallStrings;
    const QString unknown = texts.welcome_token_null_value();
    // Upper case makes "month" and "MONTH" alike. A missing unit gets the text for a missing
    // value; one that is neither month nor year gives an empty text.
    const QString unit = item->SubscriptionTimeUnit.toUpper();
    const QString price =
        needs_.Formatter->TryFormatCurrency(item->Price->SubtotalAmount, item->Sku->CurrencyCode);
    co_return SubscriptionInfo{
        .Price = price.isNull() ? unknown : price,
        .TimeUnit = unit == "MONTH" ? texts.month()
            : unit == "YEAR"        ? texts.year()
            : unit.isEmpty()        ? unknown
                                    : QString(),
        .Duration = order->AdjustmentTimeLength,
    };
}

// Off the desktop, sign-up goes by way of the licence plate page. On the desktop the browser is
// opened first, and what that returns goes to the log-in page as its hint.
void WelcomePageViewModel::SignUp() {
    TrackClick(WelcomePageUrns::FreeTrialClickedEventUrn, loginContainer_, TileElementType::SignUpButton);
    if (!IsDesktop())
        return GoToLicensePlate(true);
    GoToLogIn(OpenInBrowser(Services().Welcome->SignUpWebUrl));
}

void WelcomePageViewModel::LogIn() {
    TrackClick(WelcomePageUrns::LogInClickedEventUrn, loginContainer_, TileElementType::LogInButton);
    if (Services().Welcome->IsLogInOnDeviceEnabled)
        GoToLogIn();
    else
        GoToLicensePlate(false);
}

void WelcomePageViewModel::GoToLogIn(const QString& browserHint) {
    const auto parameter = New<LogInNavigation>();
    parameter->CanNavigateBack = true;
    parameter->AllowSignUp = OffersSignUp();
    parameter->BrowserHint = browserHint;
    NavigationService()->NavigateToPage(NavigationPage::LogInPage, parameter);
}

// ---- A phone on the local network

Task<> WelcomePageViewModel::StartPairingAsync() {
    // Connected before the service starts, so that an early device is not missed. The handler uses
    // this page, so the connection must not outlive it; detections_ holds it until OnUninitialize.
    detections_ = needs_.CtvActivation->DeviceDetected.Connect([this](auto& detected) {
        Detach(
            HandleCtvActivationDeviceDetectedAsync(detected.Device),
            "Failed to connect to CTV Activation device"
        );
    });
    return needs_.CtvActivation->StartAsync();
}

void WelcomePageViewModel::OnUninitialize() {
    SignInViewModelBase::OnUninitialize();
    // The connection goes before the service stops, so that no further detection reaches a page
    // that is closing. Stop is called just where the start has succeeded.
    detections_ = {};
    if (CtvActivationEnabled())
        needs_.CtvActivation->Stop();
}

// Runs once for each detected device, and several runs may overlap at the awaits.
Task<> WelcomePageViewModel::HandleCtvActivationDeviceDetectedAsync(Ref<CtvActivationDevice> device) {
    const CancellationToken cancellation = PageToken();
    const auto connected = co_await Settle(device->ConnectAsync());
    if (connected.Failed<Cancelled>())
        Core::Logger::Current()->Log(
            "Cancelled connection to CTV Activation device", LogCategories::DevAlert
        );
    // Throws whatever failed, a cancellation included, so a device without a connection gets no
    // further.
    co_await connected.Work;
    // A second device ends here, since the run that holds the flag looks at the whole list of
    // devices after its wait. The guard is made after this check; made before it, the second run
    // would clear the flag of the first.
    if (std::exchange(pairingModalOpen_, true))
        co_return;
    const auto closed = qScopeGuard([this] { pairingModalOpen_ = false; });
    co_await needs_.CtvActivation->UntilMayInterruptAsync(cancellation);
    const auto waits = [](const auto& each) { return !each->IsLoginDeclined; };
    if (std::ranges::any_of(needs_.CtvActivation->Devices(), waits)) // also a device that has come meanwhile
        co_await ShowCtvActivationPairingModalAsync(cancellation);
}

Task<> WelcomePageViewModel::ShowCtvActivationPairingModalAsync(CancellationToken cancellation) {
    const auto pairing = co_await Services().Modals->OpenAsync<CtvActivationPairingPageViewModel>(
        ModalView::CtvActivationPairingPage, {}, cancellation
    );
    // There are three outcomes: success goes on to the start of the logged-in app, a modal closed
    // by the user passes in silence, and the rest is announced as a failure.
    if (pairing->LoginSucceeded) {
        needs_.Notifications->OpenNotification(NotificationType::CtvActivationSucceeded);
        co_await TryActionAsync(WithProgressAsync(
            StartupService()->LoggedInAsync(pairing->RequestedProfileId, ModalState::OffDeviceSuccess, {})
        ));
    } else if (!pairing->UserClosed) {
        needs_.Notifications->OpenNotification(NotificationType::CtvActivationFailed);
    }
}

void WelcomePageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    SignInViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    // There is no container until LoadAsync has come to its end, so a load that failed reports the
    // page but no buttons.
    if (loginContainer_)
        ReportSeen(loginContainer_);
}

} // namespace Pryx::Logic

#include "moc_WelcomePageViewModel.cpp"
