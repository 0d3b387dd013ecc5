#include "PlainWindow.h"
#include "Platform/System/Machine.h"
#include "Pryx/Testing/LocalCatalogue.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Tiles/CarouselListView.h"
#include "Pryx/UI/Tiles/ContainerLayoutListView.h"

#include <QFile>

using Testing::Driver;

namespace Bench {

namespace {
// Knows how much work each frame was.
class TimedView : public QQuickView {
public:
    TimedView() {
        Pryx::UI::PrepareAppearance(*engine());
        resize(1920, 1080);
        Ui::FocusManager::Instance().Attach(this);
        show();
    }

    QQuickItem* Show(const QByteArray& qml) {
        QQmlComponent component(engine());
        component.setData("import QtQuick\nimport Pryx.UI.Common\nimport Pryx.UI.Tiles\n" + qml, {});
        auto* item = qobject_cast<QQuickItem*>(component.create());
        if (!item)
            throw InvalidOperation(component.errorString());
        item->setParentItem(contentItem());
        item->setParent(contentItem());
        item->setSize(size());
        return item;
    }

    void ForgetFrames() { frames_.clear(); }
    double SlowestOfHundred() {
        std::ranges::sort(frames_);
        return frames_.empty() ? 0 : frames_[frames_.size() * 99 / 100];
    }

protected:
    bool event(QEvent* event) override {
        if (event->type() != QEvent::UpdateRequest)
            return QQuickView::event(event);
        const double before = BusyTime();
        const bool result = QQuickView::event(event);
        frames_.push_back(BusyTime() - before);
        return result;
    }

private:
    std::vector<double> frames_;
};

// With the rows of home.
class HomeView : public TimedView {
public:
    HomeView() {
        System::Machine::Current().Http = System::MakeHttpClient();
        catalogue_.emplace(New<Pryx::Logic::LocalApi>());
        catalogue_->Configuration->Content->IsOnlyAllowListedContentClassesEnabled = false;
        rows_->Reset(catalogue_->RowsOf("home"));
        page_ = Show(R"(Rectangle {
            color: Theme.background
            ScaledLayout { anchors.fill: parent; ContainerLayoutListView { objectName: "List"; anchors.fill: parent } }
        })");
        Rows().SetItems(rows_.Get());
        Driver::Wait(1s);
    }
    ~HomeView() override {
        delete page_;
        Driver::Wait(100ms);
    }

    Pryx::UI::ContainerLayoutListView& Rows() const {
        return *page_->findChild<Pryx::UI::ContainerLayoutListView*>("List");
    }

private:
    std::optional<Pryx::Logic::LocalCatalogue> catalogue_;
    Ref<Ui::ObservableList<Pryx::Logic::ContentAssetContainer>> rows_ =
        New<Ui::ObservableList<Pryx::Logic::ContentAssetContainer>>();
    QQuickItem* page_ = nullptr;
};

double Megabytes() {
    QFile memory("/proc/self/statm");
    memory.open(QIODevice::ReadOnly);
    return memory.readAll().split(' ')[1].toDouble() * 4096 / (1 << 20);
}

struct Walk {
    std::vector<double> Keys; // from the press to the moved focus
    double Frame = 0;
    double Memory = 0;
};

// Through 15 rows and 300 tiles, as fast as a held key goes.
Walk WalkThroughHome() {
    constexpr int Rows = 15;
    constexpr int TilesPerRow = 20;
    constexpr TimeSpan KeyRepeat = 33ms;
    Walk walk;
    HomeView view;
    const Driver user(view);
    const auto press = [&](Qt::Key key) {
        view.requestActivate();
        const QQuickItem* before = Ui::FocusManager::Instance().GetFocusedElement();
        const double time = Milliseconds([&] { user.Press(key); });
        if (Ui::FocusManager::Instance().GetFocusedElement() != before)
            walk.Keys.push_back(time);
        Driver::Wait(KeyRepeat);
    };
    user.Press({Qt::Key_Tab, Qt::Key_Down});
    for (int row = 0; row < Rows; ++row) {
        for (int tile = 1; tile < TilesPerRow; ++tile)
            press(row % 2 == 0 ? Qt::Key_Right : Qt::Key_Left);
        press(Qt::Key_Down);
    }
    walk.Frame = view.SlowestOfHundred();
    walk.Memory = Megabytes();
    return walk;
}

// Once round, to titles whose pictures are not there yet.
double HeroFrames() {
    HomeView view;
    auto& hero = dynamic_cast<Pryx::UI::CarouselListView&>(*view.Rows().RowPanel()->ContainerFromIndex(0));
    view.ForgetFrames();
    for (int title = 1; title < hero.Count(); ++title) {
        hero.goToNextItem();
        Driver::Wait(1200ms);
    }
    return view.SlowestOfHundred();
}

// The same number of pictures, moved by Qt Quick alone.
double PlainFrames() {
    TimedView view;
    view.Show(R"(Flow {
        spacing: 24
        NumberAnimation on x { from: 0; to: 1000; duration: 1500 }
        Repeater { model: 24; Image { width: 320; height: 180; source: "image://icons/shadow" } }
    })");
    Driver::Wait(1600ms);
    return view.SlowestOfHundred();
}
} // namespace

void MeasureTiles() {
    const double before = Megabytes();
    Walk walk = WalkThroughHome();
    std::ranges::sort(walk.Keys);
    PlainWindow pair(TwoItems);
    Compare({
        .Name = "300 tiles by keys: press to moved focus",
        .Unit = "ms",
        .Ours = [&] { return walk.Keys[walk.Keys.size() / 2]; },
        .Baseline = "two items with KeyNavigation",
        .Theirs = MovesOfFocus(pair.Window(), Qt::Key_Right, Qt::Key_Left),
        .AtMost = 1,
    });
    Compare({
        .Name = "300 tiles by keys: 99% of frames",
        .Unit = "ms",
        .Ours = [&] { return walk.Frame; },
        .Baseline = "24 plain pictures that move",
        .Theirs = PlainFrames,
        .AtMost = 8,
        .Samples = 1,
    });
    Compare({
        .Name = "300 tiles by keys: memory",
        .Unit = "MB",
        .Ours = [&] { return walk.Memory; },
        .Baseline = "before, with the service",
        .Theirs = [&] { return before; },
        .AtMost = 220,
        .Samples = 1,
    });
    Compare({
        .Name = "a hero changes while pictures load: 99% of frames",
        .Unit = "ms",
        .Ours = HeroFrames,
        .AtMost = 16,
        .Samples = 1,
    });
}

} // namespace Bench
