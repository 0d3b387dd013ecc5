/*
 * Ties the QML page to its view model and registers its child frame MainFrame once the template is
 * applied.
 */
#pragma once

#include "MainPageViewModel.h"
#include "Pryx/Core/UI/PageBase.h"

namespace QuillonPlus {

class MainPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(QuillonPlus.Shell, MainPage)
    VIEW_MODEL(QuillonPlus::MainPageViewModel)

protected:
    void OnApplyTemplate() override { RegisterFrame(findChild<Ui::Frame*>("MainFrame")); }
};

} // namespace QuillonPlus
