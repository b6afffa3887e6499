/*
 * Encodes a finished sound as WAV or Ogg Vorbis bytes without touching the disk. The encoder gets
 * callbacks that read, write and seek in a growing string, is fed the samples in parts, and is
 * closed before the string is returned. When the encoder does not open or takes too few frames,
 * the result is an empty string, never half a file.
 */
#include "packer/synth/SoundFile.h"

#include "packer/synth/Synth.h"

#include <algorithm>
#include <cstring>
#include <sndfile.h>

namespace packer {
namespace {

/// A file in memory, as libsndfile wants to see it.
struct Memory {
    std::string bytes;
    size_t place = 0;

    static sf_count_t Size(void* self) { return sf_count_t(static_cast<Memory*>(self)->bytes.size()); }
    static sf_count_t Tell(void* self) { return sf_count_t(static_cast<Memory*>(self)->place); }
    static sf_count_t Seek(sf_count_t offset, int from, void* self) {
        Memory& memory = *static_cast<Memory*>(self);
        const size_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? memory.place : memory.bytes.size();
        // A place before the beginning becomes 0, but one past the end is allowed: Write then
        // fills the gap with zeros.
        memory.place = size_t(std::max<sf_count_t>(0, sf_count_t(base) + offset));
        return sf_count_t(memory.place);
    }
    static sf_count_t Read(void* data, sf_count_t count, void* self) {
        Memory& memory = *static_cast<Memory*>(self);
        const size_t left = memory.bytes.size() - std::min(memory.place, memory.bytes.size());
        const size_t taken = std::min(size_t(count), left);
        std::memcpy(data, memory.bytes.data() + memory.place, taken);
        memory.place += taken;
        return sf_count_t(taken);
    }
    static sf_count_t Write(const void* data, sf_count_t count, void* self) {
        Memory& memory = *static_cast<Memory*>(self);
        // The string only grows, because the encoder may go back to correct a header: 4 bytes
        // written at place 4 of 1000 leave 1000.
        memory.bytes.resize(std::max(memory.bytes.size(), memory.place + size_t(count)));
        std::memcpy(memory.bytes.data() + memory.place, data, size_t(count));
        memory.place += size_t(count);
        return count;
    }
};

std::string Written(const Sound& sound, int format, double quality) {
    Memory memory;
    SF_VIRTUAL_IO calls{Memory::Size, Memory::Seek, Memory::Read, Memory::Write, Memory::Tell};
    SF_INFO info{};
    info.samplerate = sound.rate;
    info.channels = sound.channels;
    info.format = format;
    SNDFILE* file = sf_open_virtual(&calls, SFM_WRITE, &info, &memory);
    if (!file) return {};
    // Without this, samples beyond −1 … 1 could wrap round to the opposite sign when they become
    // 16-bit integers.
    sf_command(file, SFC_SET_CLIPPING, nullptr, SF_TRUE);
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr sf_count_t part = 4096;     // frames in one call; more could overflow the stack of the Vorbis encoder
    // A frame holds one sample of each channel: 96000 samples in stereo are 48000 frames.
    const sf_count_t frames = sf_count_t(sound.samples.size()) / sound.channels;
    sf_count_t done = 0;
    while (done < frames) {
        const float* next = sound.samples.data() + done * sound.channels;
        const sf_count_t wrote = sf_writef_float(file, next, std::min(part, frames - done));
        if (wrote <= 0) break;
        done += wrote;
    }
    // Closing writes what the encoder still holds back, so the bytes are complete only after this.
    sf_close(file);
    return done == frames ? memory.bytes : std::string();
}

}

std::string WavOf(const Sound& sound) { return Written(sound, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1); }
std::string OggOf(const Sound& sound, float quality) { return Written(sound, SF_FORMAT_OGG | SF_FORMAT_VORBIS, quality); }

std::string FileOf(const Sound& sound) {
    constexpr float longSeconds = 3;
    // Mono of exactly 3 seconds is still WAV; stereo of any length is Ogg.
    return sound.channels > 1 || sound.Seconds() > longSeconds ? OggOf(sound) : WavOf(sound);
}

}
