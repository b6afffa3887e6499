#pragma once

#include <string>

namespace packer {

struct Sound;

/// The bytes of a 16-bit WAV file, or of an Ogg Vorbis file. Empty when the sound cannot be written.
std::string WavOf(const Sound& sound);
std::string OggOf(const Sound& sound, float quality = 0.5f);    // 0 small … 1 like the original

/// The smaller fitting form: music and long sounds as Ogg, short ones as WAV, which starts without decoding.
std::string FileOf(const Sound& sound);

}
