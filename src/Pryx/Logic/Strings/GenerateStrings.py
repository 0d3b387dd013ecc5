#!/usr/bin/env python3
"""Write the getters of all texts from the key lists.

    GenerateStrings.py LISTS OUTPUT

Each list in LISTS names the keys of one dictionary, a line each, followed by what callers fill in: a text has
${name} for each of these names, but may leave out those with a question mark. A getter is named like its key, with "+" written "plus" and "-" written "_". OUTPUT receives:

    AppStrings.h …    the string service of each dictionary, for C++
    AllStrings.h      includes them, for those who make or compare them
    Strings.cpp       the getters of all
    StringsInQml.h    what QML reads, one singleton per dictionary
"""
import pathlib
import sys

# The list, the name in C++, the name in QML.
DICTIONARIES = [
    ("Resources", "App", "Strings"),
    ("AccessibilityResources", "Accessibility", "AccessibilityStrings"),
    ("DecorationsResources", "Decorations", "DecorationsStrings"),
    ("DrevikResources", "Drevik", "DrevikStrings"),
    ("MediaResources", "Media", "MediaStrings"),
    ("OffDeviceResources", "OffDevice", "OffDeviceStrings"),
    ("PaywallResources", "Paywall", "PaywallStrings"),
    ("PconResources", "Pcon", "PconStrings"),
    ("SdkErrorsResources", "SdkErrors", "SdkErrorsStrings"),
    ("SubscriptionsResources", "Subscriptions", "SubscriptionsStrings"),
]
WITH_EXTRAS = ["Accessibility", "Paywall", "Pcon"]  # see StringService.h

STRINGS_H = """#pragma once
#include "Pryx/Logic/Strings/StringService.h"

namespace Pryx::Logic {
"""

STRINGS_CPP = """#include "AllStrings.h"

namespace Pryx::Logic {
"""

QML_H = """#pragma once
#include "Pryx/Logic/Strings/StringsForQml.h"

namespace Pryx::Logic {
"""

END = "\n} // namespace Pryx::Logic\n"


def read_keys(path):
    keys = [line.split()[0] for line in path.read_text(encoding="utf-8").splitlines() if line.strip()]
    names = [key.replace("+", "plus").replace("-", "_") for key in keys]
    if len(set(names)) != len(names):
        sys.exit(f"{path}: a key stands there twice")
    return list(zip(names, keys))


def write(path, lines):
    """Leave an unchanged file alone, so that nothing is compiled anew."""
    text = "".join(lines)
    if not path.exists() or path.read_text(encoding="utf-8") != text:
        path.write_text(text, encoding="utf-8")


def main(lists, output):
    output.mkdir(parents=True, exist_ok=True)
    source, qml = [STRINGS_CPP], [QML_H]
    for file, name, qml_name in DICTIONARIES:
        keys = read_keys(lists / f"{file}.keys")

        base = f"I{name}Extras" if name in WITH_EXTRAS else "IStringService"
        header = [STRINGS_H, f"\nclass I{name}StringService : public {base} {{\npublic:\n"]
        header += [f"    QString {getter}() const;\n" for getter, _ in keys]
        header.append(f"}};\nusing {name}Keys = I{name}StringService;\n")
        write(output / f"{name}Strings.h", [*header, END])

        source += [
            f'QString I{name}StringService::{getter}() const {{ return GetResource(QStringLiteral("{key}")); }}\n'
            for getter, key in keys
        ]

        qml.append(f"\nclass {name}StringsInQml : public Pryx::Logic::StringsForQml {{\n    Q_OBJECT\n")
        qml.append(f"    QML_NAMED_ELEMENT({qml_name})\n    QML_SINGLETON\n")
        qml += [f"    Q_PROPERTY(QString {getter} READ {getter} NOTIFY changed FINAL)\n" for getter, _ in keys]
        qml.append(f"\npublic:\n    {name}StringsInQml() : StringsForQml(&StringServices::{name}) {{}}\n")
        qml.append(f"    static {name}StringsInQml* create(QQmlEngine*, QJSEngine*) ")
        qml.append(f"{{ return new {name}StringsInQml; }}\n\nprivate:\n")
        qml += [f'    QString {getter}() const {{ return Get(QStringLiteral("{key}")); }}\n' for getter, key in keys]
        qml.append("};\n")

    includes = [f'#include "Pryx/Logic/Strings/{name}Strings.h"\n' for _, name, _ in DICTIONARIES]
    write(output / "AllStrings.h", ["#pragma once\n", *includes])
    write(output / "Strings.cpp", [*source, END])
    write(output / "StringsInQml.h", [*qml, END])


if __name__ == "__main__":
    main(pathlib.Path(sys.argv[1]), pathlib.Path(sys.argv[2]))
