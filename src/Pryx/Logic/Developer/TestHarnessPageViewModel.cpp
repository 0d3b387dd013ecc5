#include "TestHarnessPageViewModel.h"

#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/StaffSettings.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Strings/CustomStringService.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "TabsSampleViewModel.h"

#include <QDate>

namespace Pryx::Logic {

namespace {
template <class Enumeration>
QStringList AllNames() {
    QStringList names;
    for (const EnumInfo::Entry& entry : InfoOf<Enumeration>().Entries())
        names += entry.Name;
    return names;
}

template <class Enumeration>
Enumeration Named(const QString& name) {
    return Enumeration(InfoOf<Enumeration>().Parse(name).value());
}

QStringList Numbered(const QString& format, int first, int count, int digits = 0) {
    QStringList texts;
    for (int number = first; number < first + count; ++number)
        texts += format.arg(number, digits, 10, QChar(u'0'));
    return texts;
}

template <class... Failures>
Dict<Caught> SamplesOf() {
    Dict<Caught> samples;
    const auto add = [&](auto failure) {
        failure.Message = failure.Name() + " occurred during view model activation.";
        samples[failure.Name()] = std::make_exception_ptr(failure);
    };
    (add(Failures()), ...);
    return samples;
}

struct FailingActivation : Object {
    explicit FailingActivation(Caught failure) : Failure(std::move(failure)) {}
    const Caught Failure;
};
} // namespace

TestHarnessPageViewModel::TestHarnessPageViewModel(Needs needs)
    : ViewModelBase(needs.Page),
      needs_(std::move(needs)),
      activationErrors_(SamplesOf<
                        Ui::ActivationException,
                        ExpiredAuthenticationActivationException,
                        NotEntitledActivationException,
                        Ui::FatalActivationException,
                        NoInternetConnectionActivationException>()) {
    SetNotificationItems(AllNames<NotificationType>());
    SetNotificationIconItems(AllNames<NotificationIcon>());
    SetMessageItems(AllNames<MessageType>());
    for (const auto& error : activationErrors_)
        activationErrorItems_ += error.Name;
    SetComboBoxControlItems(Numbered("Item #%1", 1, 5));
    SetDateControlMonthItems(Numbered("%1", 1, 12, 2));
    SetDateControlYearItems(Numbered("%1", QDate::currentDate().year(), 10));
    SetDetailPromotionalItems(GetDetailPromotionalItems(needs_.Staff->TestMovieId));
    SetVideoBadgeOverlayItems(GetVideoBadgeOverlayItems(*needs_.Formatter, *needs_.Decorations));
    RichTextBlockImageControlItems()->Append(GetRichTextBlockImageControlItems(needs_.Images->CrantleBaseUrl)
    );
    SetSampleImage((*RichTextBlockImageControlItems())[0]->RichTextBlockImageModel()->ImageUri());
    MenuItems()->Append(MakeGlobalMenu(*StringService(), *needs_.Accessibility));
}

Task<> TestHarnessPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    if (const auto failing = Parameter().To<FailingActivation>())
        failing->Failure.Throw();
    if (needs_.Collections && !TabsSample()) {
        SetTabsSample(New<TabsSampleViewModel>(needs_.Collections));
        Detach(TabsSample()->InitializeAsync(), "Unable to load the sample of tabs");
    }
    co_await ViewModelBase::OnActivateAsync(cancellation);
}

void TestHarnessPageViewModel::OnUninitialize() {
    if (TabsSample())
        Detach(TabsSample()->UninitializeAsync(), "Unable to leave the sample of tabs");
    ViewModelBase::OnUninitialize();
}

void TestHarnessPageViewModel::ShowNotification(const QString& name) {
    const auto type = Named<NotificationType>(name);
    const bool hasText = type == NotificationType::PurchaseSuccess;
    needs_.Notifications->OpenNotification(
        type, hasText ? needs_.CustomStrings->GetEarlyAccessPurchaseSuccessfulFlash({}, {}) : QString()
    );
}

void TestHarnessPageViewModel::ShowMessage(const QString& name) {
    Detach(needs_.Messages->ShowAsync(Named<MessageType>(name), PageToken()), "Unable to show a message");
}

void TestHarnessPageViewModel::ShowActivationError(const QString& name) {
    Open(ModalView::TestHarnessPage, New<FailingActivation>(activationErrors_.At(name)));
}

void TestHarnessPageViewModel::ShowDetailWithPromotion(int scenarioId) {
    for (const auto& item : DetailPromotionalItems()) {
        if (item->PromotionTestScenarioId != scenarioId)
            continue;
        const auto parameter = New<DetailsNavigation>();
        parameter->Id = item->TestContentId;
        parameter->OverrideDetailPromotionScenarioId = scenarioId;
        Open(item->ModalViewToOpen, parameter);
    }
}

void TestHarnessPageViewModel::Open(ModalView view, const Value& parameter) {
    Detach(
        needs_.Modals->OpenViewAsync(ModalContainer::MainContainer, view, parameter, {}, PageToken()),
        "Unable to open a sample"
    );
}

void TestHarnessPageViewModel::RaiseAnalyticsEvent(const QString& eventUrn) {
    if (eventUrn != LumraOnboardingSuccessPageUrns::PageActivatedUrn)
        return Alert("Support to test this event has not been added yet.");
    pageLoadEventName_ = eventUrn;
    SetPageViewId(QUuid::createUuid());
    TrackPageLoad(Clock::Now(), {});
}

} // namespace Pryx::Logic

#include "moc_TestHarnessPageViewModel.cpp"
