/*
 * Builds one large JSON text in memory and measures how many megabytes of it are read per second,
 * first into typed records, then into a bare tree. The records name their fields once for both
 * directions: MakeAnswer fills them and writes them with ToJson, and the timed work reads that
 * text back with FromJson. The text is made before either comparison, so no sample holds its
 * making and both read the same bytes.
 */
#include "Figures.h"

#include <QJsonDocument>

namespace Bench {

namespace {
struct Picture : RecordOf<Picture> {
    QString Url;
    int Width = 0;
    int Height = 0;

    RECORD(FIELD(Url, "url"), FIELD(Width, "masterWidth"), FIELD(Height, "masterHeight"))
};

struct Video : RecordOf<Video> {
    QString Id;
    QString Title;
    QString Description;
    std::optional<TimeSpan> Runtime;
    std::optional<DateTime> Added;
    double Rating = 0;
    bool IsNew = false;
    List<QString> Genres;
    Dict<Ref<Picture>> Pictures;

    RECORD(
        FIELD(Id, "contentId"),
        FIELD(Title, "title"),
        FIELD(Description, "description"),
        FIELD(Runtime, "runtimeMillis", Millis),
        FIELD(Added, "added"),
        FIELD(Rating, "rating"),
        FIELD(IsNew, "isNew"),
        FIELD(Genres, "genres"),
        FIELD(Pictures, "images")
    )
};

struct Answer : RecordOf<Answer> {
    List<Ref<Video>> Videos;

    RECORD(FIELD(Videos, "videos"))
};

QByteArray MakeAnswer() {
    const auto answer = New<Answer>();
    for (int i = 0; i < 3000; ++i) {
        const auto video = New<Video>();
        // Random, so the text differs from run to run, but an id without braces is 36 characters
        // long each time, which keeps the size steady.
        video->Id = QUuid::createUuid().toString(QUuid::WithoutBraces);
        video->Title = QStringLiteral("The %1th film").arg(i);
        video->Description =
            "A keeper of a lighthouse finds a letter that is older than the sea. “Come home,” it says.";
        // From 90 to 149 minutes: i = 59 gives 149, and i = 60 starts again at 90.
        video->Runtime = std::chrono::minutes(90 + i % 60);
        video->Added = DateTime::FromUnix(std::chrono::hours(24 * i));
        // The remainder is taken first and then divided as a double, so i = 87 gives 37 / 10.0 =
        // 3.7; the range is 0.0 to 4.9.
        video->Rating = i % 50 / 10.0;
        video->Genres = {"Drama", "Mystery"};
        for (const char* kind : {"tile", "hero"}) {
            const auto picture = New<Picture>();
            picture->Url = QStringLiteral("https://images.example.com/%1/%2").arg(i).arg(kind);
            picture->Width = 1920;
            picture->Height = 1080;
            video->Pictures[kind] = picture;
        }
        answer->Videos.Add(video);
    }
    return ToJson(*answer).Write();
}
} // namespace

void MeasureData() {
    const QByteArray text = MakeAnswer();
    // Bytes / 1e6 over milliseconds / 1e3: 2,000,000 bytes read in 10 ms are 2 / 0.01 = 200 MB/s.
    // The results are temporaries inside the timed work, so freeing them counts too.
    const auto speed = [&](const std::function<void()>& read) {
        return double(text.size()) / 1e6 / (Milliseconds(read) / 1e3);
    };
    Compare({
        .Name = "JSON to records",
        .Unit = "MB/s",
        .Ours = [&] { return speed([&] { FromJson<Answer>(Json::Parse(text)); }); },
        .Baseline = "QJsonDocument, tree only",
        .Theirs = [&] { return speed([&] { QJsonDocument::fromJson(text); }); },
    });
    Compare({
        .Name = "JSON to a tree",
        .Unit = "MB/s",
        .Ours = [&] { return speed([&] { Json::Parse(text); }); },
        .Baseline = "QJsonDocument",
        .Theirs = [&] { return speed([&] { QJsonDocument::fromJson(text); }); },
    });
}

} // namespace Bench
