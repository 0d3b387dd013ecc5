#include "LogSinkDebugPanel.h"

#include "Pryx/Core/ObjectDumper.h"

#include <QDateTime>

namespace Pryx::Logic {

using Core::Logger;

LogEntryItem::LogEntryItem(const Core::LogEntry& entry) : ExtraData(entry.ExtraData) {
    const auto time = std::chrono::floor<std::chrono::milliseconds>(entry.Time.SinceUnix());
    SetTime(QDateTime::fromMSecsSinceEpoch(time.count()).toString("HH:mm:ss.zzz"));
    SetCategory(entry.Category.isEmpty() ? LogSinkDebugPanel::NullLogEntryCategory : entry.Category);
    SetMessage(entry.Message);
    SetLevel(NameOf(entry.Level));
}

LogSinkDebugPanel::LogSinkDebugPanel(Ref<Core::UsageReports> usage) : usage_(std::move(usage)) {
    Count(AllLogEntryCategory, 1);
}

void LogSinkDebugPanel::OnPropertyChanged(const QString& name) {
    if (name == SelectedLogEntryCategoryProperty) {
        Filter();
    } else if (name == SelectedLogEntryProperty) {
        ShowExtraData();
    } else if (name == IsShownProperty) {
        reportTimer_ = {};
        if (!IsShown())
            return;
        usage_->ReportVersion(*Logger::Current());
        ReportUsage();
    }
}

// ---- Entries

void LogSinkDebugPanel::ProcessLogEntry(const Core::LogEntry& entry) {
    const auto item = New<LogEntryItem>(entry);
    entries_.push_front(item);
    if (PassesFilter(*item))
        FilteredLogEntries()->Insert(0, {item});
    Count(item->Category(), 1);
    TrimTo(maxLogEntries_);
}

void LogSinkDebugPanel::SetMaxLogEntries(int count) {
    maxLogEntries_ = count;
    TrimTo(count);
}

void LogSinkDebugPanel::TrimTo(int count) {
    while (count >= 0 && std::ssize(entries_) > count) {
        const Ref<LogEntryItem> oldest = entries_.back();
        entries_.pop_back();
        if (const int place = FilteredLogEntries()->IndexOf(oldest.Get()); place >= 0)
            FilteredLogEntries()->RemoveAt(place);
        Count(oldest->Category(), -1);
    }
}

void LogSinkDebugPanel::ClearLogEntries() {
    FilteredLogEntries()->Clear();
    TrimTo(0);
    SetSelectedLogEntry({});
}

void LogSinkDebugPanel::Clear() {
    ClearLogEntries();
    ReportProperties()->Clear();
}

bool LogSinkDebugPanel::PassesFilter(const LogEntryItem& entry) const {
    return SelectedLogEntryCategory() == AllLogEntryCategory ||
        SelectedLogEntryCategory() == entry.Category();
}

void LogSinkDebugPanel::Filter() {
    List<Ref<LogEntryItem>> passing;
    for (const Ref<LogEntryItem>& entry : entries_)
        if (PassesFilter(*entry))
            passing.Add(entry);
    FilteredLogEntries()->Reset(passing);
}

// ---- Categories

static bool ComesBefore(const QString& left, const QString& right) {
    const auto rankOf = [](const QString& category) {
        return category == LogSinkDebugPanel::AllLogEntryCategory ? 0
            : category == LogSinkDebugPanel::NullLogEntryCategory ? 1
                                                                  : 2;
    };
    return rankOf(left) != rankOf(right) ? rankOf(left) < rankOf(right) : left.localeAwareCompare(right) < 0;
}

int LogSinkDebugPanel::PlaceOf(const QString& category) const {
    const auto& categories = *LogEntryCategories();
    int place = 0;
    while (place < categories.Count() && ComesBefore(categories[place]->Name(), category))
        ++place;
    return place;
}

bool LogSinkDebugPanel::HasCategory(const QString& category) const {
    const int place = PlaceOf(category);
    return place < LogEntryCategories()->Count() && (*LogEntryCategories())[place]->Name() == category;
}

// A category comes with its first entry and goes with its last.
void LogSinkDebugPanel::Count(const QString& category, int change) {
    const int place = PlaceOf(category);
    if (!HasCategory(category)) {
        const auto item = New<LogCategoryItem>();
        item->SetName(category);
        LogEntryCategories()->Insert(place, {item});
    }
    const Ref<LogCategoryItem> counted = (*LogEntryCategories())[place];
    counted->EntryCount += change;
    if (counted->EntryCount > 0)
        return;
    LogEntryCategories()->RemoveAt(place);
    if (category == SelectedLogEntryCategory())
        SetSelectedLogEntryCategory(AllLogEntryCategory);
}

void LogSinkDebugPanel::SelectCategoryIfThere(const QString& category) {
    if (HasCategory(category))
        SetSelectedLogEntryCategory(category);
}

// ---- Extra data

namespace {
struct AnyMembers : RecordOf<AnyMembers> {
    Dict<Json> Members;

    RECORD(FIELD(Members, "", Rest))
};

// The service client hands its data over as the text of a JSON object.
Value Unpacked(const Value& data) {
    try {
        const std::optional<QString> text = data.As<QString>();
        return text ? FromJson<AnyMembers>(Json::Parse(text->toUtf8())) : data;
    } catch (const JsonFailure&) {
        return data;
    }
}

void AddNodes(List<Ref<ExtraDataNode>>& nodes, const Values& pairs, int depth) {
    for (const auto& pair : pairs) {
        const Values* children = pair.Value.ToDict();
        const auto node = nodes.Add(New<ExtraDataNode>());
        node->Depth = depth;
        node->Text = pair.Name;
        if (children)
            AddNodes(nodes, *children, depth + 1);
        else
            node->Text += ": " + (pair.Value.IsNull() ? QString("[Null]") : pair.Value.ToText());
    }
}
} // namespace

void LogSinkDebugPanel::ShowExtraData() {
    List<Ref<ExtraDataNode>> nodes;
    if (SelectedLogEntry() && !SelectedLogEntry()->ExtraData.IsNull())
        AddNodes(nodes, Core::ToDictionary(Unpacked(SelectedLogEntry()->ExtraData)), 0);
    SetExtraData(nodes);
}

// ---- Figures

void LogSinkDebugPanel::ProcessReportProperty(const Core::ReportProperty& property) {
    auto& reports = *ReportProperties();
    for (int i = 0; i < reports.Count(); ++i)
        if (reports[i]->Name() == property.Name && reports[i]->Category() == property.Category)
            return reports[i]->SetText(property.Value.ToText());
    const auto item = New<ReportPropertyItem>();
    item->SetName(property.Name);
    item->SetCategory(property.Category);
    item->SetText(property.Value.ToText());
    reports.Append({item});
}

void LogSinkDebugPanel::ReportUsage() {
    reportTimer_ = Timer(1s, [this] { ReportUsage(); });
    usage_->ReportCpuUsage(*Logger::Current());
    usage_->ReportMemoryUsage(*Logger::Current());
}

AutoLoggingDebugPanel::AutoLoggingDebugPanel(Ref<Core::UsageReports> usage)
    : Panel(New<LogSinkDebugPanel>(std::move(usage))) {
    Logger::Current()->AddSink(Panel);
}

AutoLoggingDebugPanel::~AutoLoggingDebugPanel() {
    Logger::Current()->RemoveSink(Panel);
}

} // namespace Pryx::Logic

#include "moc_LogSinkDebugPanel.cpp"
