#pragma once

#include <string>

namespace packer {

struct Sound;

/// The bytes of a 16-bit WAV file, or of an Ogg Vorbis file. Empty when the sound cannot be written.
std::string WavOf(const Sound& sound);
std::string OggOf(const Sound& sound, float quality = 0.5f);    // `quality` 0: smallest file … 1: best sound

/// Returns stereo and long sounds as Ogg, which is smaller, and others as WAV, which needs no decoding.
std::string FileOf(const Sound& sound);

}
