#include "DebugChoice.h"

namespace Pryx::Logic {

DebugChoice::DebugChoice(const QString& title, const QStringList& choices, const QString& current) {
    SetTitle(title);
    SetChoices(choices);
    Show(current);
}

void DebugChoice::Show(const QString& choice) {
    shown_ = choice;
    SetText(choice);
}

void DebugChoice::OnPropertyChanged(const QString& name) {
    FormField::OnPropertyChanged(name);
    if (name == TextProperty && !Text().isEmpty() && Text() != shown_)
        Chosen.Raise({std::exchange(shown_, Text()), Text()});
}

} // namespace Pryx::Logic

#include "moc_DebugChoice.cpp"
