#pragma once

#include <memory>
#include <string>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;

namespace engine {

/// The pictures or the sound of a video file, decoded one frame after the other. Frames that cannot be decoded are left out.
class MediaStream {
public:
    enum Kind { Pictures, Sound };

    /// Returns null if the file cannot be read, or lacks what `kind` asks for. `problem` then says why.
    static std::unique_ptr<MediaStream> Open(const std::string& file, Kind kind, std::string& problem);
    ~MediaStream();

    /// Returns the next frame, which is valid until the next call; null at the end.
    AVFrame* Next();
    bool Rewind();
    /// When the frame is due, in seconds from the beginning.
    double TimeOf(const AVFrame& frame) const;

    double Length() const { return length; }            // seconds
    double FrameRate() const { return frameRate; }      // pictures a second; has no meaning for `Sound`
    AVCodecContext& Decoder() const { return *decoder; }

private:
    MediaStream() = default;
    std::string Prepare(const std::string& file, Kind kind);

    AVFormatContext* container = nullptr;
    AVCodecContext* decoder = nullptr;
    AVPacket* packet = nullptr;
    AVFrame* frame = nullptr;
    int index = -1;             // of the stream in the file
    double length = 0;
    double frameRate = 0;
    bool isDrained = false;     // the file has ended, though the decoder may still have frames
};

} // namespace engine
