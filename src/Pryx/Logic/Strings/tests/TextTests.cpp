// The texts themselves: nothing is missing, and each holds what its callers fill.

#include "Platform/Testing/Testing.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>

namespace {

const QString Folder = TEXTS_FOLDER;

struct Key {
    QStringList Needed;  // the placeholders that callers fill
    QStringList Offered; // and those that a text may leave out
};

QByteArray Read(const QString& path) {
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
    return file.readAll();
}

QMap<QString, Key> ReadKeys(const QString& dictionary) {
    QMap<QString, Key> keys;
    for (const QString& line :
         QString::fromUtf8(Read(Folder + dictionary + ".keys")).split('\n', Qt::SkipEmptyParts)) {
        QStringList names = line.split(' ');
        Key& key = keys[names.takeFirst()];
        for (const QString& name : names) {
            if (name.endsWith('?'))
                key.Offered += name.chopped(1);
            else
                key.Needed += name;
        }
    }
    return keys;
}

QStringList PlaceholdersOf(const QString& text) {
    static const QRegularExpression placeholder(R"(\$\{([^}]*)\})");
    QStringList names;
    for (const auto& match : placeholder.globalMatch(text))
        names += match.captured(1);
    names.removeDuplicates();
    return names;
}

const QStringList Dictionaries = [] {
    QStringList names;
    for (const QString& file : QDir(Folder).entryList({"*.keys"}))
        names += file.chopped(5);
    return names;
}();

TEST(Texts, EveryKeyHasAnEnglishText) {
    for (const QString& dictionary : Dictionaries) {
        const Json texts = Json::Parse(Read(Folder + "en/" + dictionary + ".json"));
        const auto keys = ReadKeys(dictionary);
        for (auto key = keys.begin(); key != keys.end(); ++key)
            EXPECT_FALSE(texts[key.key()].ToText().trimmed().isEmpty())
                << dictionary.toStdString() << ' ' << key.key().toStdString();
        EXPECT_FALSE(keys.empty()) << dictionary.toStdString();
    }
}

TEST(Texts, HoldWhatTheirCallersFillInEveryLanguage) {
    for (const QString& language : QDir(Folder).entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        for (const QString& file : QDir(Folder + language).entryList({"*.json"})) {
            const auto keys = ReadKeys(file.chopped(5));
            const Json texts = Json::Parse(Read(Folder + language + '/' + file));
            const Json english = Json::Parse(Read(Folder + "en/" + file));
            for (const Json& text : texts.Members()) {
                EXPECT_FALSE(english[text.Name].IsNull())
                    << language.toStdString() << ' ' << text.Name.toStdString();
                if (!keys.contains(text.Name))
                    continue; // put together at run time
                QStringList found = PlaceholdersOf(text.ToText());
                for (const QString& name : keys[text.Name].Offered)
                    found.removeAll(name);
                QStringList needed = keys[text.Name].Needed;
                found.sort();
                needed.sort();
                EXPECT_EQ(found, needed) << language.toStdString() << ' ' << text.Name.toStdString() << ": "
                                         << text.ToText().toStdString();
            }
        }
    }
}

} // namespace
