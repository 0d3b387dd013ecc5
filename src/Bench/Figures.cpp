/*
 * Takes the samples of a figure, prints the medians and remembers whether a limit was missed.
 * Compare passes over figures that the command line does not ask for, and hands the medians to
 * Limits, which both words the limits and sets hasMissed. That flag is shared by all figures and
 * never goes back to false, so HasMissedALimit tells the whole only after the last Compare.
 */
#include "Figures.h"

#include <ctime>
#include <QCoreApplication>
#include <QElapsedTimer>

namespace Bench {

static bool hasMissed = false;

bool HasMissedALimit() {
    return hasMissed;
}

// Sorts its own copy. Of 15 samples it takes index 7, the middle; of an even number, the upper of
// the two in the middle. There must be at least one.
static double Median(std::vector<double> samples) {
    std::ranges::sort(samples);
    return samples[samples.size() / 2];
}

static QString Limits(const Figure& figure, double ours, double times) {
    QStringList texts;
    // A value equal to its limit passes. The unrounded value is judged, so 120.4 ms against 120 is
    // missed although it prints as 120.
    const auto add = [&](std::optional<double> limit, double value, const QString& unit) {
        hasMissed |= limit && value > *limit;
        if (limit)
            texts +=
                QStringLiteral("at most %1 %2%3").arg(*limit).arg(unit, value > *limit ? ": MISSED" : "");
    };
    add(figure.AtMost, ours, figure.Unit);
    add(figure.AtMostTimes, times, "times");
    if (const auto least = figure.AtLeastTimes) {
        hasMissed |= times < *least;
        texts += QStringLiteral("at least %1 times%2").arg(*least).arg(times < *least ? ": MISSED" : "");
    }
    return texts.join(", ");
}

double BusyTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

void Compare(const Figure& figure) {
    const QStringList wanted = QCoreApplication::arguments().mid(1);
    // The words are joined to one phrase: "title art" finds a name with just these words side by
    // side, "art title" does not.
    if (!wanted.isEmpty() && !figure.Name.contains(wanted.join(u' '), Qt::CaseInsensitive))
        return;
    std::vector<double> ours;
    std::vector<double> theirs;
    for (int i = 0; i < figure.Samples; ++i) {
        ours.push_back(figure.Ours());
        if (figure.Theirs)
            theirs.push_back(figure.Theirs());
    }
    const double our = Median(ours);
    // Without a baseline the ratio is passed as 0, so only AtMost has a meaning here.
    if (!figure.Theirs) {
        printf(
            "%-38s %7.0f %s   %s\n",
            qUtf8Printable(figure.Name),
            our,
            qUtf8Printable(figure.Unit),
            qUtf8Printable(Limits(figure, our, 0))
        );
        fflush(stdout);
        return;
    }
    const double their = Median(theirs);
    const auto number = [&](double value) {
        return QStringLiteral("%1 %2").arg(value, 0, 'f', value < 10 ? 2 : 0).arg(figure.Unit);
    };
    printf(
        "%-38s %10s   %-28s %10s   %5.2f times   %s\n",
        qUtf8Printable(figure.Name),
        qUtf8Printable(number(our)),
        qUtf8Printable(figure.Baseline),
        qUtf8Printable(number(their)),
        our / their,
        qUtf8Printable(Limits(figure, our, our / their))
    );
    fflush(stdout);
}

double Milliseconds(const std::function<void()>& work) {
    QElapsedTimer clock;
    clock.start();
    work();
    return double(clock.nsecsElapsed()) / 1e6;
}

} // namespace Bench
