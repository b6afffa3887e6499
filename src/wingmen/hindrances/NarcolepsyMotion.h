#pragma once

#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Aircraft;

/// Tumbles down to the lower edge like a leaf, and sleepwalks there from side to side.
class NarcolepsyMotion : public BasicFlightMotion {
public:
    /// `extent` is the left and the right end of the sleepwalk: -1 and 1 are the edges of the battle area.
    NarcolepsyMotion(Aircraft& aircraft, Vec2 extent);

    /// Changes the ends of the sleepwalk. Here -0.5 and 0.5 are the edges of the battle area.
    void ChangeSleepwalkingArea(Vec2 newExtent, bool changeInstant);
    void UpdateBaseMotion() override;

private:
    enum class NarcolepsyStates : std::uint8_t { SINKING, RESTING, SLEEPWALKING };

    void Sink(float visibleEdge);
    void Sleepwalk(float visibleEdge);
    void Rest();
    float GetNextSleepwalkingTarget(float x) const;

    Vec2 extent;
    float radius;
    NarcolepsyStates state = NarcolepsyStates::SINKING;
    float tumblingTimer = 0;            // seconds since the aircraft began to sink, or last began to rest
    float restDuration = 0;
    float tumblingCenter;               // x around which the aircraft swings
    float nextTargetPosition = 0;       // x to which the aircraft sleepwalks
    Vec2 sleepySpeed{0};
};

} // namespace Vask
