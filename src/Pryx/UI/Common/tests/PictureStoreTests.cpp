/*
 * Tests how pictures are fetched, cut, shared, dropped and kept on disk, against a web that
 * answers only when a test lets it. A test serves an answer under a name, gets a picture by its
 * key, settles it and then looks at the list of requests: a name missing there means that memory
 * or disk had the picture. PictureStoreTests works on a store of its own, PictureViews on the
 * shared instance behind the QML views, and KeptPictures makes a new store for each start.
 */
#include "Pryx/UI/Common/PictureStore.h"

#include "Platform/System/Machine.h"
#include "Platform/UiTesting/QmlTest.h"

#include <QBuffer>
#include <QDirIterator>
#include <QTemporaryDir>
#include <sys/stat.h>

namespace Pryx::UI {

namespace {
struct Picture : System::HttpResponse {
    Task<QByteArray> Body(CancellationToken /*cancellation*/) override { co_return Data; }

    QByteArray Data;
};

// Answers each request when the test says so.
struct Web : Object, System::IHttpClient {
    Task<Ref<System::HttpResponse>>
    Send(System::HttpRequest request, CancellationToken cancellation, System::Until /*until*/) override {
        const QString name = request.Url.path().mid(1);
        // The ETag sent along is appended to the name: "a1" means that a was asked for with the
        // ETag 1, plain "a" that none was sent.
        Requests << name + request.Headers.Value("If-None-Match");
        // Looking up the name creates its completion, so request and answer may come in either
        // order. A completion that is set answers later requests too; tests erase it before they
        // serve the name again.
        const auto answer = co_await Wait(Waiting[name].Task(), cancellation);
        answer->Url = request.Url;
        co_return answer;
    }

    void Serve(
        const QString& name,
        QSize size = {64, 64},
        int status = 200,
        const char* format = "PNG",
        const System::HttpHeaders& headers = {}
    ) {
        // The body is a real picture whatever the status, so a 404 must fail because of its
        // status, not its data.
        QImage picture(size, QImage::Format_RGB32);
        picture.fill(Qt::red);
        QBuffer buffer;
        buffer.open(QIODevice::WriteOnly);
        picture.save(&buffer, format);
        const auto answer = New<Picture>();
        answer->Status = status;
        answer->Headers = headers;
        answer->Data = buffer.data();
        Waiting[name].Set(answer);
    }

    std::map<QString, Completion<Ref<System::HttpResponse>>> Waiting;
    QStringList Requests;
};

class PictureStoreTests : public testing::Test {
protected:
    // By default the key wants 32 × 16 while 64 × 64 is served, so the store has to change both
    // size and shape.
    static PictureKey Key(const QString& name, QSize size = {32, 16}) {
        return {QUrl("http://pictures/" + name), size};
    }

    static void Settle(const Ref<StoredPicture>& picture) {
        // Wait only while there is neither image nor failure: for a settled picture, the next
        // change might never come.
        if (picture->Image().isNull() && !picture->Failure())
            RunToEnd(picture->Changed.Next());
    }

    const Ref<Web> web_ = New<Web>();
    const Ref<PictureStore> store_ = New<PictureStore>(web_);
};

class PictureViews : public Testing::QmlTest {
protected:
    PictureViews() {
        Imports = "import Pryx.UI.Common\n";
        // Machine and store instance belong to the whole process, so the destructor has to undo
        // both changes.
        System::Machine::Current().Http = web_;
        PictureStore::Instance().Room = 0; // but for the last one
    }

    ~PictureViews() override {
        PictureStore::Instance().Room = room_;
        System::Machine::Current().Http = {};
    }

    // All pictures are red, and as wide.
    bool AreDrawn(int count) {
        // The first grab makes the window draw, the turn lets waiting work run, and the second
        // grab shows the result. The views are 20 wide, so their middles lie at x = 10, 30 and 50.
        Window().grabWindow();
        RunToEnd(NextTurn());
        const QImage drawn = Window().grabWindow();
        bool areDrawn = true;
        for (int i = 0; i < count; ++i)
            areDrawn &= drawn.pixelColor((20 * i) + 10, 10) == Qt::red;
        return areDrawn;
    }

    const Ref<Web> web_ = New<Web>();
    // Initialised before the constructor's body sets the room to 0, so it holds the value to
    // restore.
    const qint64 room_ = PictureStore::Instance().Room;
};
} // namespace

TEST_F(PictureViews, WhatTheWindowDrawsNeedsNoImage) {
    web_->Serve("a");
    web_->Serve("b");
    Show("Row { Repeater { model: ['a', 'b', '']; PictureView { objectName: index; width: 20; height: 20; "
         "source: modelData ? 'http://pictures/' + modelData : '' } } }");
    ASSERT_TRUE(Testing::Driver::WaitUntil([this] { return AreDrawn(2); }));
    // The third view had no source until now. It must show a from what the window already draws,
    // without a third request.
    Find("2")->setProperty("source", QUrl("http://pictures/a"));
    EXPECT_TRUE(AreDrawn(3));
    EXPECT_EQ(web_->Requests, QStringList({"a", "b"}));

    // The window loses all that it had. Of one picture there is an image.
    QQuickItem* row = Find("0")->parentItem();
    // Outside the window the row loses its textures. Back in it, a and b are both needed, but the
    // requests only grow from two to three, as one of them still has its image.
    row->setParentItem(nullptr);
    Window().grabWindow();
    row->setParentItem(Window().contentItem());
    EXPECT_TRUE(Testing::Driver::WaitUntil([this] { return AreDrawn(3); }));
    EXPECT_EQ(web_->Requests.size(), 3);
}

TEST_F(PictureViews, OnlyTheLackOfAnExpectedOneIsAnAlert) {
    const Testing::AlertLog alerts;
    web_->Serve("optional", {64, 64}, 404);
    web_->Serve("expected", {64, 64}, 404);
    Show("Row { Repeater { model: ['optional', 'expected']; PictureView { objectName: modelData; width: 20; "
         "height: 20; source: 'http://pictures/' + modelData; isExpected: modelData === 'expected' } } }");
    // Both must be missing before the alerts are counted, or a wrong one for the optional picture
    // could come too late to be seen.
    for (const char* name : {"optional", "expected"})
        ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return Find(name)->property("isMissing").toBool(); }));
    ASSERT_EQ(alerts.Lines.size(), 1);
    EXPECT_TRUE(alerts.Lines[0].startsWith("GetImageSourceAsync|")) << alerts.Lines[0].toStdString();
}

TEST_F(PictureStoreTests, FetchesOnceAndAnswersAtOnceLater) {
    web_->Serve("a");
    // A bare pointer, which keeps nothing alive: after the block only the store can still hold the
    // picture.
    const void* before = nullptr;
    {
        const auto picture = store_->Get(Key("a"));
        EXPECT_EQ(picture, store_->Get(Key("a")));
        Settle(picture);
        EXPECT_EQ(picture->Image().size(), QSize(32, 16));
        before = picture.Get();
    }
    const auto again = store_->Get(Key("a"));
    EXPECT_EQ(again.Get(), before);
    EXPECT_FALSE(again->Image().isNull());
    EXPECT_EQ(web_->Requests, QStringList("a"));
}

TEST_F(PictureStoreTests, WhatNobodyWantsAnyMoreMakesRoomForTheNearest) {
    std::vector<Ref<StoredPicture>> first;
    // Eight requests without an answer take up all that the store fetches at a time, so far and
    // near have to wait.
    for (int i = 0; i < 8; ++i)
        first.push_back(store_->Get(Key(QString("early%1").arg(i))));
    const auto far = store_->Get(Key("far"));
    far->Distance = [] { return 900.0; };
    const auto near = store_->Get(Key("near"));
    RunToEnd(NextTurn());
    EXPECT_EQ(web_->Requests.size(), 8);

    // Letting go of one picture frees one place. It goes to near, though far was asked for
    // earlier, because far is 900 away; far follows when near is done.
    first.erase(first.begin() + 3);
    web_->Serve("near");
    Settle(near);
    EXPECT_EQ(web_->Requests.mid(8), QStringList({"near", "far"}));
}

TEST_F(PictureStoreTests, KeepsNoMoreThanItsRoom) {
    // Room for two pictures of 32 × 16 at 4 bytes a pixel, 4096 bytes. The third pushes out a, the
    // oldest: b then needs no request, but a makes the fourth.
    store_->Room = 2 * 32 * 16 * 4;
    for (const char* name : {"a", "b", "c"}) {
        web_->Serve(name);
        Settle(store_->Get(Key(name)));
    }
    store_->Get(Key("b"));
    RunToEnd(NextTurn());
    EXPECT_EQ(web_->Requests.size(), 3);
    const auto oldest = store_->Get(Key("a"));
    Settle(oldest);
    EXPECT_EQ(web_->Requests.size(), 4);
}

TEST_F(PictureStoreTests, WhatCameInPartOrNotAtAllComesLater) {
    // With the clock standing still, the store tries again only when the test advances the time.
    Clock::Freeze(Clock::Now());
    web_->Serve("away", {64, 64}, 503);
    web_->Serve("half", {640, 640}, 200, "JPEG");
    // Half a JPEG can still decode, with its lower part missing, so the store must notice the cut
    // and not take it for a whole picture.
    auto& half = static_cast<Picture&>(*RunToEnd(web_->Waiting["half"].Task())).Data;
    half.truncate(half.size() / 2);
    for (const char* name : {"away", "half"}) {
        const auto picture = store_->Get(Key(name));
        Settle(picture);
        EXPECT_TRUE(picture->Failure()) << name;
        // The old answer has to go, or the second try would get it again.
        web_->Waiting.erase(name);
        web_->Serve(name);
        Clock::Advance(3s);
        // No new Get is needed: the picture that failed is the one that receives the image.
        RunToEnd(picture->Changed.Next());
        EXPECT_FALSE(picture->Failure()) << name;
        EXPECT_FALSE(picture->Image().isNull()) << name;
    }
    Clock::Thaw();
}

TEST_F(PictureStoreTests, ARefusedPictureFailsAndIsAskedForAnew) {
    web_->Serve("a", {64, 64}, 404);
    const auto refused = store_->Get(Key("a"));
    Settle(refused);
    EXPECT_TRUE(refused->Failure());

    // The refused picture is still held here, yet Get must not hand out its old failure; Settle
    // would return at once and the check below would fail.
    web_->Waiting.clear();
    web_->Serve("a");
    const auto picture = store_->Get(Key("a"));
    Settle(picture);
    EXPECT_FALSE(picture->Failure());
}

namespace {
class KeptPictures : public PictureStoreTests {
protected:
    // Each test gets a cache folder, so files of one test are not found by another.
    KeptPictures() { System::Machine::Current().Cache = System::MakeFolder(); }
    ~KeptPictures() override {
        System::Machine::Current().Cache = {};
        Clock::Thaw();
    }

    void Serve(const char* name, int status, const System::HttpHeaders& headers) {
        web_->Waiting.erase(name);
        web_->Serve(name, {64, 64}, status, "PNG", headers);
    }

    // What is asked for by a later start.
    QStringList Start(const char* name, bool isAnew = false) {
        web_->Requests.clear();
        PictureKey key = Key(name);
        key.IsAnew = isAnew;
        // A new store has nothing in memory, so a start without requests was served from the disk.
        // The test keeps no reference to the store; the picture has to arrive all the same.
        const auto picture = New<PictureStore>(web_)->Get(key);
        Settle(picture);
        EXPECT_FALSE(picture->Image().isNull()) << name;
        // Without this wait, the next start could look for the file before a worker has written
        // it.
        QThreadPool::globalInstance()->waitForDone(); // it is kept
        return web_->Requests;
    }

    const QStringList nothing_;
};
} // namespace

TEST_F(KeptPictures, AreTakenFromTheDiskAsLongAsTheirServiceAllows) {
    Clock::Freeze(Clock::Now());
    Serve("a", 200, {{"Cache-Control", "public, max-age=60"}, {"ETag", "1"}});
    EXPECT_EQ(Start("a"), QStringList("a"));
    EXPECT_EQ(Start("a"), nothing_);
    // Asked for anew, a picture is fetched though it is still fresh, and without its ETag.
    EXPECT_EQ(Start("a", true), QStringList("a"));

    // One second past the 60 allowed, so the store asks with the ETag. The 304 grants 60 seconds
    // more, and the old ETag stays valid although this answer names none.
    Clock::Advance(61s);
    Serve("a", 304, {{"Cache-Control", "max-age=60"}});
    EXPECT_EQ(Start("a"), QStringList("a1"));
    EXPECT_EQ(Start("a"), nothing_);
    Clock::Advance(61s);
    // Without a max-age the new picture is kept but is stale at once, so the next start asks with
    // ETag 2.
    Serve("a", 200, {{"ETag", "2"}});
    EXPECT_EQ(Start("a"), QStringList("a1"));
    EXPECT_EQ(Start("a"), QStringList("a2"));
}

TEST_F(KeptPictures, MayOnlyBeWhatTheirServiceSaysSo) {
    Clock::Freeze(Clock::Now());
    const QByteArray soon =
        QLocale::c()
            .toString(QDateTime::currentDateTimeUtc().addDays(1), "ddd, dd MMM yyyy hh:mm:ss")
            .toLatin1();
    // An Age of 60 uses up a max-age of 60. Vary: Accept-Encoding does no harm, but Vary: Cookie
    // prevents keeping. An Expires that is no date counts as past.
    const struct {
        System::HttpHeaders Headers;
        bool IsKept;
    } cases[] = {
        {{}, false},
        {{{"Cache-Control", "max-age=60, no-store"}}, false},
        {{{"Cache-Control", "no-cache, max-age=60"}}, false},
        {{{"Cache-Control", "max-age=60"}, {"Age", "60"}}, false},
        {{{"Cache-Control", "max-age=60"}, {"Vary", "Cookie"}}, false},
        {{{"Cache-Control", "max-age=60"}, {"Vary", "Accept-Encoding"}}, true},
        {{{"Expires", soon + " GMT"}}, true},
        {{{"Expires", "0"}}, false},
    };
    for (int i = 0; const auto& [headers, isKept] : cases) {
        const QByteArray name = QByteArray::number(i++);
        Serve(name, 200, headers);
        // The first start may fill the cache; the second shows by its requests whether it did.
        // Each case has its own name, so none finds the file of another.
        Start(name);
        EXPECT_EQ(Start(name).isEmpty(), isKept) << name.toStdString();
    }
}

TEST_F(KeptPictures, AreFetchedAnewWhenTheirFileIsDamaged) {
    Serve("a", 200, {{"Cache-Control", "max-age=60"}});
    Start("a");
    QDirIterator files(
        System::Machine::Current().Cache->PathOf("Pictures"), QDir::Files, QDirIterator::Subdirectories
    );
    QFile file(files.next());
    // The shortened file must be noticed and replaced: one request, then none.
    ASSERT_TRUE(file.resize(file.size() - 20));
    EXPECT_EQ(Start("a"), QStringList("a"));
    EXPECT_EQ(Start("a"), nothing_);

    ASSERT_TRUE(file.resize(20 << 20)); // read whole, such a file could fill the memory
    // This answer may not be kept, so b leaves no file. Its start is there to clear away the
    // oversized one of a.
    Serve("b", 200, {});
    EXPECT_EQ(Start("b"), QStringList("b"));
    EXPECT_FALSE(file.exists());
    // Opening a pipe for reading blocks until somebody writes, so the store must look at the kind
    // of file first, or this start would hang.
    ASSERT_EQ(mkfifo(QFile::encodeName(file.fileName()), S_IRUSR | S_IWUSR), 0);
    EXPECT_EQ(Start("a"), QStringList("a"));
    EXPECT_EQ(Start("a"), nothing_);
}

TEST_F(KeptPictures, AreNeitherReadNorWrittenElsewhere) {
    const QTemporaryDir elsewhere;
    // The link is in place before the first start, so the store finds it where its own folder
    // should be.
    QFile::link(elsewhere.path(), System::Machine::Current().Cache->PathOf("Pictures"));
    Serve("a", 200, {{"Cache-Control", "max-age=60"}});
    Start("a");
    EXPECT_TRUE(QDir(elsewhere.path()).isEmpty());
}

} // namespace Pryx::UI
