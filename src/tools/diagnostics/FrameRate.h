#pragma once

#include "core/Singleton.h"
#include "core/types/ComponentTypes.h"

#include <chrono>
#include <memory>
#include <optional>
#include <vector>

namespace engine {
class RawImage;
class Text;
class Texture;
}

namespace Vask {

/// Measures the real time from one picture on the display to the next. The game may run several frames before it shows a picture.
class PictureClock {
public:
    /// Returns the seconds between the last two pictures, or none if this frame has no new one. Call it once a frame. Without a
    /// display, every frame counts as a new picture.
    std::optional<float> Next();

private:
    std::int64_t lastPicture = -1;
    std::optional<std::chrono::steady_clock::time_point> last;
};

/// Shows the pictures a second, as a number and as a graph.
class FPSCOUNTER : public Component {
public:
    FPSCOUNTER();
    ~FPSCOUNTER() override;

    Ref<engine::Text> text_fps;
    Ref<engine::RawImage> FPSGraphTexture;
    float updateInterval = 1;           // seconds between two updates of the number
    int textureheight = 30;
    int bufferSize = 100;               // pictures in the graph, and in the mean
    float graphMax = 75;                // pictures a second at the graph's upper edge

    static void ToggleShow();
    void ToggleGraph();
    void Count(float seconds);

    void OnCreate() override;
    void Tick() override;

private:
    void DrawGraph();

    static inline engine::Static<Ref<FPSCOUNTER>> instance;
    PictureClock clock;
    std::vector<float> fpsBuffer;       // a ring buffer: the newest value replaces the oldest
    std::size_t fpsBufferIndex = 0;
    std::unique_ptr<engine::Texture> tex;
    float timeleft = 0;
};

/// Limits the number of pictures a second.
class FixedFPS : public Component {
public:
    /// Below 1 there is no limit.
    void SetFpsLock(int framesPerSecond) { delay = framesPerSecond > 0 ? 1.0f / float(framesPerSecond) : -1; }

    void LateTick() override;

private:
    float delay = -1;                   // least seconds for a picture; -1: no limit
    PictureClock clock;
};

/// Notes how long each picture takes. On player one's pad, pressing the right stick down writes these times into the data folder,
/// pressing the left stick down chooses the next limit for the rate, and both shoulder buttons make the leader and the computer
/// pilots immortal, or mortal again.
class FpsAnalysisTools : public Singleton<FpsAnalysisTools> {
public:
    Ref<FixedFPS> m_FixedFps;
    bool m_LoggingEnabled = false;

    /// Writes the log, but only once until ResetLogging.
    void DumpLog(std::string_view customName);
    void ResetLogging();

    void OnCreate() override;
    void Tick() override;
    void LateTick() override;

private:
    void Analyse(std::string_view customName);
    void ToggleGodMode();
    void Say(std::string text);

    PictureClock clock;
    std::vector<float> m_TimeList;      // milliseconds
    std::size_t m_CurFpsLock = 1;
    bool m_LogDumped = false;
    bool isGodMode = false;
    int m_RunCounter = 0;
    std::time_t m_StartupTime = 0;
    std::string message;
    double messageEnd = 0;
};

} // namespace Vask
