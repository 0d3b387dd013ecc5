#pragma once
// Tools that a developer puts into a QML file for a while, to see in the log what happens on the screen.
//     import Pryx.UI.Developer
//     DebugBehavior { id: trace; name: "Hero"; logValue: hero.index; logActionText: "clicked" }   trace.execute()
//     DebugConverter { id: spy }                                                   width: spy.convert(row.width)
//     DebugAttachedProperties.isVisualStateTrackingEnabled: true
//     FocusTrackingBehavior { target: page; isEnabled: true }

#include "Platform/Ui/Control.h"

namespace Pryx::UI {

class DebugBehavior : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QString, Name, name, "Debug")
    PROPERTY(QString, LogCategory, logCategory, "Debug")
    PROPERTY(QString, LogActionText, logActionText)
    PROPERTY(QVariant, LogValue, logValue)

public:
    Q_INVOKABLE void execute() const;

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    QString logged_;
};

class DebugConverter : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QString, Name, name, "Debug")
    PROPERTY(QString, LogCategory, logCategory, "Debug")

public:
    Q_INVOKABLE QVariant convert(const QVariant& value) const { return Pass("Convert", value); }
    Q_INVOKABLE QVariant convertBack(const QVariant& value) const { return Pass("ConvertBack", value); }

private:
    QVariant Pass(const char* way, const QVariant& value) const;
};

// Follows the states of an item and of all that it holds when it is complete.
class DebugAttachedProperties : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    QML_ATTACHED(Pryx::UI::DebugAttachedProperties)
    PROPERTY(bool, IsVisualStateTrackingEnabled, isVisualStateTrackingEnabled, false)

public:
    static DebugAttachedProperties* qmlAttachedProperties(QObject* item);

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void Follow(QQuickItem& item);
    Q_SLOT void OnStateChanged(const QString& state);

    QHash<const QObject*, QString> states_;
};

class FocusTrackingBehavior : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QQuickItem*, Target, target, nullptr)
    PROPERTY(QString, LogCategory, logCategory, "Focus")
    PROPERTY(bool, IsEnabled, isEnabled, false)

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void Log(const QString& message) const;

    std::unique_ptr<QObject> attachment_; // its end is that of the connections
    Connection deadEnds_;
};

} // namespace Pryx::UI
