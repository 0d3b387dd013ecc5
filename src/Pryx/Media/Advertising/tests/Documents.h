#pragma once

#include "Platform/Testing/Testing.h"

#include <QFile>

namespace Testing {

inline QByteArray ReadDocument(const QString& name) {
    QFile file(SourceFolderOf(__FILE__) + "/documents/" + name + ".xml");
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << name.toStdString();
    return file.readAll();
}

template <class Items, class Member = std::identity>
QString Joined(const Items& items, Member member = {}) {
    QStringList texts;
    for (const auto& item : items)
        texts += std::invoke(member, item);
    return texts.join(' ');
}

} // namespace Testing
