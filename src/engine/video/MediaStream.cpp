/*
 * Reads one stream of a video file through FFmpeg and hands out its decoded frames in order. Open
 * makes the object and lets Prepare find the stream, set up the decoder and check size and length;
 * only a stream that passes is returned. Next then feeds packets to the decoder until a frame
 * comes out, and Rewind starts over from the beginning. All frames share one AVFrame, so a caller
 * must move or use each before asking for the next.
 */
#include "engine/video/MediaStream.h"

#include <cmath>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

namespace {

// Limits the product, not the sides, so an upright picture of 2304 x 4096 passes as well.
constexpr std::int64_t mostPixels = 4096 * 2304;
constexpr double longest = 3 * 3600;    // seconds; longer files are refused

std::string TextOf(int error) {
    char text[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(error, text, sizeof text);
    return text;
}

/// Returns options that allow only video files from the disk, because files of some other formats can make the library open
/// further files or network addresses.
AVDictionary* Limits() {
    AVDictionary* limits = nullptr;
    av_dict_set(&limits, "format_whitelist", "mov,mp4,matroska,webm", 0);
    av_dict_set(&limits, "protocol_whitelist", "file", 0);
    av_dict_set(&limits, "max_streams", "16", 0);
    return limits;
}

} // namespace

std::unique_ptr<MediaStream> MediaStream::Open(const std::string& file, Kind kind, std::string& problem) {
    std::unique_ptr<MediaStream> stream(new MediaStream);
    problem = stream->Prepare(file, kind);
    return problem.empty() ? std::move(stream) : nullptr;
}

MediaStream::~MediaStream() {
    // Prepare may have stopped halfway. These functions accept pointers that are still null, so
    // the destructor suits every stage.
    av_frame_free(&frame);
    av_packet_free(&packet);
    avcodec_free_context(&decoder);
    avformat_close_input(&container);
}

/// Opens the file. Returns what is wrong with it, or an empty text.
std::string MediaStream::Prepare(const std::string& file, Kind kind) {
    av_log_set_level(AV_LOG_QUIET);
    AVDictionary* limits = Limits();
    int error = avformat_open_input(&container, file.c_str(), nullptr, &limits);
    // The library leaves the options it did not use in the dictionary, so it has to be freed after
    // success and failure alike.
    av_dict_free(&limits);
    if (error < 0) return TextOf(error);
    error = avformat_find_stream_info(container, nullptr);
    if (error < 0) return TextOf(error);

    const AVCodec* codec = nullptr;
    index = av_find_best_stream(container, kind == Pictures ? AVMEDIA_TYPE_VIDEO : AVMEDIA_TYPE_AUDIO, -1, -1, &codec, 0);
    if (index < 0 || !codec) return kind == Pictures ? "it has no pictures" : "it has no sound";
    const AVStream& stream = *container->streams[index];
    decoder = avcodec_alloc_context3(codec);
    avcodec_parameters_to_context(decoder, stream.codecpar);
    decoder->max_pixels = mostPixels;
    decoder->thread_count = kind == Pictures ? 0 : 1;       // 0: uses all processors, so that pictures are ready in time
    error = avcodec_open2(decoder, codec, nullptr);
    if (error < 0) return TextOf(error);
    if (kind == Pictures && (decoder->width <= 0 || decoder->height <= 0 ||
                             std::int64_t(decoder->width) * decoder->height > mostPixels)) return "impossible size";

    // A file that does not tell its duration gets 0 here and is refused below.
    length = container->duration > 0 ? double(container->duration) / AV_TIME_BASE : 0;
    frameRate = av_q2d(stream.avg_frame_rate);
    if (!(length > 0 && length < longest)) return "impossible length";
    // An unknown rate can be 0/0, which is not a number. It fails every comparison, so the negated
    // test catches it too.
    if (!(frameRate > 0 && frameRate < 1000)) frameRate = 25;
    packet = av_packet_alloc();
    frame = av_frame_alloc();
    return {};
}

AVFrame* MediaStream::Next() {
    for (;;) {
        // Asks for a frame before reading on, because one packet can yield several. Other errors
        // than the end lead to the next packet, which skips damaged frames.
        const int error = avcodec_receive_frame(decoder, frame);
        if (error == 0) return frame;
        if (error == AVERROR_EOF || isDrained) return nullptr;
        if (av_read_frame(container, packet) < 0) {
            isDrained = true;
            // A null packet tells the decoder that no more will come, so that it releases the
            // frames it held back.
            avcodec_send_packet(decoder, nullptr);
            continue;
        }
        if (packet->stream_index == index) avcodec_send_packet(decoder, packet);
        av_packet_unref(packet);
    }
}

bool MediaStream::Rewind() {
    // After the end the decoder accepts no packets until it is flushed. Flushing also drops frames
    // from the old place, which would otherwise come first.
    isDrained = false;
    avcodec_flush_buffers(decoder);
    return av_seek_frame(container, index, 0, AVSEEK_FLAG_BACKWARD) >= 0;
}

double MediaStream::TimeOf(const AVFrame& given) const {
    const AVStream& stream = *container->streams[index];
    if (given.best_effort_timestamp == AV_NOPTS_VALUE) return 0;
    // Streams need not start at 0: with a start of 3000, a time base of 1/90000 and a timestamp of
    // 93000, the frame is due at 1 second.
    const std::int64_t first = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
    return double(given.best_effort_timestamp - first) * av_q2d(stream.time_base);
}

} // namespace engine
