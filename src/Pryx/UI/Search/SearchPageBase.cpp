#include "SearchPageBase.h"

#include "Platform/Ui/Announcer.h"
#include "Platform/Ui/FocusManager.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Strings/StringServices.h"

#include <QKeyEvent>

namespace Pryx::UI {

// What a key on the keyboard makes of the text; false when it is not about text.
static bool Edit(QString& text, const QKeyEvent& key) {
    const bool isShortcut =
        key.modifiers().testAnyFlags(Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    const bool isLetter = !key.text().isEmpty() && key.text().front().isPrint();
    const bool isErasing = key.key() == Qt::Key_Backspace && !text.isEmpty();
    if (isShortcut || !(isLetter || isErasing))
        return false;
    if (isErasing)
        text.chop(text.size() > 1 && text.back().isLowSurrogate() ? 2 : 1);
    else
        text += key.text();
    return true;
}

void SearchPageBase::OnApplyTemplate() {
    typing_ = Ui::FocusManager::Instance().KeyInWindow.Connect([this](Ui::WindowKey& key) {
        if (!IsReady() && !key.IsHandled && Ui::IsWithin(this, Ui::FocusManager::Instance().Root()))
            key.IsHandled = TypeAhead(key.Key);
    });
    connect(this, &Page::ready, this, [this] {
        ViewModel()->SetSearchText(ViewModel()->SearchText() + std::exchange(typedAhead_, {}));
    });
    searchCompleted_ =
        ViewModel()->SearchCompleted.Connect([this](auto& search) { OnSearchCompleted(search); });
    searchFailed_ = ViewModel()->SearchFailed.Connect([this] {
        Ui::Announcer::Instance().Say(ViewModel()->SearchFailure());
    });
    resuming_ =
        OnResuming([this] { report_ = Timer(TimeSpan(), [this] { Suggestions()->CheckForViewedEvent(); }); });
    connect(Suggestions(), &QQuickItem::widthChanged, this, &SearchPageBase::KeepFocus);
}

// A user in a hurry types before there is a text box. The menu still has focus then: a space or a Return that
// belongs to the text must not press it.
bool SearchPageBase::TypeAhead(const QKeyEvent& key) {
    if (key.type() != QEvent::KeyPress || (typedAhead_.isEmpty() && key.key() == Qt::Key_Space))
        return false;
    return Edit(typedAhead_, key) || (!typedAhead_.isEmpty() && key.key() == Qt::Key_Return);
}

void SearchPageBase::OnReady() {
    PageBase::OnReady();
    if (ViewModel()->SearchState() == Logic::SearchState::Explore)
        ExploreRows()->TrackInitialView();
    else
        reportWhatIsSeen();
}

// Letters and Backspace edit the text wherever the focus is.
void SearchPageBase::keyPressEvent(QKeyEvent* event) {
    QString text = ViewModel()->SearchText();
    if (!Edit(text, *event))
        return PageBase::keyPressEvent(event);
    Ui::FocusManager::Instance().TryFocus(InitialFocus());
    ViewModel()->SetSearchText(text);
    event->accept();
}

// When the suggestion or the result with the focus has gone, the user goes on typing.
void SearchPageBase::KeepFocus() {
    focusCheck_ = Timer(TimeSpan(), [this] {
        Ui::UpdateLayout(this);
        if (IsReady() && !Ui::FocusManager::Instance().GetFocusedElement())
            Ui::FocusManager::Instance().TryFocus(InitialFocus());
    });
}

// Letter by letter.
void SearchPageBase::speakTyped(const QString& text) const {
    const QString space = Logic::StringServices::Current().Accessibility->cdsearch_space();
    QStringList words;
    for (const QChar character : text)
        words += character == u' ' ? space : QString(character);
    Ui::Announcer::Instance().Say(words.join(' '));
}

void SearchPageBase::OnSearchCompleted(const Logic::SearchCompletedEventArgs& search) {
    const auto& strings = *Logic::StringServices::Current().Accessibility;
    const bool hasText = !IsBlank(search.Query);
    const bool hasSuggestions = ViewModel()->SuggestedSearchTerms()->Count() > 0;
    QStringList news;
    if (!hasText)
        news += strings.cdsearch_functions_downnav_explore();
    else if (ViewModel()->SearchState() == Logic::SearchState::NoResults)
        news += ViewModel()->NoResultsAccessibleText();
    else if (isNewSearch_)
        news += strings.cdsearch_functions_downnav_results();
    else
        news +=
            Logic::Replacer(strings.cdsearch_updated_results()).Add("search_query", search.Query).Render();
    if (hasSuggestions && !hadSuggestions_)
        news += strings.cdsearch_letters_upnav_autocomplete();
    Ui::Announcer::Instance().Say(news.join(". "));
    isNewSearch_ = !hasText;
    hadSuggestions_ = hasSuggestions;
    KeepFocus();
    if (ViewModel()->IsViewReady())
        report_ = Timer(TimeSpan(), [this] { reportWhatIsSeen(); }); // results are shown after this event
}

void SearchPageBase::reportWhatIsSeen() {
    Ui::UpdateLayout(this);
    if (ViewModel()->SearchState() == Logic::SearchState::Explore)
        ExploreRows()->CheckForViewedEvent();
    else
        Results()->CheckForViewedEvent();
    Suggestions()->CheckForViewedEvent();
}

} // namespace Pryx::UI

#include "moc_SearchPageBase.cpp"
