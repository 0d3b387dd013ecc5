/*
 * Shows the tab view in a window over canned answers and drives it by keyboard. Answer plays the
 * server, SportPage is the page under the view, and the fixture installs the tile services that
 * the view needs for its reports. One test follows focus and reports across a change of tab; the
 * other checks the words spoken for a message.
 */
#include "Pryx/UI/Collections/NestedCollectionTabView.h"

#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Core/UI/ServiceTable.h"
#include "Pryx/Testing/PageOfRows.h"
#include "Pryx/UI/Common/Appearance.h"

using namespace Testing;
using namespace Pryx;

namespace {
class SportPage : public NestedCollectionViewModelBase {
public:
    using NestedCollectionViewModelBase::NestedCollectionViewModelBase;

protected:
    QString PageLoadEventName() const override { return "Activated"; }
    QString TabSelectedEventName() const override { return "TabSelected"; }
    Task<> LoadAsync(CancellationToken cancellation) override {
        // "clips" is the tab to begin with: the first test finds it focused above the rows,
        // although "news" comes first in the answer.
        co_await LoadNestedCollectionForSlugAndContentClassAsync(
            {"sport", "sport"}, "clips", "Sport", cancellation
        );
        co_await NestedCollectionViewModelBase::LoadAsync(cancellation);
    }
};

// A parent with two tabs; "news" has two rows, "clips" one.
QByteArray Answer(const ContentQuery& query) {
    // A request that names a collection group is for the rows of one tab; one without it is for
    // the parent.
    if (const QString* group = std::get<RestQuery>(query.QueryBuilder).Variables.Find("collectionGroupId"))
        return PageOfRows::Collection(*group == "news" ? 2 : 1);
    const QString tab =
        R"({"type": "StandardCollection", "collectionId": "%1", "collectionGroup": {"collectionGroupId": "%1"},
        "text": {"title": {"full": {"collection": {"default": {"content": "%1"}}}}}})";
    // The arg with two strings fills %1 and %2 in one pass, so text put in for the first is not
    // searched for markers of the second.
    return QString(
               R"({"data": {"Collection": {"containers": [{"style": "tabs", "set": {"setId": "tabs", "items": [%1, %2]}}]}}})"
    )
        .arg(tab.arg("news"), tab.arg("clips"))
        .toUtf8();
}

class Tabs : public QmlTest, protected PageOfRows {
protected:
    void SetUp() override {
        UI::PrepareAppearance(*Window().engine());
        Imports = "import Pryx.UI.Collections\n";
        // The style that Answer gives to the container of the tabs.
        Catalogue.Configuration->Content->ContainerStylesAllowList.Add("tabs");
        Catalogue.Configuration->Analytics->Brisca->IsImpressionEventListeningEnabled = true;
        Api->Answer = Answer;
        const auto services = New<Core::UI::ServiceTable>();
        // The messenger is the one on which the first test listens; with another, its reports
        // would never arrive.
        services->Use(
            New<UI::TileServices>(Services.Page->Messenger, Catalogue.Configuration, Catalogue.Viewer)
        );
        before_ = Core::UI::ApplicationService::Replace(services);
    }
    // The window's content goes first, while the tile services are still installed.
    void TearDown() override {
        QmlTest::TearDown();
        Core::UI::ApplicationService::Replace(before_);
    }

    // Collections comes from the base PageOfRows, which is complete before this member is made.
    const Ref<SportPage> page_ = New<SportPage>(Collections);
    Ref<Core::UI::IApplicationService> before_;
};
} // namespace

TEST_F(Tabs, FocusBeginsInTheRowsAndEachTabIsReportedAsAPage) {
    QSet<QUuid> views;
    const Connection reports =
        Services.Page->Messenger->Register<ContainerViewMessage>([&](const auto& message) {
            // The id leaves out reports about the rows, and the size those in which only one tab
            // was seen. Since views is a set, repeated reports for one page view count once.
            if (message.TileContainer->Id() == "tabs" && message.ItemsViewed.size() == 2)
                views += message.PageViewId;
        });
    // The tabs and rows are loaded before the view gets the page, so the first report comes from
    // trackInitialView and not from a load.
    RunToEnd(page_->InitializeAsync());
    Window().resize(1920, 1080);
    auto& view = dynamic_cast<UI::NestedCollectionTabView&>(
        *Show("NestedCollectionTabView { width: 1920; height: 1080 }")
    );
    view.SetVm(page_.Get());
    Ui::UpdateLayout(&view);
    view.trackInitialView();
    Focus().TryFocus(&view);
    // The rows win over the tabs here because this is the first focus change and the page has
    // content.
    EXPECT_EQ(user_.Focused(), "of 0");
    EXPECT_TRUE(Driver::WaitUntil([&] { return views.size() == 1; }));
    user_.Press(Qt::Key_Up);
    EXPECT_EQ(user_.Focused(), "clips");

    // Left reaches "news" and Return selects it. Its load brings a second PageViewId, and its two
    // rows show that the content changed while focus stayed on the tab.
    user_.Press({Qt::Key_Left, Qt::Key_Return});
    EXPECT_TRUE(Driver::WaitUntil([&] { return views.size() == 2; }));
    EXPECT_EQ(page_->Assets()->Count(), 2);
    EXPECT_EQ(user_.Focused(), "news");
    user_.SavePicture("tabs");
}

// The page is never initialised: the message and its state are set by hand, so no answer is
// needed.
TEST_F(Tabs, WhatARatingHidesIsSaidInWords) {
    const auto badge = New<RichTextBlockImageModel>();
    badge->SetAccessibilityText("Only titles rated PG.");
    page_->SetPconMessagingModel(badge);
    page_->SetPconMessagingState(PconMessaging::ShowPconMessaging);
    auto& view =
        dynamic_cast<UI::NestedCollectionTabView&>(*Show("NestedCollectionTabView { width: 800; height: 600 }"
        ));
    view.SetVm(page_.Get());
    Ui::UpdateLayout(&view);
    Focus().TryFocus(&view);
    ASSERT_TRUE(Focus().GetFocusedElement());
    // Only the end is compared, which leaves open what is spoken before the message.
    EXPECT_TRUE(Focus().GetFocusedElement()->property("spoken").toString().endsWith("Only titles rated PG."));
}
