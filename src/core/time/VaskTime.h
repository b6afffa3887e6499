#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"
#include "engine/object/Callback.h"

#include <memory>
#include <vector>

namespace Vask {

/// A change of a clock's speed. Keep it to end it early, by EndModification.
struct TimeScaleChange : engine::Living {
    TimeScaleChange(float target, float transitionIn, float duration)
        : targetTimeScale(target), transitionIn(transitionIn), duration(duration) {}

    float targetTimeScale;
    float transitionIn;         // seconds; at once when 0 or less
    float duration;             // seconds, `transitionIn` included; endless when 0 or less
    float timer = 0;
    engine::Callback<void()> onFinished;

};
using TimeScaleChangeTask = std::shared_ptr<TimeScaleChange>;

/// One of the game's clocks: the seconds of this frame, and all slow motions that are running, of which the strongest counts.
class VaskTimeInformation {
public:
    VaskTimeInformation();
    virtual ~VaskTimeInformation() = default;

    float deltaTime = 0;

    float GetTimeScale() const { return timeScale; }
    /// Slows the clock to `newTimeScale` within `transitionIn` seconds. Has no effect while a cutscene is being skipped.
    TimeScaleChangeTask ChangeTimeScale(float newTimeScale, float transitionIn, float duration);
    void EndModification(const TimeScaleChangeTask& toEnd);
    void Reset();
    void Update();

protected:
    virtual void UpdateDeltaTime() = 0;

    float timeScale = 1;

private:
    void UpdateModifications();
    void Finish(std::size_t index);
    void SetToNewMaximumSlowdown(const TimeScaleChangeTask& strongest);

    std::vector<TimeScaleChangeTask> timeModifications;     // the first one is normal speed and stays
    TimeScaleChangeTask maximumSlowdown;
    bool isInTransition = false;
    float transitionTimer = 0;
    float transitionTime = 0;
    float lastTimeScale = 1;
};

/// Counts the engine's time. Its slow motions also slow that time, so that animators and particles keep pace with the gameplay.
class VaskTimeScaleAffectingTimeInformation : public VaskTimeInformation {
public:
    float smoothedDeltaTime = 0;

private:
    void UpdateDeltaTime() override;
};
/// Real time that stops in a pause.
class VaskUnscaledPausableTimeInformation : public VaskTimeInformation {
    void UpdateDeltaTime() override;
};
/// Real time that goes on in a pause.
class VaskUnscaledTimeInformation : public VaskTimeInformation {
    void UpdateDeltaTime() override;
};
/// Real time that stops in a pause and is not sped up by a skip.
class VaskNoSkipTimeInformation : public VaskTimeInformation {
    void UpdateDeltaTime() override;
};
/// Has a speed of its own, whatever slow motion the gameplay is in. Stops in a pause.
class VaskCustomTimeInformation : public VaskTimeInformation {
    void UpdateDeltaTime() override;
};

/// The game's seven clocks. They advance once a frame, whatever scenes are open. While a scene has this component, slow
/// motion and pauses also apply to the engine's own time.
class VaskTime : public Component {
public:
    static VaskCustomTimeInformation player;
    static VaskTimeScaleAffectingTimeInformation gameplayAndFX;
    static VaskCustomTimeInformation levelExecution;
    static VaskCustomTimeInformation cameraTimeInfo;
    static VaskUnscaledTimeInformation generalUITimeInfo;
    static VaskUnscaledPausableTimeInformation gameUITimeInfo;
    static VaskNoSkipTimeInformation generalUINoSkipTimeInfo;

    static float paused;            // factor for `gameplayAndFX` and the engine's time: 0 in a pause, otherwise 1
    static bool isPaused;

    static void SetPause(bool pause);
    static void ResetAllTimeScales();
    static void UpdateRealTimeScale();
    /// Sets all clocks to normal speed, and ends the routines on this component.
    void SetDefaultTimeScales();

    /// Advances all clocks by a frame, before anything ticks.
    static void Advance();

    void OnActivated() override;
    /// Sets the engine's time to normal speed, so that no slow motion or pause outlives its scene. Until the
    /// next scene has this component, only SetPause stops the engine's time.
    void OnDeactivated() override;
};

/// For `co_await`: waits for some seconds. Pauses stretch them, slow motion does not, and a skip ends the wait in the next frame.
Routine WaitForSecondsUnslowed(float time);

} // namespace Vask
