#include "DebugTracing.h"

#include "Platform/Ui/FocusManager.h"
#include "Platform/Ui/FocusSearch.h"
#include "Pryx/Core/Logger.h"

#include <QMetaEnum>

namespace Pryx::UI {

using Core::Logger;

static QString TypeOf(const QObject* object) { // "Chip" for "Chip_QMLTYPE_12"
    return object ? QString(object->metaObject()->className()).section("_QML", 0, 0) : QString();
}

static QString TextOf(const QVariant& value) {
    const auto* object = value.value<QObject*>();
    return object ? TypeOf(object) : value.toString();
}

static QString Describe(const QQuickItem* element) {
    const bool hasName = element && !element->objectName().isEmpty();
    return TypeOf(element) + (hasName ? " ('" + element->objectName() + "')" : QString());
}

// ---- Values

void DebugBehavior::execute() const {
    Logger::Current()->Log(Name() + " Action " + LogActionText(), LogCategory());
}

void DebugBehavior::OnPropertyChanged(const QString& name) {
    if (name != LogValueProperty)
        return;
    const QString before = std::exchange(logged_, TextOf(LogValue()));
    const QString message = QString("%1 Binding updated from '%2' to '%3'").arg(Name(), before, logged_);
    Logger::Current()->Log(message, LogCategory());
}

QVariant DebugConverter::Pass(const char* way, const QVariant& value) const {
    const QString message = "%1 %2 value of `%3` of type `%4`";
    Logger::Current()->Log(message.arg(Name(), way, TextOf(value), QString(value.typeName())), LogCategory());
    return value;
}

// ---- States

DebugAttachedProperties* DebugAttachedProperties::qmlAttachedProperties(QObject* item) {
    auto* attached = new DebugAttachedProperties;
    attached->setParent(item);
    return attached;
}

void DebugAttachedProperties::OnPropertyChanged(const QString&) {
    auto* item = qobject_cast<QQuickItem*>(parent());
    if (item && IsVisualStateTrackingEnabled()) // its children are yet to come
        QMetaObject::invokeMethod(this, [this, item] { Follow(*item); }, Qt::QueuedConnection);
}

// An item has a state itself, and one more for each StateGroup in it.
void DebugAttachedProperties::Follow(QQuickItem& item) {
    QObjectList groups = item.children();
    groups.removeIf([](const QObject* child) { return !child->inherits("QQuickStateGroup"); });
    for (const QObject* group : groups << &item) {
        states_[group] = group->property("state").toString();
        connect(
            group, SIGNAL(stateChanged(QString)), this, SLOT(OnStateChanged(QString)), Qt::UniqueConnection
        );
    }
    for (QQuickItem* child : item.childItems())
        Follow(*child);
}

void DebugAttachedProperties::OnStateChanged(const QString& state) {
    const QString before = std::exchange(states_[sender()], state);
    if (!IsVisualStateTrackingEnabled())
        return;
    const QObject* element = sender()->inherits("QQuickItem") ? sender() : sender()->parent();
    const QString label =
        element->objectName().isEmpty() ? TypeOf(element).section("::", -1) : element->objectName();
    const QString message = "Visual State Change on Element %1 from '%2' to '%3'";
    Logger::Current()->Log(message.arg(label, before, state), "Debug");
}

// ---- Focus

void FocusTrackingBehavior::OnPropertyChanged(const QString& name) {
    if (name != TargetProperty)
        return;
    attachment_ = std::make_unique<QObject>();
    deadEnds_ = {};
    if (!Target())
        return;
    const Ui::Element* page = Ui::Element::Of(Target());
    connect(page, &Ui::Element::gotFocus, attachment_.get(), [this](const QQuickItem* element) {
        Log("Element Gained Focus: " + Describe(element));
    });
    connect(page, &Ui::Element::losingFocus, attachment_.get(), [this](const Ui::FocusChange* change) {
        const QString next = change->NewElement() ? Describe(change->NewElement()) : "(NULL)";
        Log("Element Losing Focus: " + Describe(change->OldElement()) + " to " + next);
    });
    deadEnds_ = Ui::NoFocusCandidateFound().Connect([this](Ui::DeadEnd& end) {
        if (!Ui::IsWithin(end.From, Target()))
            return;
        const char* direction = QMetaEnum::fromType<Ui::Direction>().valueToKey(end.MoveDirection);
        Log(QString("No Focus Candidate Found: %1, %2, Keyboard").arg(Describe(end.From), direction));
    });
}

void FocusTrackingBehavior::Log(const QString& message) const {
    if (IsEnabled())
        Logger::Current()->Log(message, LogCategory());
}

} // namespace Pryx::UI

#include "moc_DebugTracing.cpp"
