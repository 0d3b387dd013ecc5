#include "Remuxer.h"

#include "Libav.h"
#include "MediaFailure.h"

#include <cmath>
#include <cstring>
#include <memory>
#include <span>

namespace Streaming {

namespace {
using Packet = std::unique_ptr<AVPacket, void (*)(AVPacket*)>;

Packet MakePacket() {
    return Packet(av_packet_alloc(), [](AVPacket* packet) { av_packet_free(&packet); });
}

int64_t InUnits(TimeSpan span, AVRational unit) {
    return std::llround(ToSeconds(span) * unit.den / unit.num);
}

// A segment in memory, taken apart by libavformat.
class Input {
public:
    explicit Input(const QByteArray& segment) : segment_(segment) {
        constexpr int BufferSize = 64 * 1024;
        auto* buffer = static_cast<uint8_t*>(av_malloc(BufferSize));
        io_ = avio_alloc_context(buffer, BufferSize, 0, this, &Input::Read, nullptr, nullptr);
        context_ = avformat_alloc_context();
        context_->pb = io_;
        // The sound must be known, or its packets lack timestamps. Pictures would be decoded only to be
        // described: at 1080p for 0.1 s, longer than all the rest takes.
        context_->codec_whitelist = av_strdup("aac,aac_fixed,ac3,ac3_fixed,eac3,mp2,mp2float,mp3,mp3float");
        const bool opened =
            avformat_open_input(&context_, nullptr, nullptr, nullptr) >= 0; // else it frees the context
        if (opened && avformat_find_stream_info(context_, nullptr) >= 0)
            ReadPackets();
        if (packets_.empty() || std::abs(ToSeconds(firstTimestamp_)) > LatestTimestamp) {
            Close();
            throw MediaNotSupported("The segment's format is unknown.");
        }
    }

    Input(const Input&) = delete;
    Input& operator=(const Input&) = delete;
    ~Input() { Close(); }

    TimeSpan FirstTimestamp() const { return firstTimestamp_; }
    std::span<AVStream*> Streams() const { return {context_->streams, context_->nb_streams}; }
    const std::vector<Packet>& Packets() const { return packets_; } // of picture and sound

    static bool IsWanted(const AVStream* stream) {
        const AVMediaType kind = stream->codecpar->codec_type;
        return kind == AVMEDIA_TYPE_VIDEO || kind == AVMEDIA_TYPE_AUDIO;
    }

private:
    static constexpr double LatestTimestamp = 1e9;

    void ReadPackets() {
        double first = std::numeric_limits<double>::max();
        for (Packet packet = MakePacket(); av_read_frame(context_, packet.get()) >= 0;
             packet = MakePacket()) {
            const AVStream* stream = context_->streams[packet->stream_index];
            if (!IsWanted(stream))
                continue;
            if (packet->pts != AV_NOPTS_VALUE)
                first = std::min(first, double(packet->pts) * stream->time_base.num / stream->time_base.den);
            packets_.push_back(std::move(packet));
        }
        if (first > LatestTimestamp)
            packets_.clear();
        else
            firstTimestamp_ = FromSeconds(std::max(first, -2 * LatestTimestamp));
    }

    static int Read(void* input, uint8_t* target, int size) {
        auto* self = static_cast<Input*>(input);
        const qsizetype count = std::min<qsizetype>(size, self->segment_.size() - self->position_);
        if (count <= 0)
            return AVERROR_EOF;
        std::memcpy(target, self->segment_.constData() + self->position_, count);
        self->position_ += count;
        return int(count);
    }

    void Close() {
        packets_.clear();
        avformat_close_input(&context_);
        av_freep(&io_->buffer);
        avio_context_free(&io_);
    }

    const QByteArray& segment_;
    qsizetype position_ = 0;
    AVIOContext* io_ = nullptr;
    AVFormatContext* context_ = nullptr;
    std::vector<Packet> packets_;
    TimeSpan firstTimestamp_{};
};

// An MPEG-TS segment being written to memory. Each kind of stream has the same identifier in every segment.
class Output {
public:
    enum StreamId { VideoId = 0x100, AudioId = 0x101, LeadInId = 0x102 };

    Output() {
        avformat_alloc_output_context2(&context_, nullptr, "mpegts", nullptr);
        avio_open_dyn_buf(&context_->pb);
        context_->avoid_negative_ts = AVFMT_AVOID_NEG_TS_DISABLED;
        av_opt_set(context_->priv_data, "mpegts_copyts", "1", 0);
        av_opt_set(context_->priv_data, "mpegts_flags", "initial_discontinuity", 0);
    }

    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;
    ~Output() {
        if (context_->pb)
            TakeData();
        avformat_free_context(context_);
    }

    AVStream* AddStream(const AVCodecParameters* codec) {
        AVStream* stream = avformat_new_stream(context_, nullptr);
        avcodec_parameters_copy(stream->codecpar, codec);
        stream->codecpar->codec_tag = 0;
        // Asked for, but not written: the stream itself has them.
        if (codec->width == 0)
            stream->codecpar->width = stream->codecpar->height = 16;
        if (codec->sample_rate == 0)
            stream->codecpar->sample_rate = 48'000;
        stream->id = codec->codec_type == AVMEDIA_TYPE_VIDEO ? VideoId : AudioId;
        return stream;
    }

    AVStream* AddLeadInStream() {
        AVStream* stream = avformat_new_stream(context_, nullptr);
        stream->codecpar->codec_type = AVMEDIA_TYPE_DATA;
        stream->codecpar->codec_id = AV_CODEC_ID_TIMED_ID3;
        stream->id = LeadInId;
        return stream;
    }

    void Begin() {
        if (avformat_write_header(context_, nullptr) < 0)
            throw MediaNotSupported("The segment's codecs do not fit into MPEG-TS.");
    }

    void Write(AVPacket* packet) { av_interleaved_write_frame(context_, packet); }

    void WriteLeadIn(const AVStream* stream, TimeSpan time) {
        Packet packet = MakePacket();
        av_new_packet(packet.get(), 1);
        packet->data[0] = 0;
        packet->stream_index = stream->index;
        packet->pts = packet->dts = InUnits(time, stream->time_base);
        av_write_frame(context_, packet.get()); // at once: interleaving would hold it back
    }

    QByteArray Finish() {
        av_write_trailer(context_);
        return TakeData();
    }

private:
    QByteArray TakeData() {
        uint8_t* bytes = nullptr;
        const int size = avio_close_dyn_buf(std::exchange(context_->pb, nullptr), &bytes);
        QByteArray data(reinterpret_cast<char*>(bytes), size);
        av_free(bytes);
        return data;
    }

    AVFormatContext* context_ = nullptr;
};

// The shift, moved by whole turns of the 33-bit timestamps that may have passed since it was measured.
TimeSpan CorrectWrap(TimeSpan shift, TimeSpan wanted) {
    constexpr double Turn = double(1LL << 33) / 90'000;
    const double turns = std::round(ToSeconds(wanted - shift) / Turn);
    return shift + FromSeconds(turns * Turn);
}

// A damaged segment may hold any number.
int64_t Add(int64_t timestamp, int64_t offset) {
    return int64_t(uint64_t(timestamp) + uint64_t(offset));
}

void MoveTo(AVPacket* packet, AVStream* from, AVStream* to, TimeSpan shift) {
    const int64_t offset = InUnits(shift, from->time_base);
    if (packet->pts != AV_NOPTS_VALUE)
        packet->pts = Add(packet->pts, offset);
    if (packet->dts != AV_NOPTS_VALUE)
        packet->dts = Add(packet->dts, offset);
    av_packet_rescale_ts(packet, from->time_base, to->time_base);
    packet->stream_index = to->index;
    packet->pos = -1;
}
} // namespace

RemuxedSegment Remux(const QByteArray& segment, const RemuxOptions& options) {
    Input input(segment);
    Output output;
    std::vector<AVStream*> targets; // by the index of the input's stream; null for what is left out
    for (const AVStream* stream : input.Streams())
        targets.push_back(Input::IsWanted(stream) ? output.AddStream(stream->codecpar) : nullptr);
    const AVStream* leadIn = options.IsFirst ? output.AddLeadInStream() : nullptr;
    output.Begin();
    if (leadIn)
        output.WriteLeadIn(leadIn, TimestampOfStart + options.Start - LeadIn);

    const TimeSpan measured = options.Start - input.FirstTimestamp();
    const TimeSpan shift = options.Shift ? CorrectWrap(*options.Shift, measured) : measured;
    for (const Packet& packet : input.Packets()) {
        const int index = packet->stream_index;
        MoveTo(packet.get(), input.Streams()[index], targets[index], TimestampOfStart + shift);
        output.Write(packet.get());
    }
    return {output.Finish(), shift};
}

} // namespace Streaming
