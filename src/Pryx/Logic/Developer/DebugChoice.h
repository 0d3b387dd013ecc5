#pragma once
// DebugChoice: one setting of the debug page, with the texts from which the tester chooses.

#include "Pryx/Logic/Forms/FormField.h"

namespace Pryx::Logic {

class DebugChoice : public Pryx::Logic::FormField {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Title, title)
    PROPERTY(QStringList, Choices, choices)

public:
    struct Change {
        QString Old;
        QString New;
    };

    DebugChoice(const QString& title, const QStringList& choices, const QString& current);

    Event<Change> Chosen;             // the text has become another, which is not empty
    void Show(const QString& choice); // without that event

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    QString shown_;
};

} // namespace Pryx::Logic
