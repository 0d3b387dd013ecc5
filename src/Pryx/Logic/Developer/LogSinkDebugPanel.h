#pragma once
// LogSinkDebugPanel: the log as the application shows it, the newest entry first and filtered by category,
// with the extra data of one entry as a tree and the figures of the process.

#include "Platform/Ui/Command.h"
#include "Pryx/Core/FixedSizeObservableCollection.h"
#include "Pryx/Core/UsageMonitors.h"

#include <map>

namespace Pryx::Logic {

class LogEntryItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Time, time)
    PROPERTY(QString, Category, category)
    PROPERTY(QString, Message, message)
    PROPERTY(QString, Level, level)

public:
    explicit LogEntryItem(const Core::LogEntry& entry);
    const Value ExtraData;
};

class LogCategoryItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Name, name)

public:
    int EntryCount = 0;
};

class ReportPropertyItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Name, name)
    PROPERTY(QString, Category, category)
    PROPERTY(QString, Text, text)
};

struct ExtraDataNode : RecordOf<ExtraDataNode> { // its children follow it, one deeper
    QString Text;
    int Depth = 0;

    RECORD(FIELD(Text, "text"), FIELD(Depth, "depth"))
};

class LogSinkDebugPanel : public Ui::ViewModel, public Core::ILogSink {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(Pryx::Logic::LogCategoryItem, LogEntryCategories, logEntryCategories)
    LIST(Pryx::Logic::LogEntryItem, FilteredLogEntries, filteredLogEntries)
    LIST(Pryx::Logic::ReportPropertyItem, ReportProperties, reportProperties)
    PROPERTY(QString, SelectedLogEntryCategory, selectedLogEntryCategory, AllLogEntryCategory)
    OBJECT(Pryx::Logic::LogEntryItem, SelectedLogEntry, selectedLogEntry)
    SNAPSHOT(List<Ref<ExtraDataNode>>, ExtraData, extraData) // of the selected entry
    PROPERTY(bool, IsShown, isShown, false)                  // while it is, the figures are kept fresh
    COMMAND(SelectLogEntryCommand, selectLogEntryCommand, &LogSinkDebugPanel::SetSelectedLogEntry)

public:
    static constexpr char AllLogEntryCategory[] = "[All]";
    static constexpr char NullLogEntryCategory[] = "[Null]";

    explicit LogSinkDebugPanel(Ref<Core::UsageReports> usage);

    Core::FixedSizeObservableCollection<Ref<LogEntryItem>> LogEntries; // all, the newest first
    int MaxLogEntries() const override { return LogEntries.MaxSize(); }
    void SetMaxLogEntries(int count) override { LogEntries.SetMaxSize(count); }
    void ProcessLogEntry(const Core::LogEntry& entry) override;
    void ProcessReportProperty(const Core::ReportProperty& property) override;
    void Clear() override;

    void ClearLogEntries(); // the figures stay
    void SelectCategoryIfThere(const QString& category);

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    struct LogEntryCategoryComparer {
        bool operator()(const QString& left, const QString& right) const;
    };

    bool PassesFilter(const LogEntryItem& entry) const;
    void Filter();
    void Count(const QString& category, int change);
    void ShowExtraData();
    void ReportUsage();

    const Ref<Core::UsageReports> usage_;
    std::map<QString, Ref<LogCategoryItem>, LogEntryCategoryComparer> categories_;
    Timer reportTimer_;
};

// A panel that follows the application's log for as long as this lives, with or without debug mode.
struct AutoLoggingDebugPanel {
    explicit AutoLoggingDebugPanel(Ref<Core::UsageReports> usage);
    AutoLoggingDebugPanel(const AutoLoggingDebugPanel&) = delete;
    AutoLoggingDebugPanel& operator=(const AutoLoggingDebugPanel&) = delete;
    ~AutoLoggingDebugPanel();

    const Ref<LogSinkDebugPanel> Panel;
};

} // namespace Pryx::Logic
