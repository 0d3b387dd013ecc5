#pragma once
// ReportedName: in the tables of the mappers, a name that is fixed or that depends on the event.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class ReportedName {
public:
    using Rule = QString (*)(const Values& variables);

    constexpr ReportedName(const char* name) : name_(name) {}
    constexpr ReportedName(Rule rule) : rule_(rule) {}

    QString For(const Values& variables) const { return rule_ ? rule_(variables) : QString(name_); }

private:
    const char* name_ = nullptr;
    Rule rule_ = nullptr;
};

} // namespace Pryx::Logic
