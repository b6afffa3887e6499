/*
 * Encodes pictures and sound into an MP4 that is built in memory. The constructor opens an encoder
 * for each and writes the header, which needs both streams to be set up. AddPicture and AddSound
 * then fill the frame of their Stream, whose Encode passes finished packets to the shared
 * Container. Finish must come last and only once, because it drains the encoders, closes the file
 * and gives its bytes away.
 */
#include "packer/FilmWriter.h"

#include <stdexcept>
#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace packer {

namespace {

int Check(int result, const char* what) {
    if (result < 0) throw std::runtime_error(std::string("the video encoder fails at ") + what);
    return result;
}

} // namespace

struct FilmWriter::Container {
    Container() {
        Check(avformat_alloc_output_context2(&format, nullptr, "mp4", nullptr), "its container");
        // Keeps details such as library versions out of the file. The encoders get a flag of the
        // same kind.
        format->flags |= AVFMT_FLAG_BITEXACT;
        Check(avio_open_dyn_buf(&format->pb), "its container");
    }
    ~Container() {
        // The buffer is still open if an exception came before Finish. TakeBytes then serves just
        // to close and free it.
        if (format->pb) TakeBytes();
        avformat_free_context(format);
    }

    std::string TakeBytes() {
        std::uint8_t* bytes = nullptr;
        // Sets `pb` to null, so that the destructor does not close the buffer a second time.
        const int size = avio_close_dyn_buf(std::exchange(format->pb, nullptr), &bytes);
        std::string taken(reinterpret_cast<const char*>(bytes), std::size_t(size));
        av_free(bytes);
        return taken;
    }

    AVFormatContext* format = nullptr;
};

/// The pictures or the sound, on their way through an encoder into the container.
struct FilmWriter::Stream {
    Stream(Container& container, const AVCodec* codec) : container(container), encoder(avcodec_alloc_context3(codec)) {
        // MP4 stores the encoder's header once for the whole stream, not among the pictures. The
        // encoder has to know this before Open.
        encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER | AV_CODEC_FLAG_BITEXACT;
    }
    ~Stream() {
        sws_freeContext(scaler);
        av_frame_free(&frame);
        av_packet_free(&packet);
        avcodec_free_context(&encoder);
    }

    // Call this after all settings of the encoder are made, and before the header of the container
    // is written. The parameters are copied last, because opening the encoder completes them.
    void Open() {
        Check(avcodec_open2(encoder, nullptr, nullptr), "its start");
        stream = avformat_new_stream(container.format, nullptr);
        stream->time_base = encoder->time_base;
        stream->avg_frame_rate = encoder->framerate;
        Check(avcodec_parameters_from_context(stream->codecpar, encoder), "its start");
    }

    /// Encodes a frame, and writes what is ready. Null writes what the encoder still holds back.
    void Encode(const AVFrame* ready) {
        Check(avcodec_send_frame(encoder, ready), "a frame");
        // One frame may yield no packet or several. The loop ends when the encoder wants more
        // frames, or has been drained.
        while (avcodec_receive_packet(encoder, packet) == 0) {
            packet->stream_index = stream->index;
            // Writing the header may change the time base of the stream. If it becomes 1/15360 at
            // 30 pictures a second, picture 1 gets the time 512.
            av_packet_rescale_ts(packet, encoder->time_base, stream->time_base);
            // Sorts the packets of both streams by time. It also takes over the content of
            // `packet` and leaves it blank, ready for the next round.
            Check(av_interleaved_write_frame(container.format, packet), "writing");
        }
    }

    Container& container;
    AVCodecContext* encoder;
    AVStream* stream = nullptr;
    AVFrame* frame = av_frame_alloc();      // used again and again; its pts counts pictures or samples
    AVPacket* packet = av_packet_alloc();
    SwsContext* scaler = nullptr;
    std::vector<float> waiting;         // samples, until a frame is full
};

FilmWriter::FilmWriter(glm::ivec2 size, int soundRate, int channels) : container(std::make_unique<Container>()) {
    av_log_set_level(AV_LOG_ERROR);
    const AVCodec* codec = avcodec_find_encoder_by_name("libx264");
    // Without libx264, FFmpeg's MPEG-4 encoder steps in. It gets a bit rate below, while libx264
    // gets a quality.
    pictures = std::make_unique<Stream>(*container, codec ? codec : avcodec_find_encoder(AV_CODEC_ID_MPEG4));
    AVCodecContext& video = *pictures->encoder;
    video.width = pictures->frame->width = size.x;
    video.height = pictures->frame->height = size.y;
    video.pix_fmt = AV_PIX_FMT_YUV420P;
    video.time_base = {1, frameRate};
    video.framerate = {frameRate, 1};
    if (codec) av_opt_set(video.priv_data, "crf", "23", 0);
    else video.bit_rate = 3'000'000;
    pictures->Open();
    pictures->frame->format = video.pix_fmt;
    pictures->frame->pts = 0;
    Check(av_frame_get_buffer(pictures->frame, 0), "its start");

    sound = std::make_unique<Stream>(*container, avcodec_find_encoder(AV_CODEC_ID_AAC));
    AVCodecContext& audio = *sound->encoder;
    audio.sample_rate = soundRate;
    audio.sample_fmt = AV_SAMPLE_FMT_FLTP;
    audio.time_base = {1, soundRate};
    audio.bit_rate = 128'000;
    av_channel_layout_default(&audio.ch_layout, channels);
    sound->Open();
    // The encoder decides how many samples a frame holds, and this is known only after Open.
    sound->frame->nb_samples = audio.frame_size;
    sound->frame->format = audio.sample_fmt;
    sound->frame->sample_rate = soundRate;
    av_channel_layout_copy(&sound->frame->ch_layout, &audio.ch_layout);
    sound->frame->pts = 0;
    Check(av_frame_get_buffer(sound->frame, 0), "its start");

    Check(avformat_write_header(container->format, nullptr), "writing");
}

// Stands here because Container and Stream are complete types only in this file, and a unique_ptr
// needs that to delete them.
FilmWriter::~FilmWriter() = default;

void FilmWriter::AddPicture(const Bitmap& picture) {
    AVFrame& frame = *pictures->frame;
    pictures->scaler =
        sws_getCachedContext(pictures->scaler, picture.width, picture.height, AV_PIX_FMT_RGBA, frame.width,
                             frame.height, AVPixelFormat(frame.format), SWS_BILINEAR, nullptr, nullptr, nullptr);
    // The encoder may still refer to the previous picture in this buffer. If so, the frame gets a
    // new one.
    Check(av_frame_make_writable(&frame), "a picture");
    const auto* rows = reinterpret_cast<const std::uint8_t*>(picture.pixels.data());
    const int stride = picture.width * int(sizeof(Pixel));
    sws_scale(pictures->scaler, &rows, &stride, 0, picture.height, frame.data, frame.linesize);
    pictures->Encode(&frame);
    ++frame.pts;
}

// Samples come in any number, but the encoder takes full frames, so the rest waits for the next
// call. With 1024 samples per channel in stereo, a frame takes 2048: of 2940 samples, 892 stay
// behind.
void FilmWriter::AddSound(std::span<const float> samples) {
    std::vector<float>& waiting = sound->waiting;
    waiting.insert(waiting.end(), samples.begin(), samples.end());
    AVFrame& frame = *sound->frame;
    const std::size_t channels = std::size_t(frame.ch_layout.nb_channels), count = std::size_t(frame.nb_samples);
    std::size_t used = 0;
    for (; waiting.size() - used >= count * channels; used += count * channels) {
        Check(av_frame_make_writable(&frame), "its sound");
        // The samples of the channels alternate in `waiting`, but each channel has its own plane
        // in the frame. In stereo, sample 5 goes to plane 1 at index 2.
        for (std::size_t i = 0; i < count * channels; ++i)
            reinterpret_cast<float*>(frame.data[i % channels])[i / channels] = waiting[used + i];
        sound->Encode(&frame);
        frame.pts += frame.nb_samples;
    }
    waiting.erase(waiting.begin(), waiting.begin() + std::ptrdiff_t(used));
}

std::string FilmWriter::Finish() {
    // Both encoders must give up their last packets before the trailer, which completes the file.
    for (Stream* stream : {pictures.get(), sound.get()}) stream->Encode(nullptr);
    Check(av_write_trailer(container->format), "writing");
    return container->TakeBytes();
}

} // namespace packer
