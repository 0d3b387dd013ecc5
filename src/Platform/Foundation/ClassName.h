#pragma once
// The name of a class as it is written in the code, for logs and messages.
//     ClassName(typeid(*this)) // "Foundation::Failure"

#include <QString>
#include <typeinfo>

namespace Foundation {

QString ClassName(const std::type_info& type);
QString ClassName(const char* mangled);

} // namespace Foundation
