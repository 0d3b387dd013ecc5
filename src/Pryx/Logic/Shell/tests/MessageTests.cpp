/*
 * Checks what messages and dialogs say and how an answer gets back to the caller. A message is
 * built either directly with MakeMessage or by a MessagePageViewModel that takes its kind from a
 * MessageNavigation parameter. The two services open a view through the fake modals and wait for
 * its Closed completion, so a test plays the part of that view: it builds the page, presses a
 * button and completes Closed with the page. Alerts, tracking events and opened views are
 * collected on the way and compared afterwards.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Shell/DialogPageViewModel.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Shell/MessagePageViewModel.h"
#include "Pryx/Logic/Shell/MessageService.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Testing/FakeServices.h"

using namespace Testing;

namespace {
// The braces fill MessageTexts by position, so this order must follow the order in which it takes
// its texts.
MessageTexts Texts() {
    const StringServices& all = StringServices::Current();
    return {all.App, all.Accessibility, all.SdkErrors, all.Pcon};
}

// Goes round MessageService and initializes the page to its end, so the caller can use
// MessageViewModel and its commands at once.
Ref<MessagePageViewModel> OpenMessage(
    const FakeServices& services, MessageType type, const AnyRef& context = {}
) {
    const MessageTexts texts = Texts();
    const auto page = New<MessagePageViewModel>(MessagePageViewModel::Needs{
        services.Page, texts.Accessibility, texts.SdkErrors, texts.Pcon, services.Modals
    });
    const auto parameter = New<MessageNavigation>();
    parameter->MessageType = type;
    parameter->Context = context;
    RunToEnd(page->InitializeAsync(parameter));
    return page;
}
} // namespace

// Nothing is shown without a heading or a way to close it, and no key of the texts is missing.
TEST(MessageTest, EveryKindSaysSomethingAndCanBeAnswered) {
    const auto nothing = New<Ui::Command>([] {});
    for (const EnumInfo::Entry& kind : InfoOf<MessageType>().Entries()) {
        // A new log for each kind, so the count below holds only the alerts of that kind.
        const AlertLog alerts;
        const auto message = MakeMessage(MessageType(kind.Value), {}, Texts(), nothing, nothing).ViewModel;
        EXPECT_FALSE(message->Title().isEmpty() && message->Message().isEmpty()) << kind.Name.toStdString();
        EXPECT_FALSE(message->PrimaryButtonContent().isEmpty()) << kind.Name.toStdString();
        // The second button is optional, but its command and its text must come together or not at
        // all.
        EXPECT_EQ(bool(message->SecondaryButtonCommand()), !message->SecondaryButtonContent().isEmpty());
        // Making the message for an expired session must raise one alert, and for the other kinds
        // none. The bool counts as 1 or 0 in the comparison.
        const bool isUnexpected = MessageType(kind.Value) == MessageType::ExpiredAuthenticationError;
        EXPECT_EQ(alerts.Lines.size(), isUnexpected) << kind.Name.toStdString();
    }
}

TEST(MessageTest, ATextOfTheCallerStandsWhereTheKindAllowsIt) {
    struct Case {
        MessageType Type;
        bool IsTitle;
        bool IsMessage;
    };
    // For DeleteProfile the text "Mine" must become the title and leave the message alone; for
    // TandroError it must appear in neither place.
    const Case cases[]{
        {MessageType::UnexpectedError, false, true},
        {MessageType::ProfileNotFoundError, false, true},
        {MessageType::RejoinTandro, false, true},
        {MessageType::DeleteProfile, true, false},
        {MessageType::LeaveTandro, true, false},
        {MessageType::TandroError, false, false},
        {MessageType::SubscriberNotFoundError, false, false},
    };
    for (const Case& each : cases) {
        // Null commands will do here, because only the texts are compared.
        const auto message = MakeMessage(each.Type, "Mine", Texts(), nullptr, nullptr).ViewModel;
        EXPECT_EQ(message->Title() == "Mine", each.IsTitle) << NameOf(each.Type).toStdString();
        EXPECT_EQ(message->Message() == "Mine", each.IsMessage) << NameOf(each.Type).toStdString();
    }
}

TEST(MessageTest, AnAnswerClosesTheMessageAndIsReported) {
    const FakeServices services;
    const auto video = New<KavoVideo>();
    const auto page = OpenMessage(services, MessageType::LogInNotFound, video);
    EXPECT_EQ(page->Result(), MessagePageResult::NoButtonClicked);
    page->MessageViewModel()->SecondaryButtonCommand()->Execute();
    EXPECT_EQ(page->Result(), MessagePageResult::SecondaryButtonClicked);
    EXPECT_EQ(services.Modals->ClosedViews.size(), 1);
    // The first two events come from opening the page, the last from the button.
    EXPECT_EQ(services.Tracking->Names(), QStringList({"Activated", "ContainerViewed", "SecondaryClicked"}));
    const Values& clicked = services.Tracking->Events.back().Variables;
    EXPECT_EQ(clicked.At(TrackingKeys::TileElementType).As<TileElementType>(), TileElementType::CancelButton);
    // Positions count from 0, so the second visible element carries 1.
    EXPECT_EQ((*clicked.At(TrackingKeys::VisibleElements).ToList())[1].To<ITile>()->PositionIndex, 1);
    EXPECT_EQ(clicked.At(TrackingKeys::OriginatingPage).As<NavigationPage>(), NavigationPage::HomePage);
    EXPECT_EQ(clicked.At(TrackingKeys::ContentAsset).To<KavoVideo>(), video);

    // This kind reports only its first button.
    const auto question = OpenMessage(services, MessageType::R21AgePrompt);
    // Opening the page has reported events of its own. Without clearing them the empty list below
    // could not show that the click itself reported nothing.
    services.Tracking->Events.clear();
    question->MessageViewModel()->SecondaryButtonCommand()->Execute();
    EXPECT_EQ(question->Result(), MessagePageResult::SecondaryButtonClicked);
    EXPECT_EQ(services.Tracking->Names(), QStringList());
}

TEST(MessageTest, AMessageWithoutItsKindIsAnErrorNotAnEmptyBox) {
    const FakeServices services;
    const MessageTexts texts = Texts();
    const auto page = New<MessagePageViewModel>(MessagePageViewModel::Needs{
        services.Page, texts.Accessibility, texts.SdkErrors, texts.Pcon, services.Modals
    });
    // The parameter is a string where a MessageNavigation is needed. The failure is not thrown at
    // the caller but ends up in the activation state.
    RunToEnd(page->InitializeAsync("something else"));
    EXPECT_EQ(page->ActivationState(), Ui::Activation::Failed);
    EXPECT_TRUE(page->ActivationErrorViewModel());
}

TEST(MessageTest, TheCallerGetsTheAnswerOrItsOwnCancellation) {
    const FakeServices services;
    const Ref<IMessageService> messages = New<MessageService>(services.Modals);
    // This stays pending until Closed of the opened view is completed, so it must not be awaited
    // before that.
    const auto answer = messages->ShowAsync(MessageType::DeleteProfile, "Mo");
    const auto opened = services.Modals->Views.at(0);
    EXPECT_EQ(opened.View, ModalView::MessagePage);
    EXPECT_EQ(opened.Parameter.To<MessageNavigation>()->OverriddenMessage, "Mo");
    // A second page stands in for the opened view. Its button has to be pressed before it is
    // handed to Closed, because the answer is the result that the page holds.
    const auto page = OpenMessage(services, MessageType::DeleteProfile);
    page->MessageViewModel()->PrimaryButtonCommand()->Execute();
    opened.Closed.Set(page);
    EXPECT_EQ(RunToEnd(answer), MessagePageResult::PrimaryButtonClicked);

    const CancellationSource leaving;
    // Nobody closes this view, so only the token can end the wait.
    const auto second = messages->ShowAsync(MessageType::DeleteProfile, leaving.Token());
    leaving.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(second));
}

TEST(DialogTest, AButtonRunsItsCommandAndClosesTheDialog) {
    const FakeServices services;
    DialogService dialogs(services.Modals);
    int updates = 0;
    const auto update = New<Ui::Command>([&updates] { ++updates; });
    const auto closed = dialogs.ShowContentDialogAsync(
        "Update",
        "Please update.",
        {"Now", update},
        DialogButton{"Later", update},
        ContentDialogButton::Secondary
    );
    const auto opened = services.Modals->Views.at(0);
    const auto page = New<DialogPageViewModel>();
    RunToEnd(page->InitializeAsync(opened.Parameter));
    EXPECT_EQ(page->MessageViewModel()->DefaultButton(), ContentDialogButton::Secondary);
    // Must be connected before the button is pressed: this handler alone completes Closed, and
    // without it the wait for closed would not end.
    page->CloseRequested.Connect(services.Log.Get(), [&] { opened.Closed.Set(page); });
    page->MessageViewModel()->PrimaryButtonCommand()->Execute();
    RunToEnd(closed);
    EXPECT_EQ(updates, 1);
}

TEST(DialogTest, WhatCannotBeShownIsAnAlertButWhatIsMissingFails) {
    const AlertLog alerts;
    const FakeServices services;
    DialogService dialogs(services.Modals);
    const auto command = New<Ui::Command>([] {});
    // The braces give a null title, which is refused, while "" is an empty but present text and
    // passes.
    EXPECT_TRUE(Throws<ArgumentNull>(dialogs.ShowContentDialogAsync({}, "", {"", command}, {}, {})));
    EXPECT_TRUE(Throws<ArgumentNull>(dialogs.ShowContentDialogAsync("", "", {"", nullptr}, {}, {})));
    const auto shown =
        dialogs.ShowContentDialogAsync("", "", {"", command}, {}, ContentDialogButton::Secondary);
    // The two refused calls have opened no view, so the first view belongs to the dialog shown
    // last.
    const auto message = services.Modals->Views.at(0).Parameter.To<MessageViewModel>();
    EXPECT_EQ(message->DefaultButton(), ContentDialogButton::None); // it has no second one
    // The view fails instead of closing, yet the call is expected to end normally.
    services.Modals->Views.at(0).Closed.Fail(InvalidOperation());
    RunToEnd(shown);
    EXPECT_EQ(alerts.Lines.size(), 2);
}
