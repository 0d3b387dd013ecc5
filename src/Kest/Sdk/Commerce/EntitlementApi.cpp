#include "EntitlementApi.h"

#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Kest/Sdk/Net/ServiceCaller.h"

namespace Kest::Sdk::Entitlement {

using namespace Services::Entitlement;

namespace {
using enum EntitlementFailures;

constexpr struct {
    const char* Code;
    EntitlementFailures Reason;
    const char* Case;
} Refusals[]{
    {"not-entitled", NotEntitled, "notEntitled"},
    {"blackout", Blackout, "blackout"},
    {"login.required", LoginRequired, "loginRequired"},
    {"kids-mode-enabled", KidsModeEnabled, "kidsModeEnabled"},
    {"parental-controls-restricted", ParentalControlsRestricted, "parentalControlsRestricted"},
    {"pin-missing", PinMissing, "profilePinMissing"},
    {"pin-expired", PinExpired, "pinExpired"},
    {"age-not-verified", AgeNotVerified, "ageNotVerified"},
    {"profile-missing", ProfileMissing, "profileMissing"},
    {"age-not-verified-kr", AgeNotVerifiedKr, nullptr},
};

const Operation verifyMediaRights{
    .Api = ApiEvents::VerifyMediaRights,
    .Service = ServiceEvents::VerifyMediaRights,
    .Endpoint = "verifyMediaRights",
    .Answers =
        {
            Succeeds(204),
            EdgeOr<VerifyMediaRightsForbiddenException>(403),
            Fails<VerifyMediaRightsNotFoundException>(404),
        },
    .Cases =
        {
            Case<VerifyMediaRightsForbiddenException, EntitlementFailureException>(),
            Case<VerifyMediaRightsNotFoundException, Media::MediaUnavailableException>(),
        },
};

class EntitlementApi final : public Object, public IEntitlementApi {
public:
    explicit EntitlementApi(Ref<ServiceCaller> service) : service_(std::move(service)) {}

    Task<> VerifyMediaRightsAsync(QString mediaId, CancellationToken cancellation) override {
        if (IsBlank(mediaId))
            throw ArgumentFailure("mediaId", "The identifier of the media is missing.");
        co_await service_->CallAsync(verifyMediaRights, {.InAddress = {{"mediaId", mediaId}}}, cancellation);
    }

private:
    Ref<ServiceCaller> service_;
};
} // namespace

EntitlementFailureException::EntitlementFailureException(Caught inner)
    : ServiceException(
          {}, GeneralCode, "Entitlement check failed, check Error property for reasons.", std::move(inner)
      ) {
    QStringList cases;
    for (const Ref<ErrorReason>& reason : Reasons)
        for (const auto& known : Refusals)
            if (reason->Code == known.Code) {
                Errors.push_back({known.Reason, reason->Description, known.Case});
                cases += known.Case;
            }
    Case = cases.join(u'&');
}

Ref<IEntitlementApi> MakeEntitlementApi(Ref<ServiceCaller> service) {
    return New<EntitlementApi>(std::move(service));
}

} // namespace Kest::Sdk::Entitlement
