// Json::Parse over simdjson. This file is always optimised, so that debug builds start as fast as others.

#include "Json.h"

#include <array>
#include <simdjson.h>

namespace Foundation {

namespace {
using namespace simdjson;

// Checks a number's digits, because simdjson reads them only on request, and keeps them as they stand.
class NumberReader {
public:
    explicit NumberReader(std::string_view token) : text_(Trimmed(token)), rest_(text_) {}

    Json Read() {
        const bool negative = Take('-');
        const std::string_view whole = TakeDigits();
        const bool leadingZero = whole.size() > 1 && whole.front() == '0';
        if (leadingZero)
            Fail();
        const bool integer = rest_.empty();
        if (Take('.'))
            TakeDigits();
        if (Take('e') || Take('E')) {
            (void)(Take('+') || Take('-'));
            TakeDigits();
        }
        if (!rest_.empty())
            Fail();
        constexpr std::size_t DigitsThatAlwaysFit = 18;
        const bool negativeZero = negative && whole == "0";
        if (integer && !negativeZero && whole.size() <= DigitsThatAlwaysFit)
            return Json(negative ? -ToInteger(whole) : ToInteger(whole));
        return Json(Decimal{QString::fromLatin1(text_.data(), text_.size())});
    }

private:
    static std::string_view Trimmed(std::string_view token) {
        return token.substr(0, token.find_last_not_of(" \t\r\n") + 1);
    }

    static qint64 ToInteger(std::string_view digits) {
        qint64 number = 0;
        for (const char digit : digits)
            number = number * 10 + (digit - '0');
        return number;
    }

    [[noreturn]] static void Fail() { throw JsonFailure("Malformed number."); }

    bool Take(char wanted) {
        if (rest_.empty() || rest_.front() != wanted)
            return false;
        rest_.remove_prefix(1);
        return true;
    }

    std::string_view TakeDigits() {
        const std::string_view digits = rest_.substr(0, rest_.find_first_not_of("0123456789"));
        if (digits.empty())
            Fail();
        rest_.remove_prefix(digits.size());
        return digits;
    }

    std::string_view text_;
    std::string_view rest_;
};

class Reader {
public:
    template <class Source>
    Json Read(Source& source, int depth = 0) {
        constexpr int Deepest = 128; // each level takes stack, here and wherever the result is walked
        if (depth > Deepest)
            throw JsonFailure("The document is nested too deeply.");
        switch (ondemand::json_type(source.type())) {
        case ondemand::json_type::object: return ReadObject(source.get_object(), depth + 1);
        case ondemand::json_type::array: return ReadArray(source.get_array(), depth + 1);
        case ondemand::json_type::string: return Json(Decode(source.get_string()));
        case ondemand::json_type::boolean: return Json(bool(source.get_bool()));
        case ondemand::json_type::number: return NumberReader(source.raw_json_token()).Read();
        case ondemand::json_type::null:
            if (!bool(source.is_null()))
                throw JsonFailure("Malformed literal.");
            return Json();
        }
        throw JsonFailure();
    }

private:
    Json ReadObject(ondemand::object object, int depth) {
        const std::size_t start = unfinished_.size();
        for (ondemand::field field : object) {
            QString name = Name(field.unescaped_key());
            Json member = Read(field.value(), depth);
            member.Name = std::move(name);
            unfinished_.push_back(std::move(member));
        }
        return Json::Object(TakeFrom(start));
    }

    Json ReadArray(ondemand::array array, int depth) {
        const std::size_t start = unfinished_.size();
        for (ondemand::value item : array)
            unfinished_.push_back(Read(item, depth));
        return Json::Array(TakeFrom(start));
    }

    // Never null: data() is set for "" too. Where a text begins with a byte order mark, as pasted ones do, Qt
    // takes that for the one of a file.
    static QString Decode(std::string_view text) {
        const QString decoded = QString::fromUtf8(text.data(), text.size());
        return text.starts_with("\uFEFF") ? QChar(QChar::ByteOrderMark) + decoded : decoded;
    }

    // Names repeat in every record: equal ones share one QString, found by a cheap hash.
    QString Name(std::string_view text) {
        std::size_t hash = text.size() * 31;
        if (!text.empty())
            hash += text.front() * 7 + text[text.size() / 2] * 131 + text.back();
        QString& known = names_[hash % names_.size()];
        const bool same =
            known.size() == qsizetype(text.size()) && known == QLatin1StringView(text.data(), text.size());
        if (!same)
            known = Decode(text);
        return known;
    }

    // The members of everything unfinished share a vector, so that each list is allocated once, at its final
    // size.
    std::vector<Json> TakeFrom(std::size_t start) {
        const auto first = unfinished_.begin() + start;
        std::vector<Json> members(std::make_move_iterator(first), std::make_move_iterator(unfinished_.end()));
        unfinished_.resize(start);
        return members;
    }

    std::array<QString, 512> names_;
    std::vector<Json> unfinished_;
};

Json ParseStructure(const QByteArray& utf8) {
    // Each thread keeps one, with room for several times the longest text that it has read: a long text has
    // its own.
    constexpr qsizetype Long = 64 << 10;
    static thread_local ondemand::parser kept;
    ondemand::parser own;
    ondemand::parser& parser = utf8.size() > Long ? own : kept;
    try {
        const padded_string text(utf8.constData(), utf8.size());
        ondemand::document document = parser.iterate(text);
        Json json = Reader().Read(document);
        const bool restFollows = !document.current_location().error();
        if (restFollows)
            throw JsonFailure("Additional text encountered after finished reading JSON content.");
        return json;
    } catch (const simdjson_error& error) {
        throw JsonFailure(QString::fromLatin1(error.what()));
    }
}
} // namespace

Json Json::Parse(const QByteArray& utf8) {
    const QByteArrayView byteOrderMark = "\xEF\xBB\xBF";
    const QByteArray text =
        (utf8.startsWith(byteOrderMark) ? utf8.mid(byteOrderMark.size()) : utf8).trimmed();
    if (text.startsWith('{') || text.startsWith('['))
        return ParseStructure(text);
    // simdjson checks only objects and arrays to their end, so a bare value is read inside an array.
    const Json list = ParseStructure('[' + text + ']');
    if (list.Members().size() != 1)
        throw JsonFailure();
    return list.Members().front();
}

} // namespace Foundation
