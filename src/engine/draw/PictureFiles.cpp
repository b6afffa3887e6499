// Reads PNG and JPEG, and writes PNG, with FFmpeg, which the game needs for its videos anyway.

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"

#include <cstring>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavutil/log.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace engine {

namespace {

// In pixels. DecodeFrame limits the area by it, and Decode then limits each side.
constexpr int maxSide = 8192;

// Lets `std::unique_ptr` release FFmpeg's objects. The first three functions want the address of
// the pointer and set it to null, which here touches only the parameter.
struct Free {
    void operator()(AVCodecContext* context) const { avcodec_free_context(&context); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(SwsContext* context) const { sws_freeContext(context); }
};
template<class T>
using Owned = std::unique_ptr<T, Free>;

// Goes by the first bytes, not by a file name. For anything else no decoder is found, so
// DecodeFrame returns null.
AVCodecID KindOf(std::string_view bytes) {
    if (bytes.starts_with("\x89PNG\r\n\x1a\n")) return AV_CODEC_ID_PNG;
    if (bytes.starts_with("\xff\xd8\xff")) return AV_CODEC_ID_MJPEG;
    return AV_CODEC_ID_NONE;
}

Owned<AVFrame> DecodeFrame(std::string_view bytes) {
    const AVCodec* codec = avcodec_find_decoder(KindOf(bytes));
    if (!codec) return nullptr;
    Owned<AVCodecContext> context(avcodec_alloc_context3(codec));
    context->max_pixels = std::int64_t(maxSide) * maxSide;
    // Damaged data makes decoding fail instead of giving a partly broken picture.
    context->err_recognition = AV_EF_CRCCHECK | AV_EF_EXPLODE;
    context->thread_count = 1;
    Owned<AVPacket> packet(av_packet_alloc());
    if (avcodec_open2(context.get(), codec, nullptr) < 0) return nullptr;
    // The bytes are copied because decoders may read a little past the end, and `av_new_packet`
    // adds the padding for that.
    if (av_new_packet(packet.get(), int(bytes.size())) < 0) return nullptr;
    std::memcpy(packet->data, bytes.data(), bytes.size());
    Owned<AVFrame> frame(av_frame_alloc());
    avcodec_send_packet(context.get(), packet.get());
    // Null marks the end of the input, so that the decoder hands out a frame it may still hold
    // back. If sending failed, no frame arrives below.
    avcodec_send_packet(context.get(), nullptr);
    if (avcodec_receive_frame(context.get(), frame.get()) < 0) return nullptr;
    return frame;
}

Picture ToPicture(const AVFrame& frame) {
    Picture picture{frame.width, frame.height, std::vector<Pixel>(std::size_t(frame.width) * frame.height)};
    auto* rows = reinterpret_cast<std::uint8_t*>(picture.pixels.data());
    int stride = frame.width * 4;
    if (frame.format == AV_PIX_FMT_RGBA) {
        // Rows go one by one because FFmpeg may pad them: at a width of 5, a row has 20 bytes of
        // pixels, but `linesize` can be larger.
        for (int y = 0; y < frame.height; y++)
            std::memcpy(rows + std::size_t(y) * stride, frame.data[0] + std::ptrdiff_t(y) * frame.linesize[0], stride);
        return picture;
    }
    // The size stays the same; only the pixel format changes, as from a JPEG's YUV.
    Owned<SwsContext> converter(sws_getContext(
        frame.width, frame.height, AVPixelFormat(frame.format), frame.width, frame.height, AV_PIX_FMT_RGBA,
        SWS_BICUBIC | SWS_ACCURATE_RND | SWS_FULL_CHR_H_INT, nullptr, nullptr, nullptr));
    if (!converter) return {};
    sws_scale(converter.get(), frame.data, frame.linesize, 0, frame.height, &rows, &stride);
    return picture;
}

} // namespace

// Every failure ends as an empty picture and one logged line, for which alone `name` is needed.
// The log level holds for all of FFmpeg in the process.
Picture Picture::Decode(std::string_view bytes, std::string_view name) {
    av_log_set_level(AV_LOG_QUIET);
    Picture picture;
    Owned<AVFrame> frame = DecodeFrame(bytes);
    // The area limit alone would let 16384 x 4096 pass, which has as many pixels as 8192 x 8192.
    if (frame && frame->width <= maxSide && frame->height <= maxSide) picture = ToPicture(*frame);
    if (picture.IsEmpty()) LogError("Not a readable picture: ", name);
    return picture;
}

// Returns an empty string for an empty picture or when encoding fails.
std::string Picture::ToPng() const {
    const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_PNG);
    if (!codec || IsEmpty()) return {};
    Owned<AVCodecContext> context(avcodec_alloc_context3(codec));
    Owned<AVFrame> frame(av_frame_alloc());
    Owned<AVPacket> packet(av_packet_alloc());
    context->width = frame->width = width;
    context->height = frame->height = height;
    context->pix_fmt = AV_PIX_FMT_RGBA;
    // The encoder does not open without a time base, though a single picture has no timing.
    context->time_base = {1, 1};
    av_opt_set(context->priv_data, "pred", "paeth", 0);     // makes the files of smooth pictures half as large
    frame->format = AV_PIX_FMT_RGBA;
    // The frame's size and format must be set before its buffer is allocated.
    if (avcodec_open2(context.get(), codec, nullptr) < 0 || av_frame_get_buffer(frame.get(), 0) < 0) return {};
    for (int y = 0; y < height; y++)
        std::memcpy(frame->data[0] + std::ptrdiff_t(y) * frame->linesize[0], &At(0, y), std::size_t(width) * 4);
    avcodec_send_frame(context.get(), frame.get());
    avcodec_send_frame(context.get(), nullptr);
    if (avcodec_receive_packet(context.get(), packet.get()) < 0) return {};
    return std::string(reinterpret_cast<const char*>(packet->data), std::size_t(packet->size));
}

} // namespace engine
