/*
 * Kills writing processes at random moments and checks that a file, a setting and a secret each
 * still hold the complete content of one round. The child writes rounds without end; the parent
 * waits for its first full round, kills it and reads the same folder. Folders are used again, so a
 * later child starts on what a killed one has left.
 */
#include "Platform/System/Machine.h"
#include "Platform/Testing/Child.h"

#include <csignal>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QThread>

using namespace System;
using namespace Testing;

// One letter fills each content, so that a mixture or a part of two shows.
static QByteArray Content(int round) {
    // Round 8 gives 101,000 times 'i'. As 7 and 26 share no factor, length and letter repeat
    // together only after 182 rounds, which is all that IsWhole has to try.
    return QByteArray(100'000 + round % 7 * 1000, char('a' + round % 26));
}

static bool IsWhole(const QByteArray& content) {
    for (int round = 0; round < 7 * 26; ++round)
        if (content == Content(round))
            return true;
    return false;
}

// Writes until it is killed.
TEST(Child, DISABLED_Writes) {
    const QString folder = Child::Argument();
    const Ref<IFolder> files = OpenFolder(folder);
    const Ref<ISecrets> secrets = OpenSecrets(folder, KeyPlace::File);
    const Ref<ISettings> settings = OpenSettings(folder + "/settings.json");
    for (int round = 0;; ++round) {
        const QByteArray content = Content(round);
        settings->Set("text", QString::fromLatin1(content));
        RunToEnd(settings->SaveAsync());
        // Not awaited until the secret is set, so that a kill can fall into both writes at once.
        const Task<> file = files->WriteAsync("file", content);
        RunToEnd(secrets->SetAsync("secret", QString::fromLatin1(content)));
        RunToEnd(file);
        // Only from here on does each place hold something, so the parent must not kill earlier.
        if (round == 0)
            Child::Say("all are written");
    }
}

TEST(Storage, IsWholeAfterEachOfManyKills) {
    constexpr int Kills = 200;
    constexpr int AtOnce = 8;
    const QTemporaryDir folders[AtOnce];
    QSet<QByteArray> seen;
    for (int kills = 0; kills < Kills; kills += AtOnce) {
        std::list<Child> children;
        for (const QTemporaryDir& folder : folders)
            children.emplace_back(folder.path(), "Writes", folder.path());
        for (Child& child : children)
            ASSERT_EQ(child.ReadLine(), "all are written");
        for (Child& child : children) {
            QThread::usleep(QRandomGenerator::global()->bounded(3000));
            child.Signal(SIGKILL);
            EXPECT_EQ(child.WaitForEnd(), -1);
        }
        for (const QTemporaryDir& folder : folders) {
            const AlertLog alerts;
            const QByteArray file = RunToEnd(OpenFolder(folder.path())->ReadAsync("file"));
            const auto text = OpenSettings(folder.filePath("settings.json"))->Get("text").As<QString>();
            const QString secret = RunToEnd(OpenSecrets(folder.path(), KeyPlace::File)->GetAsync("secret"));
            ASSERT_TRUE(IsWhole(file));
            ASSERT_TRUE(text && IsWhole(text->toLatin1()));
            ASSERT_TRUE(IsWhole(secret.toLatin1()));
            ASSERT_TRUE(alerts.Lines.isEmpty());
            seen += file.first(1);
        }
    }
    EXPECT_GT(seen.size(), 3); // the kills came at different moments
}
