#include "KavoText.h"

namespace Pryx::Logic {

namespace {
constexpr TextSource LastStandIn = TextSource::Set;
constexpr TextForm LastForm = TextForm::Sort;

template <class E>
std::optional<E> KeyOf(const Json& member) {
    const std::optional<int> value = InfoOf<E>().Parse(member.Name);
    return value ? std::optional(E(*value)) : std::nullopt;
}

bool IsBranch(const Json& json) {
    if (json.GetKind() != Json::Kind::Object && !json.IsNull())
        Alert("A text cannot be read: " + json.Name);
    return json.GetKind() == Json::Kind::Object;
}

QString ContentOf(const Json& text) {
    QString content;
    for (const Json& member : text.Members())
        if (member.Name.compare(u"default", Qt::CaseInsensitive) == 0 && IsBranch(member))
            content = ContentOf(member);
        else if (member.Name.compare(u"content", Qt::CaseInsensitive) == 0 && member.Members().empty())
            content = member.ToText();
    return content;
}
} // namespace

QString KavoText::Get(TextType type, TextForm form, TextSource source) const {
    for (const Text& text : texts_)
        if (text.Type == type && text.Form == form && text.Source == source)
            return text.Content;
    return {};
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
    std::erase_if(texts_, [&](const Text& text) {
        return text.Type == type && text.Form == form && text.Source == source;
    });
    if (!content.isNull())
        texts_.push_back({type, form, source, content});
}

void KavoText::Read(const Json& json) {
    texts_.clear();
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
                    Set(*type, *form, *source, ContentOf(text));
        }
    }
    texts_.shrink_to_fit();
}

Json KavoText::Write() const {
    Json types = Json::Object();
    for (const auto& type : InfoOf<TextType>().Entries()) {
        Json forms = Json::Object();
        for (const auto& form : InfoOf<TextForm>().Entries()) {
            Json sources = Json::Object();
            for (const auto& source : InfoOf<TextSource>().Entries()) {
                const QString text =
                    Get(TextType(type.Value), TextForm(form.Value), TextSource(source.Value));
                if (!text.isNull())
                    sources.Add(source.Name.toLower(), Json::Object()).Add("content", text);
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
