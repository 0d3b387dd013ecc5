/*
 * Records commands and holds state that moves only when told to. A command that opens, closes or
 * seeks stores its outcome at once and adds a line to Calls, but raises no event. Tests then play
 * the platform's part through the Report methods, which store the new value before raising the
 * event, so that handlers already read it.
 */
#include "ScriptedPlayer.h"

namespace Testing {

void ScriptedPlayer::Open(Ref<Streaming::AdaptiveSource> source, std::optional<TimeSpan> start) {
    source_ = source;
    position_ = start.value_or(TimeSpan());
    state_ = Streaming::PlayerState::Opening;
    // A start of 25 seconds gives "open at 25", no start gives plain "open".
    Calls += start ? QStringLiteral("open at %1").arg(ToSeconds(*start)) : "open";
    Detach(Settle(source->PrepareAsync()), "Unable to prepare");
}

void ScriptedPlayer::OpenFile(const QUrl& file, TimeSpan start) {
    source_ = nullptr;
    position_ = start;
    state_ = Streaming::PlayerState::Opening;
    Calls += "open file " + file.fileName();
}

void ScriptedPlayer::Close() {
    source_ = nullptr;
    position_ = {};
    state_ = Streaming::PlayerState::None;
    Calls += "close";
}

void ScriptedPlayer::Seek(TimeSpan position) {
    position_ = position;
    Calls += QStringLiteral("seek %1").arg(ToSeconds(position));
}

void ScriptedPlayer::Report(Streaming::PlayerState state) {
    state_ = state;
    StateChanged.Raise();
}

void ScriptedPlayer::ReportPosition(TimeSpan position) {
    position_ = position;
    PositionChanged.Raise();
}

} // namespace Testing
