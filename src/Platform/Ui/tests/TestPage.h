#pragma once
// A page whose view model does what the test says.

#include "Platform/Ui/Page.h"

namespace Testing {

class TestPageViewModel : public Ui::PageViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, Text, text)

public:
    static inline std::function<Task<>(CancellationToken)> Activate;
    static inline QStringList Log;

    void OnSaveState(Ui::PageState& state) override { state["Text"] = Text(); }

protected:
    void OnInitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnDeactivateAsync() override;
    void OnUninitialize() override { Log += "uninitialized"; }
};

class TestPage : public Ui::Page {
    Q_OBJECT
    PAGE(UiTests, TestPage)
    VIEW_MODEL(Testing::TestPageViewModel)
};

} // namespace Testing
