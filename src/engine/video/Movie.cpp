/*
 * Finds the pictures of a video by time and converts them to RGBA, and supplies its sound as
 * 16-bit stereo. Movie keeps the picture on show and the one after it; GoTo moves on until the
 * following one lies in the future, and Scaled converts the one on show. The sound has its own
 * MediaStream for every reader, so it advances independently of the pictures.
 */
#include "engine/video/Movie.h"

#include "engine/sound/PackedSound.h"
#include "engine/video/MediaStream.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace engine {

std::unique_ptr<Movie> Movie::Open(const std::string& file, std::string& problem) {
    std::unique_ptr<Movie> movie(new Movie);
    movie->stream = MediaStream::Open(file, MediaStream::Pictures, problem);
    if (!movie->stream) return nullptr;
    movie->shown = av_frame_alloc();
    movie->next = av_frame_alloc();
    AVFrame* first = movie->stream->Next();
    if (!first) {
        problem = "it has no picture that can be read";
        return nullptr;
    }
    // Takes the contents out of the stream's frame, which the following Next overwrites.
    av_frame_move_ref(movie->next, first);
    // Moves the first picture into `shown` whatever its time. From here on `shown` is never empty,
    // which Scaled relies on.
    movie->GoTo(0);
    return movie;
}

Movie::~Movie() {
    sws_freeContext(scaler);
    av_frame_free(&shown);
    av_frame_free(&next);
}

int Movie::Width() const { return stream->Decoder().width; }
int Movie::Height() const { return stream->Decoder().height; }
double Movie::Length() const { return stream->Length(); }
double Movie::FrameRate() const { return stream->FrameRate(); }

bool Movie::Restart() {
    // Leaves `shown` alone, so that there is still a picture if the file cannot be read again.
    av_frame_unref(next);
    AVFrame* first = stream->Rewind() ? stream->Next() : nullptr;
    if (first) av_frame_move_ref(next, first);
    return first;
}

bool Movie::GoTo(double seconds) {
    bool isOther = false;
    // The stream only runs forwards, so an earlier time means decoding from the start. With
    // pictures at 0, 0.04 and 0.08, GoTo(0.05) shows the second; GoTo(0.02) then restarts and
    // shows the first.
    if (shown->data[0] && seconds < stream->TimeOf(*shown) && !Restart()) return false;
    // The small allowance keeps a picture from coming late when summed times fall just short of
    // it.
    while (next->data[0] && (!shown->data[0] || stream->TimeOf(*next) <= seconds + 0.0001)) {
        av_frame_unref(shown);
        av_frame_move_ref(shown, next);
        isOther = true;
        // The move above emptied `next`. If nothing more is decoded it stays empty, which ends the
        // loop and keeps the last picture on show.
        if (AVFrame* decoded = stream->Next()) av_frame_move_ref(next, decoded);
    }
    return isOther;
}

const std::vector<std::uint8_t>& Movie::Scaled(int width, int height) {
    constexpr std::size_t spare = 64;       // the scaler may write a little past the last row
    pixels.assign(std::size_t(width) * height * 4 + spare, 0);
    // Reuses the scaler while sizes and format stay the same, and replaces it otherwise. If none
    // can be made, the pixels remain zero.
    scaler = sws_getCachedContext(scaler, shown->width, shown->height, AVPixelFormat(shown->format), width, height,
                                  AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (scaler) {
        const int colors = shown->colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_ITU601;
        // The range of the source comes from the frame, and the result uses the full range. 0 and
        // the two 1 << 16 leave brightness, contrast and saturation unchanged.
        sws_setColorspaceDetails(scaler, sws_getCoefficients(colors), shown->color_range == AVCOL_RANGE_JPEG,
                                 sws_getCoefficients(colors), 1, 0, 1 << 16, 1 << 16);
        std::uint8_t* const rows[] = {pixels.data()};
        const int strides[] = {width * 4};
        sws_scale(scaler, shown->data, shown->linesize, 0, shown->height, rows, strides);
    }
    pixels.resize(pixels.size() - spare);
    return pixels;
}

// ---- the movie's sound

namespace {

constexpr int soundRate = 48000;

class MovieSoundReader final : public SampleReader {
public:
    explicit MovieSoundReader(std::unique_ptr<MediaStream> opened) : stream(std::move(opened)) {}
    ~MovieSoundReader() override { swr_free(&converter); }

    int Read(std::int16_t* samples, int frames) override {
        // `ready` holds left and right samples in turn, so half its size is the number of frames.
        // What a decoded frame gives beyond the request waits there; at the end of the sound the
        // result is smaller, and finally 0.
        while (ready.size() / 2 < std::size_t(frames) && Decode()) {}
        const std::size_t count = std::min(std::size_t(frames) * 2, ready.size());
        std::copy_n(ready.begin(), count, samples);
        ready.erase(ready.begin(), ready.begin() + std::ptrdiff_t(count));
        return int(count / 2);
    }

    bool Seek(std::int64_t frame) override {
        ready.clear();
        if (!stream->Rewind()) return false;
        // Reaches the place by decoding and discarding everything before it, so late places take
        // longer. Frame 10000 takes reads of 4096, 4096 and 1808.
        std::vector<std::int16_t> passed(4096 * 2);
        while (frame > 0) {
            const int read = Read(passed.data(), int(std::min<std::int64_t>(frame, 4096)));
            if (read == 0) return false;
            frame -= read;
        }
        return true;
    }

private:
    static std::array<int, 3> FormatOf(const AVFrame& frame) {
        return {frame.format, frame.sample_rate, frame.ch_layout.nb_channels};
    }

    bool Decode() {
        AVFrame* frame = stream->Next();
        if (!frame) return false;
        if (!converter) {
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
            if (swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, soundRate, &frame->ch_layout,
                                    AVSampleFormat(frame->format), frame->sample_rate, 0, nullptr) < 0 ||
                swr_init(converter) < 0) return false;
            format = FormatOf(*frame);
        }
        if (format != FormatOf(*frame)) return false;
        // This is an upper bound. The buffer grows by that much and is cut to what was really
        // made.
        const int room = swr_get_out_samples(converter, frame->nb_samples);
        const std::size_t before = ready.size();
        ready.resize(before + std::size_t(std::max(room, 0)) * 2);
        // Taken after the resize, which may move the buffer.
        std::uint8_t* to[] = {reinterpret_cast<std::uint8_t*>(ready.data() + before)};
        const auto from = const_cast<const std::uint8_t**>(frame->extended_data);
        const int made = swr_convert(converter, to, room, from, frame->nb_samples);
        ready.resize(before + std::size_t(std::max(made, 0)) * 2);
        // Making no samples is still a success, since the converter may hold some back; Read then
        // goes on with the next frame.
        return made >= 0;
    }

    std::unique_ptr<MediaStream> stream;
    SwrContext* converter = nullptr;
    std::array<int, 3> format{};            // of the samples in the file; if it changes, the sound ends there
    std::vector<std::int16_t> ready;
};

class MovieSound final : public PackedSound {
public:
    MovieSound(const std::string& file, double length) : file(file) {
        // The length counts frames at the output rate: 2.5 seconds are 120000.
        measures = {std::int64_t(length * soundRate), 2, soundRate};
        state = AudioClip::LoadState::Loaded;
    }
    std::unique_ptr<SampleReader> Open() override {
        std::string problem;
        auto stream = MediaStream::Open(file, MediaStream::Sound, problem);
        if (!stream) return nullptr;
        return std::make_unique<MovieSoundReader>(std::move(stream));
    }

private:
    std::string file;
};

} // namespace

std::shared_ptr<PackedSound> Movie::SoundOf(const std::string& file) {
    std::string problem;
    // Opened only to learn whether there is sound and how long it is. It closes on return, and
    // each reader opens the file anew.
    const auto stream = MediaStream::Open(file, MediaStream::Sound, problem);
    if (!stream) return nullptr;
    return std::make_shared<MovieSound>(file, stream->Length());
}

} // namespace engine
