/*
 * Builds the data of a beacon from an event's variables, the configuration and a few services.
 * Create sets the fixed and required entries first, then the Add methods append session, profile,
 * deep link and genres as far as they are known. The leading dot of a key matters later, when
 * OmnitureProvider turns dots into groups. The only state kept between events is the latest deep
 * link that named a page, with that page's name.
 */
#include "OmnitureContextData.h"

#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Analytics/PageNames.h"
#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Navigation/DeepLinkService.h"
#include "Pryx/Logic/Strings/LanguageTag.h"

#include <QDateTime>

namespace Pryx::Logic {

namespace {
namespace Keys = TrackingKeys;

// On the left the key in the beacon, on the right the variable whose value is copied unchanged.
constexpr std::pair<const char*, const char*> CopiedVariables[]{
    {".deviceAdvertisingId", Keys::AdvertisingId},
    {".platformType", Keys::PlatformType},
    {".platform", Keys::Platform},
    {".deviceType", Keys::DeviceType},
    {".device", Keys::Device},
    {".connectionType", Keys::NetworkConnection},
    {".screenOrientation", Keys::ScreenOrientation},
    {".osName", Keys::OsName},
    {".osVersion", Keys::OsVersion},
};

// As the user's own clock shows it.
QString FormatLocalTime(DateTime time) {
    // Rounds down to whole seconds, so 12:00:00.9 becomes 12:00:00. The text carries no offset
    // from UTC.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time.SinceUnix());
    return QDateTime::fromSecsSinceEpoch(seconds.count()).toString("yyyy-MM-ddTHH:mm:ss");
}

void AddSession(Values& data, const Values& variables) {
    const auto session = ReadObject<Kest::Sdk::Orchestration::Models::Session>(variables, Keys::SessionInfo);
    if (!session)
        return;
    // The session id is set even when it is blank, while the device and account ids are left out
    // then.
    data[".pryxSessionId"] = session->SessionId;
    if (session->Device)
        SetUnlessBlank(data, ".pryxDeviceId", session->Device->Id);
    if (session->Account)
        SetUnlessBlank(data, ".pryxAccountId", session->Account->Id);
}
} // namespace

Values OmnitureContextData::Create(const QString& section, const Values& variables) {
    Values data{
        {".s.visitorID", "D=s_vi"},
        {"adobeRsid", needs_.Configuration->Omniture->Rsid},
        {"adobeRsidName", needs_.Configuration->Omniture->RsidName},
        {".loggedIn", Require<bool>(variables, Keys::IsAuthenticated) ? "true" : "false"},
        {".section", section},
    };
    // These are read with At, as variables that every event must bring. The brand and the language
    // below are looked up more leniently, and their keys are left out when they are absent.
    for (const auto& [key, name] : CopiedVariables)
        data[key] = variables.At(name);
    data[".timestamp"] = FormatLocalTime(Require<DateTime>(variables, Keys::TimeOfEvent));
    data[".userVisitorState"] = Require<bool>(variables, Keys::IsFirstRun) ? "New" : "Return";
    if (const Value* brand = variables.Find(Keys::BrandSlug))
        data[".brand"] = *brand;
    if (const auto language = Read<QString>(variables, Keys::Language)) {
        const QString tag = GetPryxLanguageTag(*language);
        // The language is the first two characters of the tag: "en-US" gives "en" here and stays
        // whole as the locale.
        data[".deviceLanguage"] = tag.left(2);
        data[".deviceLocale"] = tag;
    }
    AddSession(data, variables);
    AddProfiles(data, variables);
    AddDeepLink(data, variables);
    AddGenres(data, variables);
    return data;
}

void OmnitureContextData::AddExceptionVariables(Values& data, const Values& variables) {
    QStringList codes;
    // Several reasons share one key: codes "A1" and "B2" become "A1,B2". Without codes the key is
    // not set at all.
    for (const auto& reason : GetErrorReasons(FailureOf(variables)))
        codes += reason->Code;
    if (!codes.isEmpty())
        data[".errorCode"] = codes.join(u',');
}

void OmnitureContextData::AddProfiles(Values& data, const Values& variables) const {
    const Value known = ValueOf(variables, Keys::Profiles);
    // The counts describe the whole list, whether or not a profile is active: one profile gives
    // "no" and 1, two give "yes" and 2.
    if (const Value::Items* profiles = known.ToList()) {
        data[".userMultipleProfiles"] = profiles->size() >= 2 ? "yes" : "no";
        data[".userNumberOfProfiles"] = int(profiles->size());
        // The first active profile is described and ends the method, so the blank mode below does
        // not overwrite its own.
        for (const Value& each : *profiles)
            if (const auto profile = each.To<Profile>(); needs_.Profiles->IsActive(*profile)) {
                data[".userProfileViewer"] = profile->IsDefault ? "primary" : "secondary";
                data[".userProfileMode"] = profile->IsKidsModeEnabled ? "child profile" : "adult profile";
                data[".userCurrentProfileViewer"] = profile->Name;
                data[".pryxProfileID"] = profile->Id;
                return;
            }
    }
    // Reached when the profiles are unknown or none is active. The key is still set, with an empty
    // value.
    data[".userProfileMode"] = "";
}

void OmnitureContextData::AddDeepLink(Values& data, const Values& variables) {
    const auto link = Read<QUrl>(variables, Keys::DeepLink);
    if (!link)
        return;
    const QString text = Value(*link).ToText();
    // A link is resolved to its page once, however often it is repeated and in whatever case. The
    // landing page therefore keeps the content type of the event that first brought the link.
    if (text.compare(latestDeepLink_, Qt::CaseInsensitive) != 0)
        if (const auto page = needs_.DeepLinks->GetDeepLinkPage(*link)) {
            latestDeepLink_ = text;
            latestDeepLinkLandingPage_ =
                PageNames::ToPageName(*page, Read<ContentLandingType>(variables, Keys::ContentLandingType));
        }
    // If the event's link names no page, these are still the values of the last one that did, or
    // nothing if there was none.
    SetUnlessBlank(data, ".deeplinkUrl", latestDeepLink_);
    SetUnlessBlank(data, ".deeplinkPageLanding", latestDeepLinkLandingPage_);
}

void OmnitureContextData::AddGenres(Values& data, const Values& variables) const {
    // Only series and videos report genres. Without genres the joined text is blank and the key is
    // left out.
    const auto asset = AssetOf(ValueOf(variables, Keys::ContentAsset));
    if (!asset.As<KavoSeries>() && !asset.As<KavoVideo>())
        return;
    const List<QString> genres = needs_.Texts->Genres(*asset);
    SetUnlessBlank(data, ".contentGenre", QStringList(genres.begin(), genres.end()).join(u','));
}

} // namespace Pryx::Logic
