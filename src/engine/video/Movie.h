#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct AVFrame;
struct SwsContext;

namespace engine {

class MediaStream;
class PackedSound;

/// The pictures of a video file, found by their time.
class Movie {
public:
    /// Null, and `problem` says why, when the file cannot be shown. Any thread may call it.
    static std::unique_ptr<Movie> Open(const std::string& file, std::string& problem);
    ~Movie();

    int Width() const;
    int Height() const;
    double Length() const;          // seconds
    double FrameRate() const;

    /// Goes to the picture that is due at this time. False when it is the same as before.
    bool GoTo(double seconds);
    /// The picture in this size: four bytes a pixel (red, green, blue, alpha), rows from the top.
    const std::vector<std::uint8_t>& Scaled(int width, int height);

    /// Returns the sound of a video file, to be played along with the pictures. Null if it has none.
    static std::shared_ptr<PackedSound> SoundOf(const std::string& file);

private:
    Movie() = default;
    bool Restart();

    std::unique_ptr<MediaStream> stream;
    AVFrame* shown = nullptr;
    AVFrame* next = nullptr;        // decoded ahead; empty after the last one
    SwsContext* scaler = nullptr;
    std::vector<std::uint8_t> pixels;
};

} // namespace engine
