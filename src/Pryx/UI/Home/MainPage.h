#pragma once
// MainPage: the menu, and the frame for all other pages.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Home/MainPageViewModel.h"

namespace Pryx::UI {

class MainPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Home, MainPage)
    VIEW_MODEL(Pryx::Logic::MainPageViewModel)
    PROPERTY(Ui::Frame*, MainFrame, mainFrame, nullptr)
    PROPERTY(bool, IsCovered, isCovered, false) // by the picture of the start: keys find nothing below it

public:
    MainPage();

    Q_INVOKABLE static bool hasItsPictures(); // all that are in sight, but for those that cannot be had

protected:
    void OnApplyTemplate() override;

private:
    void ShowTop() const;

    Connection keys_;
};

} // namespace Pryx::UI
