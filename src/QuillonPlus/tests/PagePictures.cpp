#include "ApplicationTest.h"
#include "Pryx/Config/ResourceLoader.h"
#include "Pryx/Logic/Common/NavigationService.h"

using namespace Pryx::Logic;

namespace {
struct Form {
    const char* Name;
    QSize Window;
    System::DeviceFamily Family;
    const char* Language;
};

constexpr auto Desktop = System::DeviceFamily::Desktop;
constexpr auto TenFoot = System::DeviceFamily::TenFoot;
const Form Forms[]{
    {"desktop", {1920, 1080}, Desktop, "en"},
    {"small", {1000, 640}, Desktop, "en"},
    {"tenfoot", {1920, 1080}, TenFoot, "en"},
    {"german", {1920, 1080}, TenFoot, "de"},
};

void PrintTo(const Form& form, std::ostream* out) {
    *out << form.Name;
}
} // namespace

// For looking at: ./pictures takes them.
class PagePictures : public ApplicationTest, public testing::WithParamInterface<Form> {
protected:
    void Save(const QString& page) { user_->SavePicture(QString(GetParam().Name) + '-' + page); }
};

TEST_P(PagePictures, OfRows) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    System::Machine::Current().Device.Family = GetParam().Family;
    Start();
    app_->Services().Resolve<Pryx::Config::ApplicationLanguages>()->SetPrimaryLanguageOverride(
        GetParam().Language
    );
    app_->Window().resize(GetParam().Window);
    Testing::Driver::Wait(2s);
    Save("home");
    for (int row = 1; row <= 4; ++row) {
        user_->Press({Qt::Key_Down, Qt::Key_Right});
        Save("home-" + QString::number(row));
    }
    for (int i = 0; i < 6; ++i)
        user_->Press(Qt::Key_Left);
    Save("menu");
    user_->Press(Qt::Key_Right);

    const auto navigation = app_->Services().Resolve<INavigationService>();
    navigation->NavigateToPage(NavigationPage::WatchlistPage);
    Save("watchlist");
    const auto collection = New<CollectionNavigation>();
    collection->Slug = "the-sea-the-sea";
    collection->ContentClass = "editorial";
    navigation->NavigateToPage(NavigationPage::CollectionPage, collection);
    Save("collection");
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    Save("collection-scrolled");
}

INSTANTIATE_TEST_SUITE_P(, PagePictures, testing::ValuesIn(Forms));
