/*
 * Fetches keys and licences in two layers. DrmManager sends the requests and, when there is a
 * playback context, logs a quality event for each, with failures still in the terms of the service
 * layer. The providers above it translate those failures into the application's exceptions, raise
 * them on their Failure event and then throw them on to the caller. For PlayReady, the protection
 * manager raises a request, ServeAsync takes it through LicenseAcquisitionRequestAsync to
 * DrmManager, and the licence is accepted before the request is completed.
 */
#include "Drm.h"

#include "MediaExceptions.h"
#include "ReasonCodes.h"

namespace Kest::Sdk::Media {

using namespace Services::Media;

// Both operations share these rows. The exceptions for 401, 403 and 404 are the ones that
// Translation looks for, so a type replaced here has to be replaced there as well.
static std::vector<AnswerRow> KeyAnswers() {
    return {
        Succeeds(200, 299),
        EdgeOr<GetMediaKeyUnauthorizedException>(401),
        EdgeOr<GetMediaKeyForbiddenException>(403),
        Fails<GetMediaKeyNotFoundException>(404),
    };
}

static std::vector<AnswerRow> LicenseAnswers() {
    auto answers = KeyAnswers();
    answers.push_back(Fails<GetMediaKeyBadRequestException>(400));
    return answers;
}

// These have no events of their own: telemetry hears of them through the observer of each call.
static const Operation getLicense{.Endpoint = "playReadyLicense", .Answers = LicenseAnswers()};
static const Operation getKey{.Endpoint = "tulmKey", .Token = TokenUse::ForServices, .Answers = KeyAnswers()};

// ---- Requests to the service

DrmManager::DrmManager(
    Ref<ServiceCaller> caller, Ref<DrmClientConfiguration> configuration, Ref<Logger> logger
)
    : caller_(std::move(caller)),
      configuration_(std::move(configuration)),
      logger_(std::move(logger)) {
    Require("caller, configuration, logger", caller_, configuration_, logger_);
}

// Event is the type of the quality event, which arrives with only its own fields set; the ones
// common to both kinds are filled in here. The operation is passed by pointer to a static object,
// so it stays valid while the coroutine is suspended.
template <class Event>
Task<QByteArray> DrmManager::RequestAsync(
    const Operation* operation,
    const char* name,
    ServiceRequest request,
    Ref<PlaybackContext> context,
    Event event,
    CancellationToken cancellation
) {
    // A reference is kept here because the request is moved away in the next statement, and the
    // observer is needed after the answer for the data it collected.
    const auto observer = request.Observer = New<MervoServiceObserver>(logger_, this, name);
    // Settle holds a failure back, so that the event is logged for failed requests too. The
    // failure comes out at the end, when Work is awaited.
    const auto sent = co_await Settle(caller_->SendAsync(*operation, std::move(request), cancellation));
    if (context) {
        event.PlaybackSessionId = context->PlaybackSessionId;
        event.LocalMedia = context->Offline;
        if (observer->ServerDataCollector)
            event.ServerRequest = GetServerRequest(*observer->ServerDataCollector);
        LogQosEvent(logger_, this, event);
    }
    co_return (co_await sent.Work).Body;
}

// Takes two steps: the key finds a name under "PLAYREADY", and that name must itself be among the
// configured endpoints. If the key is "a" and maps to "b", the result is "b" only when Endpoints
// has a "b". A blank or unknown key, or missing extras, gives a null string.
QString DrmManager::LicenseEndpoint(const QString& key) const {
    const auto extras = configuration_->Extras;
    const auto* names = extras ? extras->LicenseEndpoints.Find("PLAYREADY") : nullptr;
    const QString* name = names && !IsBlank(key) ? names->Find(key) : nullptr;
    return name && configuration_->Endpoints.Find(*name) ? *name : QString();
}

Task<QByteArray> DrmManager::GetPlayReadyLicenseAsync(
    QByteArray challenge,
    Dict<QString> headers,
    QString endpointKey,
    Ref<PlaybackContext> context,
    QString drmKeyId,
    CancellationToken cancellation
) {
    // An empty challenge that is not null passes. This method is no coroutine, so the exception
    // leaves the call itself instead of waiting in the task, and no event is logged for it.
    if (challenge.isNull())
        throw ArgumentNull("body");
    DrmKeyFetchedEventData event;
    event.DrmKeyId = drmKeyId;
    ServiceRequest request{.Body = challenge, .Endpoint = LicenseEndpoint(endpointKey), .Headers = headers};
    return RequestAsync(
        &getLicense, ServiceEvents::GetPlayreadyLicense, std::move(request), context, event, cancellation
    );
}

Task<QByteArray> DrmManager::GetTulmKeyAsync(
    QString keyLocation, Ref<PlaybackContext> context, CancellationToken cancellation
) {
    REQUIRE(keyLocation);
    return RequestAsync(
        &getKey,
        ServiceEvents::GetTulmKey,
        {.Href = keyLocation},
        context,
        TulmKeyFetchedEventData(),
        cancellation
    );
}

// ---- What the player asks

template <Refused What>
static std::exception_ptr MakeKeyNotAllowed(const Caught& inner) {
    return std::make_exception_ptr(MediaNotAllowedException(What, inner));
}

// One table for each value of What, built at first use. It has no endpoint, since it serves only
// to translate. What is a template argument because MakeKeyNotAllowed is handed nothing but the
// inner failure. An unauthorized answer has two cases, told apart by their reason codes.
template <Refused What>
static const Operation& Translation() {
    static const Operation operation{
        .Cases =
            {
                Case<GetMediaKeyUnauthorizedException, ExpiredAuthorizationException>(
                    ReasonCodes::GetMediaKey::AccessTokenExpired
                ),
                Case<GetMediaKeyUnauthorizedException, LoginRequiredException>(
                    ReasonCodes::GetMediaKey::LoginRequired
                ),
                {Detail::Is<GetMediaKeyForbiddenException>, {}, MakeKeyNotAllowed<What>},
                Case<GetMediaKeyNotFoundException, MediaKeyNotFoundException>(
                    ReasonCodes::GetMediaKey::KeyNotFound, ReasonCodes::GetMediaKey::ContentKeyNotFound
                ),
            }
    };
    return operation;
}

// Failures of the kind Told go to the listeners before the player hears of them.
template <class Told>
static Task<QByteArray> Report(Ref<IDrmProvider> provider, Task<QByteArray> work) {
    // The work is awaited twice: here to look at the outcome without throwing, and at the end to
    // return the bytes or throw. Failures of other kinds skip the event but still reach the
    // caller.
    const auto settled = co_await Settle(work);
    if (settled.template Failed<Told>())
        provider->Failure.Raise({settled.Failure});
    co_return co_await work;
}

// Translation is the inner step and Report the outer one, so listeners receive the translated
// exception. The reference made from this keeps the provider alive until the work has ended.
Task<QByteArray> TulmKeyProvider::GetKeyAsync(QString keyLocation, CancellationToken cancellation) {
    return Report<ServiceException>(
        Ref<IDrmProvider>(this),
        ServiceCaller::TranslateAsync(
            Translation<Refused::Key>(), manager_->GetTulmKeyAsync(keyLocation, context_, cancellation)
        )
    );
}

PlayReadyDrmProvider::PlayReadyDrmProvider(
    Ref<IDrmManager> manager, QString endpointKey, Ref<PlaybackContext> context, QString customData
)
    : manager_(std::move(manager)),
      endpointKey_(std::move(endpointKey)),
      context_(std::move(context)),
      customData_(std::move(customData)) {}

Ref<Streaming::MediaProtectionManager> PlayReadyDrmProvider::CreateProtectionManager() {
    const QString system = "{F4637010-03C3-42CD-B932-B48ADF3A6A54}";
    const auto manager = New<Streaming::MediaProtectionManager>();
    manager->Properties["MediaProtectionSystemId"] = system;
    manager->Properties["MediaProtectionContainerGuid"] = QString("{9A04F079-9840-4286-AB92-E65BE0885F95}");
    // The handler holds a reference to the provider, which therefore lives as long as the
    // connection. The provider stores no reference to the protection manager, so the two do not
    // keep each other alive.
    manager->ServiceRequested.Connect(
        manager.Get(),
        [self = Ref(this)](Streaming::ServiceRequestedEventArgs& e) {
            Detach(self->ServeAsync(e.Request), "Unable to serve a request for a licence");
        }
    );
    return manager;
}

Task<> PlayReadyDrmProvider::ServeAsync(Ref<ILicenseRequest> request) {
    // Settle is what guarantees the completion: a failure thrown here would skip Complete. True is
    // passed only when the licence was accepted.
    const auto served = co_await Settle(LicenseAcquisitionRequestAsync(request, customData_));
    request->Complete(!served.Failure);
}

Task<> PlayReadyDrmProvider::LicenseAcquisitionRequestAsync(
    Ref<ILicenseRequest> licenseRequest, QString challengeCustomData, CancellationToken cancellation
) {
    REQUIRE(licenseRequest);
    // The data travels as Base64 of its UTF-8 bytes, so "ab" becomes "YWI="; an empty string gives
    // a null array. ServeAsync passes the provider's own data, while a renewal brings its own.
    const QByteArray customData =
        challengeCustomData.isEmpty() ? QByteArray() : challengeCustomData.toUtf8().toBase64();
    const auto challenge = licenseRequest->MakeChallenge(customData);
    const auto license = co_await Report<ApiException>(
        Ref<IDrmProvider>(this),
        ServiceCaller::TranslateAsync(
            Translation<Refused::Licence>(),
            manager_->GetPlayReadyLicenseAsync(
                challenge.Body, challenge.Headers, endpointKey_, context_, challenge.KeyId, cancellation
            )
        )
    );
    // Reached only with a licence in hand. Completing the request is left to ServeAsync, so
    // another caller has to see to that itself.
    licenseRequest->Accept(license);
}

std::vector<Ref<IDrmProvider>> CreateMachineDrmProviders(
    const std::vector<DrmType>& types,
    const Ref<IDrmManager>& manager,
    const QString& endpointKey,
    const Ref<PlaybackContext>& context
) {
    // Other types are passed over, and PlayReady listed twice still gives one provider. It is
    // created without custom data.
    if (std::ranges::find(types, DrmType::PlayReady) == types.end())
        return {};
    return {New<PlayReadyDrmProvider>(manager, endpointKey, context)};
}

} // namespace Kest::Sdk::Media
