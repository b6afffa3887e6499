#pragma once

#include "packer/art/Art.h"

#include <memory>
#include <span>
#include <string>

namespace packer {

/// Puts pictures and sound together into the bytes of an MP4 file. Throws std::runtime_error when it cannot.
class FilmWriter {
public:
    static constexpr int frameRate = 25;

    /// Width and height must be even.
    FilmWriter(glm::ivec2 size, int soundRate, int channels);
    ~FilmWriter();

    void AddPicture(const Bitmap& picture);
    /// Adds interleaved samples: one of each channel in turn.
    void AddSound(std::span<const float> samples);
    std::string Finish();

private:
    struct Stream;
    struct Container;

    std::unique_ptr<Container> container;
    std::unique_ptr<Stream> pictures;
    std::unique_ptr<Stream> sound;
};

} // namespace packer
