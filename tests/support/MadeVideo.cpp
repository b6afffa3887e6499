/*
 * Encodes a small film with FFmpeg, so that tests need no video file of their own. MakeVideo adds
 * the picture stream and then the tone, which fixes their indices at 0 and 1, writes the header,
 * sends both through Write and ends with the trailer. One colour lasts one second, so the number
 * of colours also sets the length of the tone.
 */
#include "support/MadeVideo.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <cmath>

namespace {

constexpr int width = 64, height = 32, frameRate = 20, soundRate = 48000;

AVCodecContext* AddStream(AVFormatContext* file, AVCodecID codecId) {
    const AVCodec* codec = avcodec_find_encoder(codecId);
    if (!codec) return nullptr;
    AVCodecContext* encoder = avcodec_alloc_context3(codec);
    if (codec->type == AVMEDIA_TYPE_VIDEO) {
        encoder->width = width;
        encoder->height = height;
        encoder->pix_fmt = AV_PIX_FMT_YUV420P;
        encoder->time_base = {1, frameRate};
        encoder->framerate = {frameRate, 1};
        encoder->bit_rate = 400000;
    } else {
        encoder->sample_rate = soundRate;
        encoder->sample_fmt = AV_SAMPLE_FMT_FLTP;
        encoder->ch_layout = AV_CHANNEL_LAYOUT_MONO;
        encoder->time_base = {1, soundRate};
    }
    // MP4 keeps the codec's setup in the file header instead of the packets, so the encoder must
    // know this before it is opened.
    encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    AVStream* stream = avformat_new_stream(file, nullptr);
    stream->time_base = encoder->time_base;
    stream->avg_frame_rate = encoder->framerate;
    const bool isOpen = avcodec_open2(encoder, codec, nullptr) >= 0;
    avcodec_parameters_from_context(stream->codecpar, encoder);
    // Freeing also sets the pointer to null, which tells MakeVideo that the encoder did not open.
    // The parameters must be copied before this.
    if (!isOpen) avcodec_free_context(&encoder);
    return encoder;
}

// One frame may yield no packet or several, hence the loop. A null frame tells the encoder to hand
// out what it still holds back.
void Write(AVFormatContext* file, int index, AVCodecContext* encoder, AVFrame* frame) {
    avcodec_send_frame(encoder, frame);
    AVPacket* packet = av_packet_alloc();
    while (avcodec_receive_packet(encoder, packet) == 0) {
        packet->stream_index = index;
        // Reads the stream's time base only now, because writing the header may have changed it.
        av_packet_rescale_ts(packet, encoder->time_base, file->streams[index]->time_base);
        av_interleaved_write_frame(file, packet);
    }
    av_packet_free(&packet);
}

void WritePictures(AVFormatContext* file, AVCodecContext* encoder, const std::vector<engine::Pixel>& colors) {
    AVFrame* frame = av_frame_alloc();
    frame->width = width;
    frame->height = height;
    frame->format = encoder->pix_fmt;
    av_frame_get_buffer(frame, 0);
    for (int i = 0; i < int(colors.size()) * frameRate; ++i) {
        const engine::Pixel color = colors[std::size_t(i / frameRate)];
        const float r = color.r, g = color.g, b = color.b;
        // Converts RGB to limited-range YUV. Pure red (255, 0, 0) gives about 81.5, 90.3 and
        // 239.9, rounded to 82, 90 and 240.
        const float yuv[] = {16 + 0.257f * r + 0.504f * g + 0.098f * b, 128 - 0.148f * r - 0.291f * g + 0.439f * b,
                             128 + 0.439f * r - 0.368f * g - 0.071f * b};
        // The encoder may still refer to the last frame's buffer, so the frame needs one that it
        // may overwrite.
        av_frame_make_writable(frame);
        for (int plane = 0; plane < 3; ++plane)
            std::fill_n(frame->data[plane], frame->linesize[plane] * (plane ? height / 2 : height),
                        std::uint8_t(std::lround(yuv[plane])));
        frame->pts = i;
        Write(file, 0, encoder, frame);
    }
    Write(file, 0, encoder, nullptr);
    av_frame_free(&frame);
}

void WriteTone(AVFormatContext* file, AVCodecContext* encoder, int seconds) {
    AVFrame* frame = av_frame_alloc();
    frame->nb_samples = encoder->frame_size;
    frame->format = encoder->sample_fmt;
    frame->ch_layout = encoder->ch_layout;
    frame->sample_rate = soundRate;
    av_frame_get_buffer(frame, 0);
    // Writes whole frames only. With 1024 samples a frame, one second holds 46 of them, or 47104
    // samples, and the tone ends slightly before the picture.
    for (int at = 0; at + frame->nb_samples <= seconds * soundRate; at += frame->nb_samples) {
        av_frame_make_writable(frame);
        float* samples = reinterpret_cast<float*>(frame->data[0]);
        for (int i = 0; i < frame->nb_samples; ++i) samples[i] = 0.5f * std::sin(float(at + i) * 0.05f);
        frame->pts = at;
        Write(file, 1, encoder, frame);
    }
    Write(file, 1, encoder, nullptr);
    av_frame_free(&frame);
}

}

bool MakeVideo(const std::string& path, const std::vector<engine::Pixel>& colors) {
    av_log_set_level(AV_LOG_QUIET);
    AVFormatContext* file = nullptr;
    avformat_alloc_output_context2(&file, nullptr, "mp4", path.c_str());
    if (!file) return false;
    AVCodecContext* pictures = AddStream(file, AV_CODEC_ID_MPEG4);
    AVCodecContext* tone = AddStream(file, AV_CODEC_ID_AAC);
    const bool isReady = pictures && tone && avio_open(&file->pb, path.c_str(), AVIO_FLAG_WRITE) >= 0 &&
                         avformat_write_header(file, nullptr) >= 0;
    if (isReady) {
        WritePictures(file, pictures, colors);
        WriteTone(file, tone, int(colors.size()));
        av_write_trailer(file);
    }
    avio_closep(&file->pb);
    avcodec_free_context(&pictures);
    avcodec_free_context(&tone);
    avformat_free_context(file);
    return isReady;
}
