#pragma once
// Attributes of XML elements that may be missing or wrong: they then count as false and 0.

#include <QXmlStreamAttributes>

namespace Pryx::Media::Extensions {

inline bool GetBoolAttribute(const QXmlStreamAttributes& element, const QString& name) {
    return element.value(name).trimmed().compare(u"true", Qt::CaseInsensitive) == 0;
}

inline int GetIntAttribute(const QXmlStreamAttributes& element, const QString& name) {
    return element.value(name).trimmed().toInt();
}

} // namespace Pryx::Media::Extensions
