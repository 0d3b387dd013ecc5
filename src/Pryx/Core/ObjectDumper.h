#pragma once
// Objects as text and as trees, for developers: any record, list or dictionary, without its secrets.
//     qDebug().noquote() << ObjectDumper::DefaultInstance().Dump(configuration);

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

// Names to values, with a dictionary in place of each object inside. Items of a list are named "[0]", "[1]";
// a value that has no parts stands alone under "(empty)".
Values ToDictionary(const Value& source);

// Numbered lines, one for each value, indented by depth, each with its type.
struct ObjectDumper {
    int MaxDepth = 32;
    int MaxLineCount = 8192;
    int MaxLineLength = 256;
    int MaxStringLength = 256;
    int MaxStringCount = 1024; // lines of one text
    bool IncludeInheritedFields = true;

    static const ObjectDumper& DefaultInstance();

    QString Dump(const Value& source) const;
    void Dump(const Value& source, const std::function<void(const QString& line)>& lineAction) const;
    void Debug(const Value& source) const; // to the console
};

} // namespace Pryx::Core
