#include "CorventService.h"

#include "VeliskExtensions.h"

namespace Pryx::Core::Authentication::Corvent {

namespace {
// For the operations in whose answer an error means that nothing was done.
template <class Data>
Task<Ref<Data>> WithoutErrorAsync(Task<VannicResponse<Data>> call) {
    const auto answer = co_await call;
    if (answer.Error)
        throw VannicException(answer.Error);
    co_return answer.Data;
}

template <class Data>
Ref<Data> DataOf(const VannicResponse<Data>& answer) {
    if (!answer.Data)
        throw ContentException("The answer has no data.");
    return answer.Data;
}

AuthenticationResult ResultOf(const VannicResponse<MinimizedToken>& login) {
    if (!login.Data || login.Data->IdToken.isEmpty())
        throw ContentException("Missing external identity token.");
    return {login.Data->IdToken, login.Error};
}

CorventPairingData PairingOf(const CreateLicensePlateResult& plate) {
    return {plate.PairingCode, plate.VeliskTopic, plate.VeliskProfileId, plate.VeliskHost};
}

// ---- One answer of the user to all that a site asks. Absent where the site lacks that section.

List<QString> LegalAssertionsOf(const Ref<SiteConfigData>& site) {
    if (!site || !site->AdultDisclosures())
        return {};
    auto codes = List<QString>::Empty();
    for (const auto& disclosure : site->AdultDisclosures())
        codes.Add(disclosure->DisclosureCode);
    return codes;
}

List<Ref<MarketingStatus>> MarketingOf(const Ref<SiteConfigData>& site, bool subscribed) {
    if (!site || !site->AdultMarketingEntities())
        return {};
    auto statuses = List<Ref<MarketingStatus>>::Empty();
    for (const auto& entity : site->AdultMarketingEntities()) {
        const auto status = statuses.Add(New<MarketingStatus>());
        status->Code = entity->Code;
        status->TextId = entity->TextId;
        status->Subscribed = subscribed;
    }
    return statuses;
}
} // namespace

CorventService::CorventService(Needs needs) : needs_(std::move(needs)) {
    Require("corventClient, corventConfiguration", needs_.Client, needs_.Configuration);
    store_ = New<CorventStore>(needs_.Configuration->StorageKey, needs_.Secrets, needs_.Settings);
    languagePreference_ = needs_.Configuration->DefaultLanguagePreference;
    needs_.Client->ApiKeyReturned.Connect(this, [this](ApiKeyData& key) { nextApiKeyData_ = key; });
}

// ---- What goes with a call

CallArguments CorventService::Anonymous() const {
    return {.ApiKey = nextApiKeyData_.ApiKey, .LangPref = languagePreference_};
}

CallArguments CorventService::FromDeviceOf(const QString& email) const {
    CallArguments arguments = Anonymous();
    arguments.DeviceId = store_->GetDeviceIdForEmail(email);
    return arguments;
}

Task<CallArguments> CorventService::AsUserAsync() {
    const auto token = co_await store_->GetTokenAsync();
    if (!token)
        throw InvalidOperation("Authentication token is null, indicating the user is not logged in.");
    CallArguments arguments = Anonymous();
    arguments.AccessToken = token->AccessToken;
    arguments.Raze = token->Raze;
    co_return arguments;
}

Dict<Json> CorventService::WithCorrelation(Dict<Json> dataBag) const {
    REQUIRE(dataBag);
    const bool isFirst = nextApiKeyData_.ApiKey.isNull();
    dataBag["correlation-id"] =
        isFirst ? QUuid::createUuid().toString(QUuid::WithoutBraces) : nextApiKeyData_.CorrelationId;
    return dataBag;
}

// ---- Legal texts and marketing

Task<Ref<SiteConfigData>> CorventService::GetConfigurationSiteAsync(CancellationToken cancellation) {
    const std::pair wanted{languagePreference_, countryCode_};
    if (std::exchange(siteAskedFor_, wanted) != wanted)
        site_ = {};
    if (site_)
        co_return site_;
    CallArguments arguments = Anonymous();
    if (!IsBlank(countryCode_))
        arguments.Query.Add({"countryCode", countryCode_});
    const auto answer =
        co_await needs_.Client->SendAsync(Operations::GetConfigurationSite, {}, arguments, cancellation);
    if (siteAskedFor_ == wanted) // else somebody has asked for another country meanwhile
        site_ = answer.Data;
    co_return answer.Data;
}

Task<List<Ref<LegalSiteDisclosure>>> CorventService::GetDisclosuresAsync(CancellationToken cancellation) {
    const auto site = co_await GetConfigurationSiteAsync(cancellation);
    co_return site ? site->AdultDisclosures() : List<Ref<LegalSiteDisclosure>>();
}

// The code of a document stands for its language too.
Task<QString> CorventService::GetDisclosureDocumentTextAsync(
    QString documentCode, CancellationToken cancellation
) {
    const CallArguments arguments{.DocumentCode = documentCode};
    const auto answer =
        co_await needs_.Client->SendAsync(Operations::GetDisclosureDocument, {}, arguments, cancellation);
    co_return DataOf(answer)->Text;
}

Task<Ref<Broadcasts>> CorventService::UpdateMarketingAsync(
    QString email,
    List<Ref<MarketingStatus>> marketing,
    List<QString> legalAssertions,
    CancellationToken cancellation
) {
    const auto site = co_await GetConfigurationSiteAsync(cancellation);
    const auto request = New<GlobalMarketingShortFormBody>();
    request->Profile = New<ShortFormProfileBody>();
    request->Profile->Email = email;
    request->Profile->CountryCodeDetected = site ? site->AdultCountry() : QString();
    request->Marketing = marketing;
    request->LegalAssertions = legalAssertions;
    co_return co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::UpdateMarketing, request, Anonymous(), cancellation)
    );
}

// ---- The user's log-in

// The service may refuse and still log the user in: then the refusal has a token, and counts as a success
// with an error.
template <class Data>
Task<CorventService::Login> CorventService::ReadLoginAsync(Task<VannicResponse<Data>> call, QString email) {
    const CancellationToken user = user_.Token();
    const auto sent = co_await Settle(call);
    ThrowIfCancelled(user);
    if (const VannicException* refusal = sent.template Failed<VannicException>())
        if (const auto guest = refusal->ResponseData.As<LoginGuest>(); guest && guest->Token)
            co_return Login{refusal->Error, guest->Token};
    const auto answer = co_await call;
    if (answer.Data && !IsBlank(answer.Data->DeviceId))
        store_->StoreDeviceIdForEmail(email, answer.Data->DeviceId);
    co_return Login{answer.Error, answer.Data ? answer.Data->Token : nullptr};
}

Task<AuthenticationResult> CorventService::AnnounceAsync(Login login) {
    co_await store_->UpdateTokenAsync(login.Data);
    LoginStatusChanged.Raise();
    co_return ResultOf(login);
}

Task<bool> CorventService::IsAuthenticatedAsync() {
    const auto token = co_await store_->GetTokenAsync();
    co_return token && !token->IsAccessTokenExpired();
}

Task<QString> CorventService::GetRazeAsync() {
    const auto token = co_await store_->GetTokenAsync();
    co_return token ? token->Raze : QString();
}

Task<AuthenticationResult> CorventService::LoginAsync(
    QString username, QString password, CancellationToken cancellation
) {
    const auto request = New<Identity>();
    request->LoginValue = username;
    request->Password = password;
    const auto call =
        needs_.Client->SendAsync(Operations::Login, request, FromDeviceOf(username), cancellation);
    co_return co_await AnnounceAsync(co_await ReadLoginAsync(call, username));
}

Task<CorventService::Login> CorventService::RedeemRefreshTokenAsync(
    QString refreshToken, CancellationToken cancellation
) {
    const auto request = New<RefreshToken>();
    request->TokenToRefresh = refreshToken;
    const Login login = co_await ReadLoginAsync(
        needs_.Client->SendAsync(Operations::RefreshAuthentication, request, Anonymous(), cancellation)
    );
    co_await store_->UpdateTokenAsync(login.Data);
    co_return login;
}

Task<AuthenticationResult> CorventService::RefreshAuthenticationAsync(CancellationToken cancellation) {
    const auto stored = co_await store_->GetTokenAsync();
    if (!stored)
        throw AuthenticationRefreshException();
    if (stored->AccessTokenExpiration() - Clock::Now() > needs_.Configuration->AuthenticationExpirationWindow)
        co_return AuthenticationResult{stored->IdToken};
    if (stored->RefreshToken.isEmpty() || stored->IsRefreshTokenExpired()) {
        co_await store_->RemoveTokenAsync();
        throw AuthenticationRefreshException();
    }
    const Login login = co_await RedeemRefreshTokenAsync(stored->RefreshToken, cancellation);
    co_return ResultOf({login.Error, login.Data ? login.Data : stored});
}

Task<> CorventService::CheckAuthorizationAsync(CancellationToken cancellation) {
    const CallArguments user = co_await AsUserAsync();
    co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::CheckAuthorization, {}, user, cancellation)
    );
}

Task<> CorventService::LogoutAsync(CancellationToken cancellation) {
    const CallArguments user = co_await AsUserAsync();
    const auto request = New<GuestLogoutRequest>();
    request->AccessTokens = {user.AccessToken};
    co_await needs_.Client->SendAsync(Operations::Logout, request, user, cancellation);
    co_await store_->RemoveTokenAsync();
    LoginStatusChanged.Raise();
}

void CorventService::ForgetUser() {
    std::exchange(user_, CancellationSource()).Cancel();
    nextApiKeyData_ = {};
    Detach(store_->RemoveTokenAsync(), "Unable to remove the token of the identity service");
}

// ---- With a code that is confirmed elsewhere

Task<CorventPairingData> CorventService::GetRegistrationCodeAsync(
    Dict<Json> dataBag, CancellationToken cancellation
) {
    const auto request = New<InputPairing>();
    request->Content = WithCorrelation(dataBag);
    const auto answer =
        co_await needs_.Client->SendAsync(Operations::GetLicensePlate, request, Anonymous(), cancellation);
    co_return PairingOf(*DataOf(answer));
}

Task<CorventPairingData> CorventService::DeviceLinkViaEmailAsync(
    QString email,
    QString deviceName,
    QString deviceLocation,
    Dict<Json> dataBag,
    CancellationToken cancellation
) {
    REQUIRE(email, deviceName);
    const auto request = New<DeviceEmailLogin>();
    request->EmailAddress = email;
    request->DeviceName = deviceName;
    request->DeviceLocation = deviceLocation;
    request->Content = WithCorrelation(dataBag);
    const auto answer =
        co_await needs_.Client->SendAsync(Operations::DeviceLinkViaEmail, request, Anonymous(), cancellation);
    co_return PairingOf(*DataOf(answer));
}

Task<AuthenticationResult> CorventService::WaitForAuthenticationAsync(
    CorventPairingData pairingData, CancellationToken cancellation
) {
    const QString topic = AsPathSegment("pairingData", pairingData.VeliskTopic);
    const QUrl poll(QString("%1/VeliskService/profiles/%2/topics/%3/poll")
                        .arg(pairingData.VeliskHost, QString::number(pairingData.VeliskProfileId), topic));
    const CancellationToken user = user_.Token();
    const auto messages = co_await needs_.Client->WaitForAuthenticationAsync(
        poll, New<VeliskLoginRequest>(), needs_.Configuration->AuthenticationTimeout, cancellation
    );
    ThrowIfCancelled(user);
    co_return ResultOf(co_await RedeemRefreshTokenAsync(GetToken(messages)->RefreshToken, cancellation));
}

// ---- With a pass code

Task<Ref<BroadcastWithSessionId>> CorventService::SendOneTimePasscodeEmailAsync(
    QString email, CancellationToken cancellation
) {
    const auto request = New<OtpRecoveryBody>();
    request->LookupValue = email;
    co_return co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::NotificationOtpRecovery, request, Anonymous(), cancellation)
    );
}

Task<Ref<RedeemedOtpData>> CorventService::VerifyOneTimePasscodeAsync(
    QString sessionId, QString passcode, CancellationToken cancellation
) {
    REQUIRE(sessionId, passcode);
    const auto request = New<RedeemOtpBody>();
    request->Passcode = passcode;
    request->SessionId = sessionId;
    co_return co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::OtpRedeem, request, Anonymous(), cancellation)
    );
}

static Ref<RecoveryTokenLoginBody> RecoveryOf(const RedeemedOtpData& redeemed) {
    const auto recovery = New<RecoveryTokenLoginBody>();
    if (redeemed.RecoveryToken)
        recovery->RecoveryToken = redeemed.RecoveryToken->AccessToken;
    if (!redeemed.AccountRecoveryProfiles.empty() && redeemed.AccountRecoveryProfiles[0])
        recovery->Raze = redeemed.AccountRecoveryProfiles[0]->Raze;
    if (IsBlank(recovery->RecoveryToken))
        throw InvalidOperation("A OneTimePasscodeRedeemData.RecoveryToken.AccessToken is necessary to call "
                               "the One Time Passcode ChangePasswordAsync and RecoverTokenAsync methods.");
    if (IsBlank(recovery->Raze))
        throw UnexpectedServiceException(
            "A raze value is necessary to call the One Time Passcode RecoverTokenAsync method."
        );
    return recovery;
}

Task<AuthenticationResult> CorventService::ChangePasswordAndLoginAsync(
    Ref<RedeemedOtpData> redeemData, QString email, QString newPassword, CancellationToken cancellation
) {
    REQUIRE(redeemData);
    const CancellationToken user = user_.Token();
    const auto recovery = RecoveryOf(*redeemData);
    const auto change = New<ChangePasswordWithLoginValue>();
    change->Email = email;
    change->NewPassword = newPassword;
    const CallArguments recovering{.AccessToken = recovery->RecoveryToken, .LangPref = languagePreference_};
    co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::ChangePassword, change, recovering, cancellation)
    );
    ThrowIfCancelled(user);
    const auto call =
        needs_.Client->SendAsync(Operations::RecoverToken, recovery, FromDeviceOf(email), cancellation);
    co_return co_await AnnounceAsync(co_await ReadLoginAsync(call, email));
}

// ---- Accounts

// The service is asked whether the address is free, and says why not.
Task<CorventAccountType> CorventService::GetCorventAccountTypeAsync(
    QString email, CancellationToken cancellation
) {
    const auto request = New<Validation>();
    request->Email = email;
    try {
        co_await needs_.Client->SendAsync(Operations::Validate, request, Anonymous(), cancellation);
        co_return CorventAccountType::None;
    } catch (const VannicException& refusal) {
        if (!refusal.Error || refusal.Error->Errors.empty())
            throw UnexpectedServiceException(
                "Handled AuthenticationFailedException exception but the error data is not specified.",
                Caught::Current()
            );
        if (refusal.Error->Find(ErrorCodeType::ACCOUNT_FOUND))
            co_return CorventAccountType::Account;
        if (refusal.Error->Find(ErrorCodeType::NRT_ACCOUNT))
            co_return CorventAccountType::NonRegisteredTransactorAccount;
        throw;
    }
}

Task<Ref<GuestFlow>> CorventService::GetGuestFlowAsync(QString email, CancellationToken cancellation) {
    const auto request = New<GuestEmail>();
    request->Email = email;
    co_return (co_await needs_.Client->SendAsync(Operations::GetGuestFlow, request, Anonymous(), cancellation)
    )
        .Data;
}

Task<AuthenticationResult> CorventService::CreateAccountAsync(
    QString email, QString password, bool subscribedToMarketingUpdates, CancellationToken cancellation
) {
    const CancellationToken user = user_.Token();
    const auto site = co_await GetConfigurationSiteAsync(cancellation);
    ThrowIfCancelled(user);
    const auto request = New<InputGuest>();
    request->Password = password;
    const auto profile = New<Profile>();
    profile->Email = email;
    request->Profile = InputProfile::FromProfile(*profile);
    request->Marketing = MarketingOf(site, subscribedToMarketingUpdates);
    request->LegalAssertions = LegalAssertionsOf(site);
    CallArguments arguments = FromDeviceOf(email);
    arguments.Query.Add({"autogenerateUsername", "true"});
    const Login login = co_await ReadLoginAsync(
        needs_.Client->SendAsync(Operations::CreateAccount, request, arguments, cancellation), email
    );
    const AuthenticationResult result = ResultOf(login); // fails before anything is stored
    co_await AnnounceAsync(login);
    co_return result;
}

Task<Ref<Broadcasts>> CorventService::CreateNrtAccountAsync(
    QString email, bool subscribed, CancellationToken cancellation
) {
    const auto site = co_await GetConfigurationSiteAsync(cancellation);
    co_return co_await UpdateMarketingAsync(
        email, MarketingOf(site, subscribed), LegalAssertionsOf(site), cancellation
    );
}

Task<Ref<Profile>> CorventService::GetGuestProfileAsync(CancellationToken cancellation) {
    const CallArguments user = co_await AsUserAsync();
    co_return DataOf(co_await needs_.Client->SendAsync(Operations::GetGuestProfile, {}, user, cancellation))
        ->Profile;
}

Task<Ref<UpdateGuardianManagedChild>> CorventService::UpdateGuestAsync(
    List<Ref<MarketingStatus>> marketing, List<QString> legalAssertions, CancellationToken cancellation
) {
    if (marketing.empty() && legalAssertions.empty())
        throw ArgumentFailure("marketing", "Either marketing or legalAssertions must contain something.");
    const auto request = New<InputUpdateGuest>();
    request->Marketing = marketing;
    request->LegalAssertions = legalAssertions;
    const CallArguments user = co_await AsUserAsync();
    co_return co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::UpdateGuest, request, user, cancellation)
    );
}

Task<AuthenticationResult> CorventService::ChangeGuestPasswordAsync(
    QString email, QString password, QString newPassword, CancellationToken cancellation
) {
    const AuthenticationResult result = co_await LoginAsync(email, password, cancellation);
    const CallArguments user = co_await AsUserAsync();
    const auto request = New<ChangePassword>();
    request->Password = password;
    request->NewPassword = newPassword;
    co_await WithoutErrorAsync(
        needs_.Client->SendAsync(Operations::ChangeGuestPassword, request, user, cancellation)
    );
    co_return result;
}

Task<AuthenticationResult> CorventService::ChangeGuestEmailAsync(
    QString email, QString password, QString newEmail, CancellationToken cancellation
) {
    const AuthenticationResult result = co_await LoginAsync(email, password, cancellation);
    const CallArguments user = co_await AsUserAsync();
    const auto guest = co_await needs_.Client->SendAsync(Operations::GetGuestProfile, {}, user, cancellation);
    if (!guest.Data || IsBlank(guest.Data->ETag))
        throw UnexpectedServiceException("A eTag value is necessary to change the user's email address.");
    const auto request = New<InputUpdateGuest>();
    request->ETag = guest.Data->ETag;
    request->Profile = New<Profile>();
    request->Profile->Email = newEmail;
    co_await WithoutErrorAsync(needs_.Client->SendAsync(Operations::UpdateGuest, request, user, cancellation)
    );
    co_return result;
}

} // namespace Pryx::Core::Authentication::Corvent
