/*
 * Plays a film through the adaptive picture feed over a simulated line and scores the picture that
 * a viewer would get. ChangingLine answers with files and lets each body take as long as the line
 * needs, while Watch moves the frozen clock on by hand and keeps account of what is loaded, seen
 * and stalled. Carried gives the mean speed of the same line to compare with.
 */
#include "Figures.h"
#include "Platform/Streaming/PictureFeed.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QFile>
#include <QScopeGuard>

namespace Bench {

namespace {
constexpr double Megabit = 1e6;
constexpr TimeSpan Length = 300s;
// The index is the variant's number in the addresses: Ladder[3] belongs to 3.m3u8. ReadFile takes
// that number from a single character, so there can be at most ten.
constexpr double Ladder[]{0.3, 0.8, 1.6, 3, 5, 8}; // Mbit/s

double LineAt(TimeSpan time) { // good, bad for 100 s, and good again
    return time >= 100s && time < 200s ? 0.9 : 6;
}

// Its time is the clock's, which stands still while anything else is at work: so the same always comes out.
class ChangingLine : public Object, public System::IHttpClient {
public:
    Task<Ref<System::HttpResponse>> Send(System::HttpRequest request, CancellationToken, System::Until)
        override {
        co_return New<Answer>(Ref(this), ReadFile(request.Url.fileName()));
    }

    // How many bodies are on the line now. Watch moves the clock while this is above 0.
    int Busy = 0;

private:
    class Answer final : public System::HttpResponse {
    public:
        Answer(Ref<ChangingLine> line, QByteArray body) : line_(line), body_(body) { Status = 200; }

        Task<QByteArray> Body(CancellationToken cancellation) override {
            constexpr TimeSpan Step = 10ms;
            ++line_->Busy;
            // Counts down however the coroutine ends, else Watch would go on as if something were
            // still loading.
            const auto done = qScopeGuard([line = line_] { --line->Busy; });
            for (double bits = double(body_.size()) * 8; bits > 0;) {
                // The speed is asked anew at each step, so a body feels a change midway. At 6
                // Mbit/s a step carries 60,000 bits: a segment of 1,500,000 bytes, or 12,000,000
                // bits, takes 200 steps, which is 2 s.
                bits -= LineAt(Clock::Elapsed() - line_->start_) * Megabit * ToSeconds(Step);
                co_await Delay(Step, cancellation);
            }
            co_return body_;
        }

    private:
        Ref<ChangingLine> line_;
        QByteArray body_;
    };

    // "3.m3u8" and "3-17.ts": the segment of a small picture, filled up to the size of its variant.
    static QByteArray ReadFile(const QString& name) {
        QFile file(QStringLiteral(LINE_FOLDER "/film-") + name.section(u'-', -1));
        if (name.endsWith(".m3u8"))
            file.setFileName(LINE_FOLDER "/film.m3u8");
        if (!file.open(QFile::ReadOnly))
            throw KeyNotFound();
        QByteArray data = file.readAll();
        const int variant = name.left(1).toInt();
        // Puts the variant into the segment names, "film-17.ts" becoming "3-17.ts" in playlist 3,
        // so that a later request for a segment tells which size it must have.
        if (name.endsWith(".m3u8"))
            return data.replace("\nfilm-", '\n' + QByteArray::number(variant) + '-');
        const QByteArray emptyPacket = QByteArray::fromHex("471fff10").leftJustified(188, '\xff');
        // For variant 3 this is 3,000,000 * 4 / 8 = 1,500,000 bytes. Only whole packets of 188
        // bytes are added, so the size may fall short by less than one packet.
        const qsizetype wanted = qsizetype(Ladder[variant] * Megabit * 4 / 8);
        return data + emptyPacket.repeated((wanted - data.size()) / emptyPacket.size());
    }

    // Taken when the line is made, after Watch has frozen the clock, so LineAt counts from the
    // start of the viewing.
    TimeSpan start_ = Clock::Elapsed();
};

// A viewer of the film: Mbit/s on the screen, less 8 for each second without a picture.
double Watch() {
    constexpr TimeSpan Step = 10ms;
    constexpr TimeSpan Ahead = 34s; // which the player takes
    Clock::Freeze(Clock::Now());
    const auto thaw = qScopeGuard([] { Clock::Thaw(); });
    const auto line = New<ChangingLine>();
    const auto context = New<Streaming::FeedContext>(line);
    QList<Streaming::Variant> variants;
    for (int i = 0; i < int(std::size(Ladder)); ++i)
        variants += {QUrl(QStringLiteral("http://line/%1.m3u8").arg(i)), quint32(Ladder[i] * Megabit)};
    const auto feed = New<Streaming::PictureFeed>(context, variants, std::nullopt);

    TimeSpan loaded{};
    TimeSpan seen{};
    TimeSpan stalled{};
    // One step of the simulated time, which goes either to what is seen or, when nothing loaded is
    // left, to the stall. The wait for the first segment therefore counts as a stall too.
    const auto pass = [&] {
        Clock::Advance(Step);
        (seen < loaded ? seen : stalled) += Step;
        if (loaded > 0s)
            context->PlayerHas = loaded - seen;
    };
    const auto finish = [&](const auto& task) {
        // Measures real time, which goes on while Clock is frozen. With no body on the line, 200
        // ms without a step must pass before the clock is moved.
        QElapsedTimer silence; // then no worker is at it, but a timer
        for (silence.start(); !task.IsCompleted(); QCoreApplication::processEvents())
            if (line->Busy > 0 || silence.hasExpired(200)) {
                pass();
                silence.restart();
            }
        RunToEnd(task);
    };
    finish(feed->OpenAsync());
    double shown = 0;
    // The loop goes over a copy, so it holds even if loading changes the timeline; the bandwidth
    // is looked up in the timeline itself once the segment is there.
    for (const Streaming::Slot& slot : QList(feed->Timeline().Slots())) {
        while (loaded - seen > Ahead)
            pass();
        finish(feed->GetSegmentAsync(slot.Sequence, {}));
        loaded = slot.End();
        shown += feed->Timeline().FindSlot(slot.Sequence)->Bandwidth / Megabit * ToSeconds(slot.Duration);
    }
    feed->Close();
    // With 1200 Mbit shown and 5 s stalled this gives (1200 - 40) / 300, about 3.87.
    return (shown - 8 * ToSeconds(stalled)) / ToSeconds(Length);
}

double Carried() {
    double sum = 0;
    for (TimeSpan time{}; time < Length; time += 1s)
        sum += LineAt(time);
    return sum / ToSeconds(Length);
}
} // namespace

// Carried comes to (200 * 6 + 100 * 0.9) / 300 = 4.3, so the limit of 0.7 asks for about 3 Mbit/s.
void MeasureLine() {
    Compare({
        .Name = "picture on a line that falls",
        .Unit = "Mbit/s",
        .Ours = Watch,
        .Baseline = "all that the line carries",
        .Theirs = Carried,
        .AtLeastTimes = 0.7,
        .Samples = 1,
    });
}

} // namespace Bench
