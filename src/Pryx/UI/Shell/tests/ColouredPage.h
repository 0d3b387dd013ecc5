#pragma once
// A modal that brings a background of its own, as the caller says.

#include "Pryx/Core/UI/PageBase.h"

namespace Testing {

class ColouredViewModel : public Ui::PageViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, Colour, colour)

protected:
    void OnInitialize() override { SetColour(Parameter().ToText()); }
    Task<> OnActivateAsync(CancellationToken) override {
        if (!Colour().isEmpty())
            co_return;
        co_await NextTurn();
        throw Failure("There is no colour.");
    }
};

class ColouredPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(ShellTests, ColouredPage)
    VIEW_MODEL(Testing::ColouredViewModel)
};

} // namespace Testing
