#pragma once
// ScreenReader: notes what one would read out, of children that are started while it lives: the names of what
// takes focus, and of what appears.

#include "Bus.h"
#include "Testing.h"

#include <QTemporaryDir>

namespace Testing {

class ScreenReader : public QObject {
    Q_OBJECT

public:
    explicit ScreenReader(const Bus& desktop);
    ~ScreenReader() override;

    Q_SLOT void Hear(const QDBusMessage& event);
    bool Hears(const QString& name) const; // waits for it

    QStringList Heard;

private:
    QTemporaryDir folder_;
    QProcess accessibility_; // the desktop's service for it, with a bus of its own
};

} // namespace Testing
