// The small parts of the engine.
#include "LocalService/Server/Server.h"
#include "Platform/Streaming/Player.h"
#include "Platform/Streaming/tests/Origin.h"
#include "Platform/System/Certificates.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/FetchAndCache.h"
#include "Pryx/Media/MediaFailures.h"
#include "Pryx/Media/ProgressiveDownloadStream.h"
#include "Pryx/Media/Protection/ProtectionManager.h"

using namespace Pryx::Media;
using namespace Testing;

// The helper lambda sends every failure through the same Create overload, so the cases differ only
// in failure type, code and whether playback had started.
TEST(MediaFailedException, SaysWhatSupportNeeds) {
    // The failure is taken by value with its own type: the copy can be given a code, and
    // make_exception_ptr stores a MediaNetworkFailure as such instead of cutting it down to a base
    // class.
    auto message = [](auto failure, quint32 code, bool hasStarted) {
        failure.Code = code;
        return MediaFailedException::Create(
            Streaming::PlaybackFailed{std::make_exception_ptr(failure)}, hasStarted
        );
    };
    using namespace Streaming;
    // GeneralCode adds nothing to the text, while the codes below appear in it as an HRESULT.
    const auto plain = message(MediaNetworkFailure(), Failure::GeneralCode, true);
    EXPECT_EQ(plain.Message, "Details: A network error occurred.");
    EXPECT_FALSE(plain.DrmErrorType);

    // One code has two meanings, told apart by hasStarted: before the start 0xC00D7159 is Hdcp
    // with the prefix VSF, after it IncidentalHdcp with VPF.
    const auto early = message(MediaFailure(), 0xC00D7159, false);
    EXPECT_EQ(early.DrmErrorType, DrmErrorType::Hdcp);
    EXPECT_TRUE(early.Message.startsWith(
        "Details: (Exception from HRESULT: 0xC00D7159) The error is unknown. VSF - DRM OPL: The policies"
    ));
    const auto late = message(MediaFailure(), 0xC00D7159, true);
    EXPECT_EQ(late.DrmErrorType, DrmErrorType::IncidentalHdcp);
    EXPECT_TRUE(late.Message.contains("VPF - Incidental DRM OPL: "));

    EXPECT_EQ(message(MediaFailure(), 0x8004A000, true).DrmErrorType, DrmErrorType::Other);
    // A code does not make a DRM error by itself: 0x80070005 is printed, yet DrmErrorType stays
    // empty.
    const auto other = message(MediaNotSupported(), 0x80070005, true);
    EXPECT_FALSE(other.DrmErrorType);
    EXPECT_EQ(
        other.Message, "Details: (Exception from HRESULT: 0x80070005) The media type is not supported."
    );
    EXPECT_EQ(
        MediaFailedException::Create(DrmErrorType::SecurityLevel, "SecurityLevelViolation", "Why", false)
            .Message,
        "Details: VSF - DRM SEC: SecurityLevelViolation: Why"
    );
}

// Both lists grow by one entry for each fetch, so an index names a fetch: 0 is the shared one, 1
// the refresh that fails, 2 the refresh that is given up.
TEST(FetchAndCache, CallersShareAFetchAndLeaveItOneByOne) {
    QList<Completion<int>> fetches;
    QList<CancellationToken> tokens;
    // The fetch hands out a task that ends only when the test sets, fails or cancels its
    // Completion, which fixes the order of events without any waiting.
    const auto cache = New<FetchAndCache<int>>([&](CancellationToken token) {
        fetches += Completion<int>();
        tokens += token;
        return fetches.last().Task();
    });
    const CancellationSource impatient;
    const auto first = cache->GetValueAsync(false, impatient.Token());
    // The caller asks for a refresh, yet joins the fetch that is already running; the count of 1
    // at the end of this part proves it.
    const auto second = cache->GetValueAsync(true, {});
    impatient.Cancel();
    EXPECT_TRUE(first.Failure());
    // One caller has left but the second still waits, so the fetch must not be told to stop.
    EXPECT_FALSE(tokens[0].stop_requested());
    fetches[0].Set(1);
    EXPECT_EQ(RunToEnd(second), 1);
    EXPECT_EQ(RunToEnd(cache->GetValueAsync(false, {})), 1);
    EXPECT_EQ(fetches.size(), 1);

    // A refresh that fails or is given up leaves the value.
    const auto failing = cache->GetValueAsync(true, {});
    fetches[1].Fail(TimeoutFailure());
    EXPECT_TRUE(Throws<TimeoutFailure>(failing));
    const CancellationSource only;
    const auto abandoned = cache->GetValueAsync(true, only.Token());
    only.Cancel();
    // Here the caller that leaves was the last one, so the stop does reach the fetch.
    EXPECT_TRUE(tokens[2].stop_requested());
    EXPECT_TRUE(abandoned.Failure());
    // Nothing in the test listens to the token, so the fetch has to be ended by hand before the
    // cache is asked again.
    fetches[2].Cancel();
    EXPECT_EQ(RunToEnd(cache->GetValueAsync(false, {})), 1);
}

TEST(ProtectionManager, AsksUntilTheMachineHasMadeUpItsMind) {
    using namespace Protection;
    struct Machine : Object, IProtectionCapabilities {
        ProtectionCapabilityResult IsTypeSupported(const QString&, const QString&) override {
            // The count goes up before it is compared: with UndecidedFor at 2, questions one and
            // two get Maybe and the third gets Probably.
            return ++Questions > UndecidedFor ? ProtectionCapabilityResult::Probably
                                              : ProtectionCapabilityResult::Maybe;
        }
        int UndecidedFor = 0;
        int Questions = 0;
    };
    // The third case stays undecided longer than anyone asks: one question at once and 30 more at
    // half-second steps make 31, and then the answer is NotSupported.
    struct {
        int UndecidedFor;
        ProtectionCapabilityResult Result;
        int Questions;
    } cases[] = {
        {0, ProtectionCapabilityResult::Probably, 1},
        {2, ProtectionCapabilityResult::Probably, 3},
        {1000, ProtectionCapabilityResult::NotSupported, 31}, // 15 s, twice a second
    };
    for (auto& [undecidedFor, result, questions] : cases) {
        const FrozenClock clock;
        const auto machine = New<Machine>();
        machine->UndecidedFor = undecidedFor;
        const auto manager = New<ProtectionManager>(ProtectionCapabilityQuery(), machine);
        const auto answer = manager->GetProtectionCapabilityResultAsync(false, {});
        // Time is moved by hand, so the 15 s cost nothing; a case that is decided early just
        // leaves the rest unused.
        Clock::Advance(15s);
        EXPECT_EQ(RunToEnd(answer), result);
        // The count is compared after this second call, so a kept NotSupported must not start
        // another round of questions either.
        RunToEnd(manager->GetProtectionCapabilityResultAsync(false, {})); // kept
        EXPECT_EQ(machine->Questions, questions);
    }
}

TEST(ProgressiveDownloadStream, ReadsAnywhereAndDownloadsNothingTwice) {
    struct Input : Object, IInputStream {
        Task<QByteArray> ReadAsync(qint64 count, CancellationToken) override {
            // Near the end left returns fewer bytes than asked for, and then none, which is how
            // this input says that it is over.
            const QByteArray read = Rest.left(count);
            Rest.remove(0, count);
            co_return read;
        }
        QByteArray Rest = "0123456789";
    };
    const auto input = New<Input>();
    // The 10 is the length the stream is told, and Seek is measured against it: 10 is allowed and
    // reads nothing, 11 throws.
    const auto stream = New<ProgressiveDownloadStream>(input, 10);
    auto read = [&](qint64 count) { return RunToEnd(stream->ReadAsync(count)); };
    EXPECT_EQ(read(3), "012");
    EXPECT_EQ(read(2), "34"); // goes on where it was
    stream->Seek(1);
    EXPECT_EQ(read(3), "123");
    // Five bytes were taken from the input before the jump back to 1, and reading 1 to 3 again
    // must come from what was kept, so Rest still begins at 5.
    EXPECT_EQ(input->Rest, "56789");
    // A jump ahead goes past bytes not yet downloaded; from 8 only two of the five bytes asked for
    // exist.
    stream->Seek(8);
    EXPECT_EQ(read(5), "89");
    stream->Seek(10);
    EXPECT_EQ(read(1), "");
    EXPECT_THROW(stream->Seek(11), InvalidOperation);

    // The length says 20 but the input ends after 10. Seek(15) believes the length, so the failure
    // shows only when reading.
    const auto shorter = New<ProgressiveDownloadStream>(New<Input>(), 20);
    shorter->Seek(15);
    EXPECT_TRUE(Throws<InvalidOperation>(shorter->ReadAsync(1)));
}

// FFmpeg would take gigabytes for them.
TEST(ProgressiveDownloadStream, AFilmThatClaimsMoreThanItHoldsIsRefused) {
    // The lengths are given outright because the literals hold zero bytes, at which QByteArray
    // would otherwise stop.
    const QByteArray sizes("\0\0\0\x14stsz\0\0\0\0\0\0\0\1\4\0\0\0", 20); // 64 million samples of a byte
    const QByteArray film = QByteArray("\0\0\0\x1Cmoov", 8) + sizes;
    const auto origin = New<Origin>();
    // The same 20 bytes stand in mdat here, where they are only content, so the check must not
    // refuse them wherever they turn up.
    origin->Files["honest.mp4"] = QByteArray("\0\0\0\x1Cmdat", 8) + sizes;
    // The film starts with the honest box, so the claim has to be found behind another box and not
    // just at the very beginning.
    origin->Files["film.mp4"] = origin->Files["honest.mp4"] + film;
    // Opening is run to its end inside the lambda while the read is returned unfinished, so the
    // refusal is expected from ReadAsync.
    const auto read = [&](const QString& path) {
        const auto stream =
            RunToEnd(ProgressiveDownloadStream::OpenAsync(System::MakeHttpClient(), origin->Url(path), {}));
        return stream->ReadAsync(100);
    };
    EXPECT_EQ(RunToEnd(read("honest.mp4")), origin->Files["honest.mp4"]);
    EXPECT_TRUE(Throws<Streaming::MediaNotSupported>(read("film.mp4")));
}

TEST(ProgressiveDownloadStream, PlaysFromOneRequestHoweverOneSeeks) {
    const auto origin = New<Origin>();
    const auto open = [&](const QString& path) {
        return ProgressiveDownloadStream::OpenAsync(System::MakeHttpClient(), origin->Url(path), {});
    };
    const auto player = New<Streaming::Player>(Streaming::Player::WithoutOutput());
    player->OpenStream(RunToEnd(open("ts/2-003.ts")));
    RunToEnd(Wait(player->Opened.Next(), {}, 15s));
    // The first target lies ahead and the second behind it, so both directions are tried on the
    // same stream.
    for (const TimeSpan target : {3500ms, 500ms}) {
        player->Seek(target);
        RunToEnd(Wait(player->SeekCompleted.Next(), {}, 15s));
    }
    // This is counted before the missing file is opened, since that would be another request to
    // the same origin.
    EXPECT_EQ(origin->Requests.size(), 1);
    // Settle turns the failure into a value, so its type and IsTransient can both be looked at.
    const auto missing = RunToEnd(Settle(open("none.mp4")));
    EXPECT_TRUE(missing.Failed<Streaming::MediaRefused>() && !missing.Failure->IsTransient);
}

// Clips come straight from the service, and libmpv has an idea of its own of whom to trust.
TEST(Clips, ComeFromAServiceWithAnAuthorityOfItsOwn) {
    const auto service = New<LocalService::Server>();
    service->Routes.Add({.Method = "GET", .Path = "/clip.ts"}, [](const LocalService::Request&) {
        LocalService::Answer clip(200);
        clip.Type = "video/mp2t";
        clip.Body = Origin::ReadFile("ts/0-000.ts");
        return clip;
    });
    const auto player = New<Streaming::Player>(Streaming::Player::WithoutOutput());
    bool hasOpened = false;
    bool hasFailed = false;
    player->Opened.Connect(player.Get(), [&] { hasOpened = true; });
    player->Failed.Connect(player.Get(), [&] { hasFailed = true; });
    // The same player first meets the service without its authority and must fail, then with it
    // and must open, so the authority has to count for files opened after it was set.
    for (const QByteArray& authority : {QByteArray(), service->Certificate.Public}) {
        System::SetAdditionalAuthority(authority);
        // Both flags are cleared before opening, or the failure of the first pass would end the
        // wait of the second.
        hasOpened = hasFailed = false;
        player->OpenFile(QUrl(service->SecureOrigin() + "/clip.ts"));
        ASSERT_TRUE(WaitUntil([&] { return hasOpened || hasFailed; }));
        EXPECT_EQ(hasOpened, !authority.isEmpty());
    }
    // The setting belongs to no player and outlives this test, so it is put back for whatever runs
    // next.
    System::SetAdditionalAuthority({});
}
