/*
 * Caps a master playlist at what the user's data setting allows. Filter gets the option for the
 * setting, CapOf turns it into a bandwidth by looking at the playlist's own variants, and the
 * variants above that bandwidth are dropped in place. With no option, no variants, or a cap that
 * would remove them all, the playlist stays as it was.
 */
#include "DataUsageFilter.h"

#include "Pryx/Logic/Diagnostics/Diagnostics.h"

namespace Pryx::Logic {

using namespace Pryx::Media::Hls;
using Config::DataUsageBandwidthFilter;

namespace {
using Bandwidth = std::optional<qint64>;

void Warn(const QString& message) {
    Core::Logger::Current()->Log(message, LogCategories::DevAlert, Core::LogLevel::Warning);
}

template <class E>
void WarnOfUnknown(const char* type, E value) {
    Warn(QString("Unknown %1.%2. Unable to constrain playlist.").arg(type, NameOf(value)));
}

// Reads the height after the X, in either case: "1920x1080" matches 1080. toInt gives 0 for text
// that is no number, so isNumber keeps such text from matching a height of 0.
bool HasHeight(const Variant& variant, int height) {
    const QStringList sides = variant.Resolution().toUpper().split('X');
    bool isNumber = false;
    return sides.size() == 2 && sides[1].trimmed().toInt(&isNumber) == height && isNumber;
}

// With 2, 3, 5 and 6 Mbit/s at the height, Highest gives 6, Middle 5 (index 4 / 2) and Lowest 2.
// With two entries Middle is the same as Lowest. An absent result means no cap.
Bandwidth CapOf(const List<Ref<Variant>>& variants, const Config::DataUsageOptionConfiguration& option) {
    std::vector<Bandwidth> rising; // those without one come first
    for (const Ref<Variant>& variant : variants)
        if (HasHeight(*variant, option.MaxResolutionHeight))
            rising.push_back(variant->AverageBandwidth());
    if (rising.empty())
        return option.MaxAverageBandwidthFallback;
    std::ranges::sort(rising);
    const auto known = std::ranges::find_if(rising, &Bandwidth::has_value);
    const Bandwidth lowest = known == rising.end() ? Bandwidth() : *known;
    switch (option.BandwidthFilter) {
    case DataUsageBandwidthFilter::Highest: return rising.back();
    case DataUsageBandwidthFilter::Middle: return rising.size() <= 2 ? lowest : rising[rising.size() / 2];
    case DataUsageBandwidthFilter::Lowest: return lowest;
    }
    WarnOfUnknown("DataUsageBandwidthFilter", option.BandwidthFilter);
    return {};
}
} // namespace

Ref<Config::DataUsageOptionConfiguration> DataUsageOptionOf(
    DataUsageType type, const Config::DataUsageConfiguration& configuration
) {
    // The switch for the whole feature comes first: when it is off, the user's choice has no
    // effect.
    if (!configuration.IsEnabled)
        return {};
    switch (type) {
    case DataUsageType::Automatic: return {};
    case DataUsageType::Moderate: return configuration.Moderate;
    case DataUsageType::SaveData: return configuration.SaveData;
    }
    WarnOfUnknown("DataUsageType", type);
    return {};
}

void Filter(HlsPlaylist& playlist, DataUsageType type, const Config::DataUsageConfiguration& configuration) {
    const auto option = DataUsageOptionOf(type, configuration);
    if (!option)
        return;
    const auto variants = playlist.ItemsOf<Variant>();
    if (variants.empty())
        return Warn("Master playlist does not contain any variants. Unable to filter.");
    const Bandwidth cap = CapOf(variants, *option);
    // An item that is no variant gives a null here and stays. So does a variant without a
    // bandwidth, since an absent value compares below any cap.
    const auto isAbove = [&](const Ref<Variant>& variant) {
        return cap && variant && variant->AverageBandwidth() > cap;
    };
    // This can happen when the cap is the configured fallback: at 1 Mbit/s, a ladder that starts
    // at 2 would be left with nothing to play.
    if (std::ranges::all_of(variants, isAbove))
        return Warn(QString("Data usage filter %1 not being applied. All variants would be removed.")
                        .arg(NameOf(type)));
    List<Ref<HlsContent>> kept;
    for (const Ref<HlsContent>& item : playlist.Items)
        if (!isAbove(item.As<Variant>()))
            kept.Add(item);
    playlist.Items = kept;
}

} // namespace Pryx::Logic
