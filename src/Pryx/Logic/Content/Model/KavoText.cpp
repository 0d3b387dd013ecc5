#include "KavoText.h"

#include "Branches.h"
#include "Interning.h"

namespace Pryx::Logic {

namespace {
constexpr TextSource LastStandIn = TextSource::Set;
constexpr TextForm LastForm = TextForm::Sort;

template <class E>
std::optional<E> KeyOf(const Json& member) {
    const std::optional<int> value = InfoOf<E>().Parse(member.Name);
    return value ? std::optional(E(*value)) : std::nullopt;
}

AssetText TextOf(const Json& json) {
    AssetText text;
    for (const Json& member : json.Members())
        if (IsNamed(member, u"default") && IsBranch(member))
            text = TextOf(member);
        else if (IsNamed(member, u"content") && member.Members().empty())
            text.Content = member.ToText();
        else if (IsNamed(member, u"language") && member.IsText())
            text.Language = member.ToText();
        else if (IsNamed(member, u"sourceEntity") && member.IsText())
            text.SourceEntity = member.ToText();
    return text;
}

Json ToJson(const AssetText& text) {
    Json json = Json::Object();
    json.Add("content", text.Content);
    AddIfPresent(json, "language", text.Language);
    AddIfPresent(json, "sourceEntity", text.SourceEntity);
    return json;
}
} // namespace

std::optional<AssetText> KavoText::Find(TextType type, TextForm form, TextSource source) const {
    for (const Text& text : texts_)
        if (text.Type == type && text.Form == form && text.Source == source)
            return AssetText{text.Content, names_.value(text.Language), names_.value(text.SourceEntity)};
    return {};
}

QString KavoText::Get(TextType type, TextForm form, TextSource source) const {
    return Find(type, form, source).value_or(AssetText()).Content;
}

QString KavoText::First(TextType type, TextForm form) const {
    const Text* first = nullptr;
    for (const Text& text : texts_)
        if (text.Type == type && text.Form == form && text.Source <= LastStandIn)
            if (!first || text.Source < first->Source)
                first = &text;
    return first ? first->Content : QString();
}

QString KavoText::First(TextType type) const {
    for (int form = 0; form <= int(LastForm); ++form)
        if (const QString text = First(type, TextForm(form)); !text.isNull())
            return text;
    return {};
}

void KavoText::Set(TextType type, TextForm form, TextSource source, const QString& content) {
    Set(type, form, source, AssetText{.Content = content});
}

void KavoText::Set(TextType type, TextForm form, TextSource source, const AssetText& text) {
    std::erase_if(texts_, [&](const Text& old) {
        return old.Type == type && old.Form == form && old.Source == source;
    });
    if (!text.Content.isNull())
        texts_.push_back(
            {type, form, source, PlaceOf(text.Language), PlaceOf(text.SourceEntity), text.Content}
        );
}

qint8 KavoText::PlaceOf(const QString& name) {
    constexpr int MostNames = 100; // they are counted in one byte
    if (!name.isEmpty() && !names_.contains(name) && names_.size() < MostNames)
        names_ += name;
    return qint8(names_.indexOf(name));
}

void KavoText::Read(const Json& json) {
    texts_.clear();
    names_.clear();
    if (!IsBranch(json))
        return;
    for (const Json& forms : json.Members()) {
        const auto type = KeyOf<TextType>(forms);
        if (!type || !IsBranch(forms))
            continue;
        for (const Json& sources : forms.Members()) {
            const auto form = KeyOf<TextForm>(sources);
            if (!form || !IsBranch(sources))
                continue;
            for (const Json& text : sources.Members())
                if (const auto source = KeyOf<TextSource>(text); source && IsBranch(text))
                    Set(*type, *form, *source, TextOf(text));
        }
    }
    texts_.shrink_to_fit();
    names_ = Intern(names_);
}

Json KavoText::Write() const {
    Json types = Json::Object();
    for (const auto& type : InfoOf<TextType>().Entries()) {
        Json forms = Json::Object();
        for (const auto& form : InfoOf<TextForm>().Entries()) {
            Json sources = Json::Object();
            for (const auto& source : InfoOf<TextSource>().Entries()) {
                const auto text = Find(TextType(type.Value), TextForm(form.Value), TextSource(source.Value));
                if (text)
                    sources.Add(source.Name.toLower(), ToJson(*text));
            }
            if (!sources.Members().empty())
                forms.Add(form.Name.toLower(), std::move(sources));
        }
        if (!forms.Members().empty())
            types.Add(type.Name.toLower(), std::move(forms));
    }
    return types;
}

} // namespace Pryx::Logic
