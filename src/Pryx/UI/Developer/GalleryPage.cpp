#include "GalleryPage.h"

#include "Pryx/Logic/Shell/MessageCatalogue.h"
#include "Pryx/UI/Common/IconPicture.h"

namespace Pryx::UI {

void GalleryViewModel::OnInitialize() {
    using namespace Logic;
    SetIcons(IconNames());
    const StringServices& strings = StringServices::Current();
    const auto nothing = New<Ui::Command>([] {});
    for (const MessageType type :
         {MessageType::UnexpectedError,
          MessageType::NoInternetConnectionError,
          MessageType::DeleteProfile,
          MessageType::FinishSubscribingLater,
          MessageType::R21AgePrompt,
          MessageType::ClientUpgradeRequiredError}) {
        const MessageTexts texts{strings.App, strings.Accessibility, strings.SdkErrors, strings.Pcon};
        const QString title = type == MessageType::DeleteProfile ? "Delete Mo?" : "";
        Messages()->Append({MakeMessage(type, title, texts, nothing, nothing).ViewModel});
    }
    const std::pair<const char*, QString> notes[]{
        {"check", strings.App->account_notify_email()},
        {"warning", strings.App->offline_flash_message()},
        {"lock", strings.Drevik->secure_profile_pin_toast()},
        {"smile", strings.App->tandro_player_reactions_toast()},
        {"", strings.App->tandro_player_controls_tooltip()},
    };
    for (const auto& [icon, text] : notes) {
        const auto note = New<Notification>();
        note->SetIcon(icon);
        note->SetText(text);
        Notifications()->Append({note});
    }
    MenuItems()->Append(MakeGlobalMenu(*strings.App, *strings.Accessibility));
    MenuItems()->At(6)->setProperty("badgeIcon", "bell");
}

} // namespace Pryx::UI

#include "moc_GalleryPage.cpp"
