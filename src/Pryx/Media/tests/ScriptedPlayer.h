/*
 * Stands in for the platform's player beneath the adapter and the controller, so that tests can
 * drive both without sound or picture. Commands end up in Calls, in Subtitles or in plain fields,
 * where tests read them back. Events come only from the test, either through the Report methods or
 * by raising them directly.
 */
#pragma once
// ScriptedPlayer: a player that plays nothing and reports what the test tells it to. It asks its source for
// what a real one would need first.

#include "Platform/Streaming/Player.h"

namespace Testing {

class ScriptedPlayer : public Object, public Streaming::IPlayer {
public:
    void Open(Ref<Streaming::AdaptiveSource> source, std::optional<TimeSpan> start) override;
    void OpenFile(const QUrl& file, TimeSpan start) override;
    void Close() override;
    void Play() override { Calls += "play"; }
    void Pause() override { Calls += "pause"; }
    void Seek(TimeSpan position) override;
    void SelectAudio(qsizetype index) override { Calls += QStringLiteral("audio %1").arg(index); }
    // Kept out of Calls, so choosing subtitles never disturbs a test that looks at the last call.
    // The value -1 means that none are shown.
    void ShowSubtitles(qsizetype index) override { Subtitles = index; }
    // Raises no VolumeChanged. A test that wants the change noticed raises it afterwards.
    void SetVolume(double volume) override { volume_ = volume; }
    void SetMuted(bool muted) override { isMuted_ = muted; }
    void SetRate(double rate) override { rate_ = rate; }

    Streaming::PlayerState State() const override { return state_; }
    bool IsSeeking() const override { return IsJumping; }
    TimeSpan Position() const override { return position_; }
    // Without a source, as after OpenFile or Close, the length is a fixed minute.
    TimeSpan Duration() const override { return source_ ? source_->SeekableRange().End : TimeSpan(60s); }
    QList<Streaming::TimeRange> Buffered() const override { return {{0s, 5s}, {10s, 12s}}; }
    double Volume() const override { return volume_; }
    bool IsMuted() const override { return isMuted_; }
    double Rate() const override { return rate_; }

    // As if the platform had reported it
    void Report(Streaming::PlayerState state);
    void ReportPosition(TimeSpan position);
    void ReportFailure(const Caught& failure) { Failed.Raise({failure}); }

    QStringList Calls;
    qsizetype Subtitles = -1;
    bool IsJumping = false;

private:
    Ref<Streaming::AdaptiveSource> source_;
    Streaming::PlayerState state_ = Streaming::PlayerState::None;
    TimeSpan position_{};
    double volume_ = 1;
    double rate_ = 1;
    bool isMuted_ = false;
};

} // namespace Testing
