/*
 * Supplies sheets to their listeners. Described sources fetch and parse in the background on each
 * property change, while generated ones compute theirs at once; both finish in
 * SetLoadedSpriteSheet.
 */
#include "SpriteSheetSource.h"

namespace Pryx::UI {

Ref<SpriteSheetSource> SpriteSheetSource::TryCreateFromString(const QString& address) {
    // Only the path is examined, so a query after ".json" doesn't matter.
    const QString path = QUrl(address).isValid() ? QUrl(address).path() : QString();
    Ref<DescribedSpriteSheetSource> source;
    if (path.endsWith(".json", Qt::CaseInsensitive))
        source = New<JsonSpriteSheetSource>();
    else if (path.endsWith(".xml", Qt::CaseInsensitive))
        source = New<XmlSpriteSheetSource>();
    if (source)
        source->SetUri(address);
    return source;
}

void SpriteSheetSource::SetLoadedSpriteSheet(SpriteSheet sheet) {
    // Stored before the event, because listeners read the sheet back from the source.
    loaded_ = std::move(sheet);
    SpriteSheetLoaded.Raise();
}

void DescribedSpriteSheetSource::OnPropertyChanged(const QString& /*name*/) {
    // A newer change cancels the load under way, so an outdated result can't replace a later one.
    std::exchange(loading_, CancellationSource()).Cancel();
    Detach(LoadAsync(this, QUrl(Uri()), loading_.Token()), "Unable to load a sprite sheet");
}

static Task<SpriteSheet> ReadAsync(
    QUrl uri, DescribedSpriteSheetSource::Parser parse, CancellationToken cancellation
) {
    const QByteArray description = co_await SpriteSheetHelper::GetUriContentAsync(uri, cancellation);
    co_return co_await OnWorker([=] { return parse(description, uri); });
}

Task<> DescribedSpriteSheetSource::LoadAsync(
    DescribedSpriteSheetSource* source, QUrl uri, CancellationToken cancellation
) {
    // Settle keeps a failure as a value, so that success and failure both pass the turn and the
    // cancellation check below.
    const auto read = co_await Settle(ReadAsync(uri, source->parse_, cancellation));
    co_await NextTurn(); // the maker of the source can listen first
    // The destructor cancels the token; past this point the source is still there to raise its
    // events.
    ThrowIfCancelled(cancellation);
    if (read.Failure)
        source->SpriteSheetFailed.Raise(Caught(read.Failure));
    else
        source->SetLoadedSpriteSheet(co_await read.Work);
}

void GeneratedSpriteSheetSource::OnPropertyChanged(const QString& /*name*/) {
    const QSize image(ImageWidth(), ImageHeight());
    // While a number or the address is missing, the earlier sheet stays and no event is raised.
    if (auto sheet =
            GenerateSpriteSheet(QUrl(ImageUri()), image, {SpriteWidth(), SpriteHeight()}, SpriteCount()))
        SetLoadedSpriteSheet(std::move(*sheet));
}

} // namespace Pryx::UI

#include "moc_SpriteSheetSource.cpp"
