#pragma once
// KillSwitch: the events that the configuration keeps from a back end, by patterns that match anywhere in
// their names.

#include "Pryx/Config/AnalyticsConfiguration.h"

#include <QRegularExpression>

namespace Pryx::Logic {

class KillSwitch {
public:
    explicit KillSwitch(const Config::AnalyticsKillswitchConfiguration& configuration
    ); // fails on a bad pattern

    bool Disables(const QString& eventUrn) const;

private:
    std::vector<QRegularExpression> disabled_;
    std::vector<QRegularExpression> exceptions_;
};

} // namespace Pryx::Logic
