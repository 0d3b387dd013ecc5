#pragma once
// Json: a document as an ordered tree. Repeated names stay visible and numbers keep their digits.

#include "Failure.h"

#include <optional>
#include <vector>

namespace Foundation {

FAILURE(JsonFailure, Failure, "Error parsing JSON.")

// A number with its digits as written: "1.90" stays "1.90".
struct Decimal {
    QString Text;

    bool operator==(const Decimal&) const = default;
    double ToDouble() const { return Text.toDouble(); }
};

class Json {
public:
    enum class Kind : quint8 { Null, Bool, Integer, Number, Text, Array, Object };

    Json() = default;
    Json(bool flag) : kind_(Kind::Bool), integer_(flag) {}
    Json(int number) : Json(qint64(number)) {}
    Json(qint64 number) : kind_(Kind::Integer), integer_(number) {}
    Json(double number);
    Json(const Decimal& number) : kind_(Kind::Number), text_(number.Text) {}
    Json(const QString& text) : kind_(text.isNull() ? Kind::Null : Kind::Text), text_(text) {}
    Json(const char* text) : Json(QString::fromUtf8(text)) {}
    template <class T>
    Json(T*) = delete; // a pointer would count as a flag

    static Json Array(std::vector<Json> items = {}) { return Json(Kind::Array, std::move(items)); }
    static Json Object(std::vector<Json> members = {}) { return Json(Kind::Object, std::move(members)); }

    static Json Parse(const QByteArray& utf8); // throws JsonFailure; parse large documents on a worker
    QByteArray Write() const;                  // compact, members in their order

    Kind GetKind() const { return kind_; }
    bool IsNull() const { return kind_ == Kind::Null; }
    bool IsNumber() const { return kind_ == Kind::Integer || kind_ == Kind::Number; }
    bool IsText() const { return kind_ == Kind::Text; }

    bool ToBool() const { return kind_ == Kind::Bool && integer_; }
    std::optional<qint64> ToInteger() const; // none when it is no whole number
    double ToDouble() const { return kind_ == Kind::Integer ? double(integer_) : text_.toDouble(); }
    QString ToText() const { return kind_ == Kind::Integer ? QString::number(integer_) : text_; }

    const std::vector<Json>& Members() const { return members_; } // of an object or an array
    const Json* Find(QStringView name) const;                     // the last of that name, or null
    const Json& operator[](QStringView name) const;               // a null value when it is not there
    Json& Add(QString name, Json value);                          // at the end, even when the name is there
    Json& Add(Json value) { return Add(QString(), std::move(value)); }

    QString Name; // of a member of an object

private:
    Json(Kind kind, std::vector<Json> members) : kind_(kind), members_(std::move(members)) {}

    Kind kind_ = Kind::Null;
    qint64 integer_ = 0;
    QString text_;
    std::vector<Json> members_;
};

} // namespace Foundation
