#include "CharacterGroups.h"

namespace Pryx::Core {

QStringList IndexLetters(const QLocale& language) {
    static const QHash<QLocale::Language, QString> others{
        {QLocale::Croatian, "ČĆĐŠŽ"},
        {QLocale::Czech, "ČŘŠŽ"},
        {QLocale::Danish, "ÆØÅ"},
        {QLocale::Finnish, "ÅÄÖ"},
        {QLocale::Hungarian, "ÖÜ"},
        {QLocale::Icelandic, "ÁÐÉÍÓÚÝÞÆÖ"},
        {QLocale::NorwegianBokmal, "ÆØÅ"},
        {QLocale::Polish, "ĄĆĘŁŃÓŚŹŻ"},
        {QLocale::Romanian, "ĂÂÎȘȚ"},
        {QLocale::Slovak, "ÄČÔŠŽ"},
        {QLocale::Spanish, "Ñ"},
        {QLocale::Swedish, "ÅÄÖ"},
        {QLocale::Turkish, "ÇĞİÖŞÜ"},
    };
    QStringList letters;
    for (const QChar letter : "ABCDEFGHIJKLMNOPQRSTUVWXYZ" + others.value(language.language()))
        letters += letter;
    std::ranges::sort(letters, QCollator(language));
    return letters;
}

} // namespace Pryx::Core
