/*
 * Checks sound files in memory with libsndfile and gives out readers for their 16-bit samples.
 * FromBytes accepts or rejects a file and notes its measures. Unpack turns a short sound into
 * plain samples and lets the file's bytes go, while a long one stays packed. Open calls Unpack
 * itself, then picks the reader: UnpackedReader copies finished samples, FileReader unpacks while
 * it is read. Each reader has its own position but shares the sound's data.
 */
#include "engine/sound/PackedSound.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace engine {

namespace {

// 288,000 samples are 6 seconds of mono or 3 seconds of stereo at 48,000 frames a second;
// unpacked, they take 576,000 bytes.
constexpr std::int64_t longestShort = 6 * 48000;        // samples of all channels; sounds up to this length are kept unpacked
constexpr std::int64_t longestSeconds = 60 * 60;

/// Reads the samples of a sound file that is in memory, and unpacks them.
class FileReader final : public SampleReader {
public:
    FileReader(std::shared_ptr<const PackedSound> owner, const std::string& bytes) : owner(std::move(owner)), bytes(bytes) {
        // libsndfile calls these during sf_open_virtual already; `at` and `bytes` are ready by
        // then, because members are initialized before the constructor's body runs.
        SF_VIRTUAL_IO access{
            [](void* self) { return sf_count_t(static_cast<FileReader*>(self)->bytes.size()); },
            [](sf_count_t offset, int whence, void* self) { return static_cast<FileReader*>(self)->SeekByte(offset, whence); },
            [](void* to, sf_count_t count, void* self) { return static_cast<FileReader*>(self)->ReadBytes(to, count); },
            [](const void*, sf_count_t, void*) { return sf_count_t(0); },
            [](void* self) { return static_cast<FileReader*>(self)->at; },
        };
        file = sf_open_virtual(&access, SFM_READ, &info, this);
    }
    ~FileReader() override {
        if (file) sf_close(file);
    }
    // The open file holds a pointer to this very object, and a copy would also close it a second
    // time.
    FileReader(const FileReader&) = delete;
    FileReader& operator=(const FileReader&) = delete;

    // Empty means usable. The first test must stay first, since `info` describes nothing without
    // an open file. The others keep Read's division by the channels valid and the frames within an
    // int: at most 3600 * 192000 = 691,200,000.
    std::string Problem() const {
        if (!file) return sf_strerror(nullptr);
        const int kind = info.format & SF_FORMAT_TYPEMASK;
        if (kind != SF_FORMAT_WAV && kind != SF_FORMAT_WAVEX && kind != SF_FORMAT_OGG && kind != SF_FORMAT_FLAC)
            return "not a WAV, Ogg or FLAC file";
        if (info.channels < 1 || info.channels > 2) return "neither mono nor stereo";
        if (info.samplerate < 4000 || info.samplerate > 192000) return "impossible sample rate";
        if (info.frames <= 0 || info.frames > longestSeconds * info.samplerate) return "impossible length";
        return {};
    }
    SoundMeasures Measures() const { return {info.frames, info.channels, info.samplerate}; }

    // Reads floats and clamps them, because Vorbis overshoots a little: in 16 bits that would wrap around, with a loud click.
    int Read(std::int16_t* samples, int frames) override {
        std::array<float, 2048> part;
        int done = 0;
        while (done < frames) {
            const auto read = int(sf_readf_float(file, part.data(), std::min(frames - done, int(part.size()) / info.channels)));
            if (read <= 0) break;
            for (int i = 0; i < read * info.channels; ++i)
                *samples++ = std::int16_t(std::clamp(std::lrint(part[std::size_t(i)] * 32768), -32768l, 32767l));
            done += read;
        }
        return done;
    }
    bool Seek(std::int64_t frame) override { return sf_seek(file, frame, SEEK_SET) == frame; }

private:
    sf_count_t SeekByte(sf_count_t offset, int whence) {
        const sf_count_t size = sf_count_t(bytes.size());
        const sf_count_t from = whence == SEEK_CUR ? at : whence == SEEK_END ? size : 0;
        // Keeps `at` between 0 and the size, which ReadBytes relies on. With 100 bytes and `at` at
        // 40, SEEK_CUR takes offsets from -40 to 60; others return -1 and move nothing.
        if (offset < -from || offset > size - from) return -1;
        return at = from + offset;
    }
    sf_count_t ReadBytes(void* to, sf_count_t count) {
        count = std::clamp<sf_count_t>(count, 0, sf_count_t(bytes.size()) - at);
        std::memcpy(to, bytes.data() + at, std::size_t(count));
        at += count;
        return count;
    }

    std::shared_ptr<const PackedSound> owner;       // keeps `bytes` alive
    const std::string& bytes;
    sf_count_t at = 0;
    SNDFILE* file = nullptr;
    SF_INFO info{};
};

class UnpackedReader final : public SampleReader {
public:
    UnpackedReader(std::shared_ptr<const PackedSound> owner, const std::vector<std::int16_t>& samples, int channels)
        : owner(std::move(owner)), samples(samples), channels(channels) {}

    int Read(std::int16_t* to, int frames) override {
        // `at` counts samples, not frames. At the end the count becomes 0, and so does the result.
        const std::size_t count = std::min(std::size_t(frames) * channels, samples.size() - at);
        std::copy_n(samples.begin() + std::ptrdiff_t(at), count, to);
        at += count;
        return int(count / channels);
    }
    bool Seek(std::int64_t frame) override {
        if (frame < 0 || std::size_t(frame) * channels > samples.size()) return false;
        at = std::size_t(frame) * channels;
        return true;
    }

private:
    std::shared_ptr<const PackedSound> owner;
    const std::vector<std::int16_t>& samples;
    std::size_t channels;
    std::size_t at = 0;
};

} // namespace

std::shared_ptr<PackedSound> PackedSound::FromBytes(std::string bytes, std::string& problem) {
    auto sound = std::make_shared<PackedSound>();
    sound->bytes = std::move(bytes);
    const FileReader reader(nullptr, sound->bytes);
    problem = reader.Problem();
    if (!problem.empty()) return nullptr;
    sound->measures = reader.Measures();
    return sound;
}

void PackedSound::Unpack() {
    // Once a sound is loaded, further calls change nothing, so the data that open readers refer to
    // stays put.
    if (state == AudioClip::LoadState::Loaded || state == AudioClip::LoadState::Failed) return;
    const std::int64_t count = measures.frames * measures.channels;
    if (!bytes.empty() && count <= longestShort) {
        FileReader reader(nullptr, bytes);
        // Filled with silence, in case the file ends before the length it claims; only one that
        // yields no frame at all fails.
        std::vector<std::int16_t> unpacked(std::size_t(count), 0);
        const int read = reader.Problem().empty() ? reader.Read(unpacked.data(), int(measures.frames)) : 0;
        if (read == 0) {
            state = AudioClip::LoadState::Failed;
            return;
        }
        samples = std::move(unpacked);
        // Swapping with an empty string gives the memory back, which clear() need not do.
        std::string().swap(bytes);
    }
    // Set last, so that whoever sees Loaded finds the samples in place.
    state = AudioClip::LoadState::Loaded;
}

std::unique_ptr<SampleReader> PackedSound::Open() {
    Unpack();
    if (state == AudioClip::LoadState::Failed) return nullptr;
    // shared_from_this makes the reader a co-owner, so the sound must belong to a shared_ptr, as
    // those from FromBytes do.
    if (!samples.empty()) return std::make_unique<UnpackedReader>(shared_from_this(), samples, measures.channels);
    auto reader = std::make_unique<FileReader>(shared_from_this(), bytes);
    if (!reader->Problem().empty()) return nullptr;
    return reader;
}

} // namespace engine
