#pragma once
// Where a SpritePlayer gets its sheet from: a description in JSON or XML, or the numbers of a grid.
//     SpritePlayer { source: JsonSpriteSheetSource { uri: "Assets/Confetti.json" } }

#include "Platform/Ui/ViewModel.h"
#include "SpriteSheet.h"

namespace Pryx::UI {

class SpriteSheetSource : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    static Ref<SpriteSheetSource> TryCreateFromString(const QString& address
    ); // by its extension; else absent

    Event<> SpriteSheetLoaded;
    Event<Caught> SpriteSheetFailed;

    const std::optional<SpriteSheet>& LoadedSpriteSheet() const { return loaded_; } // the last good one

protected:
    void SetLoadedSpriteSheet(SpriteSheet sheet);

private:
    std::optional<SpriteSheet> loaded_;
};

class DescribedSpriteSheetSource : public Pryx::UI::SpriteSheetSource {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, Uri, uri) // as a URL, QML would resolve it against its own file

public:
    using Parser = SpriteSheet (*)(const QByteArray& description, const QUrl& uri);

    explicit DescribedSpriteSheetSource(Parser parse) : parse_(parse) {}
    ~DescribedSpriteSheetSource() override { loading_.Cancel(); }

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    // Does not keep the source, which QML may own.
    static Task<> LoadAsync(DescribedSpriteSheetSource* source, QUrl uri, CancellationToken cancellation);

    Parser parse_;
    CancellationSource loading_;
};

class JsonSpriteSheetSource : public Pryx::UI::DescribedSpriteSheetSource {
    Q_OBJECT
    QML_ELEMENT

public:
    JsonSpriteSheetSource() : DescribedSpriteSheetSource(ParseJsonSpriteSheet) {}
};

class XmlSpriteSheetSource : public Pryx::UI::DescribedSpriteSheetSource {
    Q_OBJECT
    QML_ELEMENT

public:
    XmlSpriteSheetSource() : DescribedSpriteSheetSource(ParseXmlSpriteSheet) {}
};

class GeneratedSpriteSheetSource : public Pryx::UI::SpriteSheetSource {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QString, ImageUri, imageUri)
    PROPERTY(int, ImageWidth, imageWidth, 0)
    PROPERTY(int, ImageHeight, imageHeight, 0)
    PROPERTY(int, SpriteWidth, spriteWidth, 0)
    PROPERTY(int, SpriteHeight, spriteHeight, 0)
    PROPERTY(int, SpriteCount, spriteCount, 0)

protected:
    void OnPropertyChanged(const QString& name) override;
};

} // namespace Pryx::UI
