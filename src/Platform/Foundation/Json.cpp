/*
 * Holds JSON values as a tree and writes it as compact UTF-8 text. Append and AppendMembers call
 * each other down the tree, adding to one buffer. Names sit in the members themselves, so arrays
 * and objects are written by the same loop and differ only in whether the names appear.
 */
#include "Json.h"

#include <cmath>
#include <cstring>
#include <QLocale>

namespace Foundation {

Json::Json(double number)
    : kind_(Kind::Number),
      text_(QString::number(number, 'g', QLocale::FloatingPointShortest)) {
    // The shortest text of 5.0 is "5"; the added ".0" keeps it apart from an integer, and
    // ToInteger gives nothing for it.
    if (!std::isfinite(number)) // JSON has no such numbers
        *this = Json();
    else if (!text_.contains(u'.') && !text_.contains(u'e'))
        text_ += ".0";
}

std::optional<qint64> Json::ToInteger() const {
    if (kind_ == Kind::Integer)
        return integer_;
    bool whole = false;
    // Succeeds for text such as "12"; a point, an exponent or a value beyond 64 bits gives
    // nothing.
    qint64 number = kind_ == Kind::Number ? text_.toLongLong(&whole) : 0;
    return whole ? std::optional(number) : std::nullopt;
}

const Json* Json::Find(QStringView name) const {
    // Searched from the back, so the last of several equal names counts.
    const auto last = std::find_if(members_.rbegin(), members_.rend(), [name](const Json& member) {
        return member.Name == name;
    });
    return last == members_.rend() ? nullptr : &*last;
}

const Json& Json::operator[](QStringView name) const {
    // One shared null stands for every missing member. It has no members either, so lookups can be
    // chained without checks.
    static const Json null;
    const Json* member = Find(name);
    return member ? *member : null;
}

// An equal name is not replaced: both are written, and Find gives the later.
Json& Json::Add(QString name, Json value) {
    value.Name = std::move(name);
    return members_.emplace_back(std::move(value));
}

namespace {
void AppendEscaped(QByteArray& out, char character) {
    constexpr const char* ShortForms = "\"\"\\\\\bb\ff\nn\rr\tt"; // each character and what stands for it
    for (const char* form = ShortForms; *form; form += 2) {
        if (*form == character) {
            out += '\\';
            out += form[1];
            return;
        }
    }
    const bool control = uchar(character) < 0x20;
    if (control)
        out += "\\u00" + QByteArray::number(character, 16).rightJustified(2, '0');
    else
        out += character;
}

void AppendText(QByteArray& out, const QString& text) {
    out += '"';
    for (const char character : text.toUtf8())
        AppendEscaped(out, character);
    out += '"';
}

void Append(QByteArray& out, const Json& json);

void AppendMembers(QByteArray& out, const Json& json, bool named) {
    const char* separator = "";
    for (const Json& member : json.Members()) {
        out += separator;
        separator = ",";
        if (named) {
            AppendText(out, member.Name);
            out += ':';
        }
        Append(out, member);
    }
}

void Append(QByteArray& out, const Json& json) {
    switch (json.GetKind()) {
    case Json::Kind::Null: out += "null"; break;
    case Json::Kind::Bool: out += json.ToBool() ? "true" : "false"; break;
    case Json::Kind::Integer:
    case Json::Kind::Number: out += json.ToText().toLatin1(); break;
    case Json::Kind::Text: AppendText(out, json.ToText()); break;
    case Json::Kind::Array:
        out += '[';
        AppendMembers(out, json, false);
        out += ']';
        break;
    case Json::Kind::Object:
        out += '{';
        AppendMembers(out, json, true);
        out += '}';
        break;
    }
}
} // namespace

QByteArray Json::Write() const {
    QByteArray out;
    Append(out, *this);
    return out;
}

} // namespace Foundation
