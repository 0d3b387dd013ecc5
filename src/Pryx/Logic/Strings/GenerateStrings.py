#!/usr/bin/env python3
"""Write the getters of all texts from the key lists.

    GenerateStrings.py LISTS OUTPUT

Each list in LISTS names the keys of one dictionary, a line each, followed by what callers fill in: a text has
${name} for each of these names, but may leave out those with a question mark. A getter is named like its key, with "+" written "plus" and "-" written "_". OUTPUT receives:

    StringKeys.h, .cpp  what the string services have for C++
    StringsInQml.h      what QML reads, one singleton per dictionary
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

KEYS_H = """#pragma once
#include "Pryx/Logic/Strings/StringService.h"

namespace Pryx::Logic {
"""

KEYS_CPP = """#include "StringKeys.h"

namespace Pryx::Logic {
"""

QML_H = """#pragma once
#include "Pryx/Logic/Strings/StringsForQml.h"

namespace Pryx::Logic {
"""


def read_keys(path):
    keys = [line.split()[0] for line in path.read_text(encoding="utf-8").splitlines() if line.strip()]
    names = [key.replace("+", "plus").replace("-", "_") for key in keys]
    if len(set(names)) != len(names):
        sys.exit(f"{path}: a key stands there twice")
    return list(zip(names, keys))


def write(path, text):
    """Leave an unchanged file alone, so that nothing is compiled anew."""
    if not path.exists() or path.read_text(encoding="utf-8") != text:
        path.write_text(text, encoding="utf-8")


def main(lists, output):
    header, source, qml = [KEYS_H], [KEYS_CPP], [QML_H]
    for file, name, qml_name in DICTIONARIES:
        keys = read_keys(lists / f"{file}.keys")

        header.append(f"\nclass {name}Keys : public IStringService {{\npublic:\n")
        header += [f"    QString {getter}() const;\n" for getter, _ in keys]
        header.append("};\n")

        source += [
            f'QString {name}Keys::{getter}() const {{ return GetResource(QStringLiteral("{key}")); }}\n'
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

    output.mkdir(parents=True, exist_ok=True)
    for file, lines in [("StringKeys.h", header), ("StringKeys.cpp", source), ("StringsInQml.h", qml)]:
        write(output / file, "".join(lines) + "\n} // namespace Pryx::Logic\n")


if __name__ == "__main__":
    main(pathlib.Path(sys.argv[1]), pathlib.Path(sys.argv[2]))
