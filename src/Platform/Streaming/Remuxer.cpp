#include "Remuxer.h"

#include "Libav.h"
#include "MediaFailure.h"
#include "SampleCounts.h"

#include <bit>
#include <cmath>
#include <cstring>
#include <memory>
#include <QtEndian>
#include <span>

namespace Streaming {

namespace {
constexpr double TicksPerSecond = 90'000;
constexpr quint64 TicksPerTurn = 1ULL << 33;

using Packet = std::unique_ptr<AVPacket, void (*)(AVPacket*)>;

Packet MakePacket() {
    return Packet(av_packet_alloc(), [](AVPacket* packet) { av_packet_free(&packet); });
}

int64_t InUnits(TimeSpan span, AVRational unit) {
    return std::llround(ToSeconds(span) * unit.den / unit.num);
}

// Other codecs would be written into MPEG-TS without a complaint, and be lost there.
bool FitsTransportStream(AVCodecID codec) {
    constexpr AVCodecID Fitting[] = {
        AV_CODEC_ID_H264,
        AV_CODEC_ID_HEVC,
        AV_CODEC_ID_MPEG2VIDEO,
        AV_CODEC_ID_MPEG4,
        AV_CODEC_ID_AAC,
        AV_CODEC_ID_AAC_LATM,
        AV_CODEC_ID_AC3,
        AV_CODEC_ID_EAC3,
        AV_CODEC_ID_MP2,
        AV_CODEC_ID_MP3,
        AV_CODEC_ID_OPUS,
    };
    return std::ranges::find(Fitting, codec) != std::end(Fitting);
}

bool IsTransportStream(const QByteArray& segment) {
    constexpr qsizetype PacketSize = 188;
    constexpr char PacketBegins = 0x47;
    return segment.size() > PacketSize && segment[0] == PacketBegins && segment[PacketSize] == PacketBegins;
}

// Sound without a container begins with a frame of AAC, MP3 or AC-3, mostly behind an ID3 tag.
bool IsPackedSound(QByteArrayView segment) {
    constexpr qsizetype HeadSize = 10;
    while (segment.size() > HeadSize && segment.startsWith("ID3")) {
        qsizetype size = 0; // seven bits in each byte
        for (const char byte : segment.sliced(6, 4))
            size = size << 7 | (byte & 0x7F);
        segment = segment.sliced(std::min(HeadSize + size, segment.size()));
    }
    if (segment.size() < 2)
        return false;
    const quint16 first = qFromBigEndian<quint16>(segment.data());
    return first >= 0xFFE0 || first == 0x0B77;
}

// Sound without a container tells its first timestamp in an ID3 tag before it.
std::optional<TimeSpan> ReadPackedTimestamp(const QByteArray& segment) {
    constexpr char Owner[] = "com.apple.streaming.transportStreamTimestamp"; // ends with its zero
    constexpr qsizetype LongestTag = 4096;
    const qsizetype owner = segment.left(LongestTag).indexOf(QByteArrayView(Owner, sizeof Owner));
    const qsizetype number = owner + qsizetype(sizeof Owner);
    if (!segment.startsWith("ID3") || owner < 0 || number + 8 > segment.size())
        return {};
    const quint64 ticks = qFromBigEndian<quint64>(segment.constData() + number) & (TicksPerTurn - 1);
    return FromSeconds(double(ticks) / TicksPerSecond);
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
        // A segment that is really a playlist or a script must not make FFmpeg open what it names. And what
        // passes for sound by its first frame has not been checked as MP4.
        context_->format_whitelist =
            av_strdup(IsPackedSound(segment) ? "aac,ac3,eac3,mp3" : "mpegts,mov,aac,ac3,eac3,mp3");
        // The sound must be known, or its packets lack timestamps. Pictures would be decoded only to be
        // described: at 1080p for 0.1 s, longer than all the rest takes.
        context_->codec_whitelist =
            av_strdup("aac,aac_fixed,aac_latm,ac3,ac3_fixed,eac3,mp2,mp2float,mp3,mp3float");
        // With few packets of MPEG-TS, libavformat would guess wrong.
        const AVInputFormat* format = IsTransportStream(segment) ? av_find_input_format("mpegts") : nullptr;
        const bool opened =
            avformat_open_input(&context_, nullptr, format, nullptr) >= 0; // else it frees the context
        if (!opened || avformat_find_stream_info(context_, nullptr) < 0) {
            Close();
            throw MediaNotSupported("The segment's format is unknown.");
        }
    }

    Input(const Input&) = delete;
    Input& operator=(const Input&) = delete;
    ~Input() { Close(); }

    bool HasContainer() const {
        const QByteArrayView format = context_->iformat->name;
        return format.startsWith("mpegts") || format.startsWith("mov");
    }

    // The first of its kind in place of one that is not there; null when there is none at all.
    const AVStream* FindStream(AVMediaType kind, int number) const {
        QList<const AVStream*> found;
        for (const AVStream* stream : std::span(context_->streams, context_->nb_streams))
            if (stream->codecpar->codec_type == kind && !(stream->disposition & AV_DISPOSITION_ATTACHED_PIC))
                found += stream;
        return found.value(number, found.value(0));
    }

    std::vector<Packet> ReadPackets() {
        std::vector<Packet> packets;
        for (Packet packet = MakePacket(); av_read_frame(context_, packet.get()) >= 0; packet = MakePacket())
            packets.push_back(std::move(packet));
        return packets;
    }

private:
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
        avformat_close_input(&context_);
        av_freep(&io_->buffer);
        avio_context_free(&io_);
    }

    const QByteArray& segment_;
    qsizetype position_ = 0;
    AVIOContext* io_ = nullptr;
    AVFormatContext* context_ = nullptr;
};

// H.264 as MPEG-TS carries it. Every picture at which one may begin has the parameter sets and says so: the
// writer repeats the sets in IDR pictures only, and a broadcaster's groups of pictures have none.
class H264Filter {
public:
    H264Filter(const AVCodecParameters* codec, const QByteArray& earlierSets)
        : filter_(MakeFilter(), [](AVBSFContext* filter) { av_bsf_free(&filter); }) {
        avcodec_parameters_copy(filter_->par_in, codec);
        if (av_bsf_init(filter_.get()) < 0)
            throw MediaNotSupported("The picture's parameter sets are damaged.");
        sets_ = QByteArray(reinterpret_cast<const char*>(Codec()->extradata), Codec()->extradata_size);
        if (sets_.isEmpty())
            sets_ = earlierSets;
    }

    const AVCodecParameters* Codec() const { return filter_->par_out; }
    const QByteArray& ParameterSets() const { return sets_; }
    bool LacksSets() const { return lacksSets_; } // for a picture at which one may begin

    bool Apply(AVPacket* packet) { // false for a damaged one
        // To the filter, an empty packet is the end of the stream.
        if (packet->size == 0)
            return false;
        if (av_bsf_send_packet(filter_.get(), packet) < 0 || av_bsf_receive_packet(filter_.get(), packet) < 0)
            return false;
        const bool isMarked = packet->flags & AV_PKT_FLAG_KEY;
        const bool isFirst = std::exchange(isFirst_, false);
        if (isMarked || (isFirst && IsIntra({packet->data, packet->size}))) // not every packager marks it
            MarkBeginning(packet);
        return true;
    }

private:
    enum UnitType { Slice = 1, IdrSlice = 5, SequenceSet = 7, Delimiter = 9 };
    static constexpr QByteArrayView StartCode{"\0\0\1", 3};

    static AVBSFContext* MakeFilter() {
        AVBSFContext* filter = nullptr;
        av_bsf_list_parse_str("h264_mp4toannexb", &filter);
        return filter;
    }

    static int TypeOf(QByteArrayView unit) { return unit.size() > 3 ? unit[3] & 0x1F : 0; }

    // Whether all slices of a picture do without other pictures.
    static bool IsIntra(QByteArrayView picture) {
        bool hasSlices = false;
        for (qsizetype at = picture.indexOf(StartCode); at >= 0; at = picture.indexOf(StartCode, at + 3)) {
            const QByteArrayView unit = picture.sliced(at);
            if (TypeOf(unit) != Slice && TypeOf(unit) != IdrSlice)
                continue;
            hasSlices = true;
            if (!IsIntraSlice(unit.sliced(4)))
                return false;
        }
        return hasSlices;
    }

    // Its first two numbers are its place and its type, in Exp-Golomb code.
    static bool IsIntraSlice(QByteArrayView slice) {
        constexpr quint64 Intra = 2;
        quint64 bits = 0;
        std::memcpy(&bits, slice.data(), std::min<qsizetype>(sizeof bits, slice.size()));
        bits = qFromBigEndian(bits);
        const auto read = [&] {
            const int length = 2 * std::min(std::countl_zero(bits), 31) + 1;
            const quint64 number = (bits >> (64 - length)) - 1;
            bits <<= length;
            return number;
        };
        read();
        return read() % 5 == Intra;
    }

    void MarkBeginning(AVPacket* packet) {
        packet->flags |= AV_PKT_FLAG_KEY;
        constexpr QByteArrayView RecoveryPoint("\0\0\1\x06\x06\x01\xC4\x80", 8); // "from this picture on"
        const QByteArrayView picture(packet->data, packet->size);
        QByteArray lacking = sets_;
        bool hasSets = !sets_.isEmpty();
        qsizetype place = 0;
        for (qsizetype unit = picture.indexOf(StartCode); unit >= 0;) {
            const int type = TypeOf(picture.sliced(unit));
            if (type == SequenceSet) {
                lacking.clear();
                hasSets = true;
            }
            if (type == Slice)
                lacking += RecoveryPoint;
            if (type == Slice || type == IdrSlice)
                break;
            unit = picture.indexOf(StartCode, unit + 3);
            if (type == Delimiter) // it has to come first
                place = std::max<qsizetype>(unit, 0);
        }
        lacksSets_ |= !hasSets;
        const int size = packet->size;
        if (lacking.isEmpty() || av_grow_packet(packet, int(lacking.size())) < 0)
            return;
        std::memmove(packet->data + place + lacking.size(), packet->data + place, size - place);
        std::memcpy(packet->data + place, lacking.constData(), lacking.size());
    }

    std::unique_ptr<AVBSFContext, void (*)(AVBSFContext*)> filter_;
    QByteArray sets_;
    bool isFirst_ = true;
    bool lacksSets_ = false;
};

// An MPEG-TS segment being written to memory. Each kind of stream has the same identifier in every segment.
class Output {
public:
    enum StreamId { VideoId = 0x100, AudioId = 0x101, LeadInId = 0x102 };

    explicit Output(qsizetype expectedSize) {
        constexpr int BufferSize = 64 * 1024;
        data_.reserve(expectedSize);
        avformat_alloc_output_context2(&context_, nullptr, "mpegts", nullptr);
        auto* buffer = static_cast<uint8_t*>(av_malloc(BufferSize));
        context_->pb = avio_alloc_context(buffer, BufferSize, 1, this, nullptr, &Output::Take, nullptr);
        context_->avoid_negative_ts = AVFMT_AVOID_NEG_TS_DISABLED;
        av_opt_set(context_->priv_data, "mpegts_copyts", "1", 0);
        av_opt_set(context_->priv_data, "mpegts_flags", "initial_discontinuity", 0);
    }

    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;
    ~Output() {
        av_freep(&context_->pb->buffer);
        avio_context_free(&context_->pb);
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
        avio_flush(context_->pb);
        return std::exchange(data_, {});
    }

private:
    static int Take(void* output, uint8_t* bytes, int size) {
        static_cast<Output*>(output)->data_.append(reinterpret_cast<char*>(bytes), size);
        return size;
    }

    AVFormatContext* context_ = nullptr;
    QByteArray data_;
};

// A damaged segment may hold any number.
int64_t Add(int64_t timestamp, int64_t offset) {
    return int64_t(uint64_t(timestamp) + uint64_t(offset));
}

void MoveTo(AVPacket* packet, const AVStream* from, const AVStream* to, TimeSpan shift) {
    const int64_t offset = InUnits(shift, from->time_base);
    if (packet->pts != AV_NOPTS_VALUE)
        packet->pts = Add(packet->pts, offset);
    if (packet->dts != AV_NOPTS_VALUE)
        packet->dts = Add(packet->dts, offset);
    av_packet_rescale_ts(packet, from->time_base, to->time_base);
    packet->stream_index = to->index;
    packet->pos = -1;
}

struct Extent {
    TimeSpan Start{};
    TimeSpan End{};
};

std::optional<Extent> ExtentOf(const AVStream* stream, const std::vector<Packet>& packets) {
    constexpr double Latest = 1e11; // timestamps may count from 1970
    double start = Latest;
    double end = -Latest;
    for (const Packet& packet : packets) {
        if (!stream || packet->stream_index != stream->index || packet->pts == AV_NOPTS_VALUE)
            continue;
        const double unit = av_q2d(stream->time_base);
        start = std::min(start, double(packet->pts) * unit);
        end = std::max(end, (double(packet->pts) + double(packet->duration)) * unit);
    }
    if (!(std::abs(start) < Latest && std::abs(end) < Latest))
        return {};
    return Extent{FromSeconds(start), FromSeconds(end)};
}

// A group of pictures may go on from the segment before. Then this is the time until the next begins.
std::optional<TimeSpan> UntilFirstKey(
    const AVStream* picture, const Extent& extent, const std::vector<Packet>& packets
) {
    bool isFirst = true;
    for (const Packet& packet : packets) {
        if (!picture || packet->stream_index != picture->index)
            continue;
        if (packet->flags & AV_PKT_FLAG_KEY && packet->pts != AV_NOPTS_VALUE)
            return isFirst
                ? std::nullopt
                : std::optional(FromSeconds(double(packet->pts) * av_q2d(picture->time_base)) - extent.Start);
        isFirst = false;
    }
    return isFirst ? std::nullopt : std::optional(extent.End - extent.Start);
}

QString CodecOf(const AVStream* stream) {
    if (!stream)
        return {};
    const AVCodecID codec = stream->codecpar->codec_id;
    const QString name = QString::fromLatin1(avcodec_get_name(codec));
    if (!FitsTransportStream(codec))
        throw MediaCodecNotSupported("This device can not play " + name + '.');
    return name;
}

// Gives a segment its place. `first` is its first timestamp in media time, when it has any.
void Place(RemuxedSegment& result, std::optional<TimeSpan> first, const RemuxOptions& options) {
    result.Start = options.Start;
    if (!first)
        return;
    const TimeSpan measured = options.Start - *first;
    const TimeSpan shift = CorrectWrap(options.Shift.value_or(measured), measured);
    if (options.Shift && std::chrono::abs(shift - measured) <= options.Leeway)
        result.Start = *first + shift;
    else
        result.NewShift = measured;
}
} // namespace

TimeSpan CorrectWrap(TimeSpan shift, TimeSpan wanted) {
    constexpr double Turn = double(TicksPerTurn) / TicksPerSecond;
    const double turns = std::round(ToSeconds(wanted - shift) / Turn);
    return shift + FromSeconds(turns * Turn);
}

RemuxedSegment Remux(const QByteArray& segment, const RemuxOptions& options) {
    if (!IsTransportStream(segment) && !IsPackedSound(segment)) // compressed, it may spell anything
        RequireHonestSampleCounts(segment, segment.size());
    Input input(segment);
    const AVStream* picture = options.KeepsPicture ? input.FindStream(AVMEDIA_TYPE_VIDEO, 0) : nullptr;
    const AVStream* sound = options.Sound ? input.FindStream(AVMEDIA_TYPE_AUDIO, *options.Sound) : nullptr;
    RemuxedSegment result{.PictureCodec = CodecOf(picture), .SoundCodec = CodecOf(sound)};
    std::vector<Packet> packets = input.ReadPackets();
    std::optional<Extent> extent = ExtentOf(picture, packets);
    if (!extent)
        extent = ExtentOf(sound, packets);
    if (!extent)
        throw MediaNotSupported("The segment holds nothing to play.");
    Place(result, input.HasContainer() ? extent->Start : ReadPackedTimestamp(segment), options);
    result.End = result.Start + (extent->End - extent->Start);
    std::optional<H264Filter> filter;
    if (picture && picture->codecpar->codec_id == AV_CODEC_ID_H264) {
        filter.emplace(picture->codecpar, options.ParameterSets);
        std::erase_if(packets, [&](const Packet& packet) {
            return packet->stream_index == picture->index && !filter->Apply(packet.get());
        });
        if (!filter->ParameterSets().isEmpty() || filter->LacksSets())
            result.ParameterSets = filter->ParameterSets();
    }
    if (const auto wait = UntilFirstKey(picture, *extent, packets))
        result.FirstKey = result.Start + *wait;

    Output output(segment.size() + segment.size() / 8);
    std::vector<std::pair<const AVStream*, const AVStream*>> routes;
    for (const AVStream* stream : {picture, sound})
        if (stream)
            routes.emplace_back(
                stream, output.AddStream(filter && stream == picture ? filter->Codec() : stream->codecpar)
            );
    const AVStream* leadIn = options.Origin ? output.AddLeadInStream() : nullptr;
    output.Begin();
    if (leadIn)
        output.WriteLeadIn(leadIn, TimestampOfStart + *options.Origin - LeadIn);
    for (const Packet& packet : packets) {
        const auto isOfPacket = [&](const auto& route) { return route.first->index == packet->stream_index; };
        if (const auto route = std::ranges::find_if(routes, isOfPacket); route != routes.end()) {
            MoveTo(
                packet.get(), route->first, route->second, TimestampOfStart + result.Start - extent->Start
            );
            output.Write(packet.get());
        }
    }
    result.Data = output.Finish();
    return result;
}

} // namespace Streaming
