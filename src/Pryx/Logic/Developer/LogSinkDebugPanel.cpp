#include "LogSinkDebugPanel.h"

#include "Pryx/Core/Collections.h"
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
    LogEntries.TrimStrategy = Core::TrimStrategy::TailFirst;
    LogEntries.Inserted.Connect(this, [this](const auto& change) {
        if (PassesFilter(*change.Item))
            FilteredLogEntries()->Insert(0, {change.Item});
        Count(change.Item->Category(), 1);
    });
    LogEntries.Removed.Connect(this, [this](const auto& change) {
        if (const int place = FilteredLogEntries()->IndexOf(change.Item.Get()); place >= 0)
            FilteredLogEntries()->RemoveAt(place);
        Count(change.Item->Category(), -1);
    });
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
    LogEntries.Insert(0, New<LogEntryItem>(entry));
}

void LogSinkDebugPanel::ClearLogEntries() {
    FilteredLogEntries()->Clear();
    LogEntries.Clear();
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
    for (const Ref<LogEntryItem>& entry : LogEntries)
        if (PassesFilter(*entry))
            passing.Add(entry);
    FilteredLogEntries()->Reset(passing);
}

// ---- Categories

bool LogSinkDebugPanel::LogEntryCategoryComparer::operator()(const QString& left, const QString& right)
    const {
    const auto rankOf = [](const QString& category) {
        return category == AllLogEntryCategory ? 0 : category == NullLogEntryCategory ? 1 : 2;
    };
    return rankOf(left) != rankOf(right) ? rankOf(left) < rankOf(right) : left.localeAwareCompare(right) < 0;
}

// A category comes with its first entry and goes with its last.
void LogSinkDebugPanel::Count(const QString& category, int change) {
    Ref<LogCategoryItem>& item = categories_[category];
    if (!item) {
        item = New<LogCategoryItem>();
        item->SetName(category);
    }
    item->EntryCount += change;
    if (item->EntryCount == 0)
        categories_.erase(category);
    List<Ref<LogCategoryItem>> present;
    for (const auto& entry : categories_)
        present.Add(entry.second);
    if (Core::Merge2(*LogEntryCategories(), present) && !categories_.contains(SelectedLogEntryCategory()))
        SetSelectedLogEntryCategory(AllLogEntryCategory);
}

void LogSinkDebugPanel::SelectCategoryIfThere(const QString& category) {
    if (categories_.contains(category))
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
