#pragma once

#include <QString>

namespace Pryx::Media::Advertising {

// Replaces the character references of HTML 4: &eacute; &#233; &#xE9;. Unknown ones stay as they are.
QString HtmlDecode(const QString& text);

} // namespace Pryx::Media::Advertising
