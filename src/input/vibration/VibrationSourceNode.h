#pragma once

#include "database/VibrationCurve.h"
#include "input/vibration/VibrationGraph.h"

#include <initializer_list>
#include <optional>

namespace Vask {

class Player;

/// The pads that feel a vibration, by their slots.
class PadSlots {
public:
    constexpr PadSlots(std::initializer_list<int> slots) {
        for (const int slot : slots) bits |= Bit(slot);
    }
    /// Returns this slot and the first one, so that the first pad rumbles along with the player's own.
    static constexpr PadSlots WithFirst(int slot) { return {0, slot}; }
    /// A player's own pad and the first. Players without a pad have only the first; null has none.
    static PadSlots Of(const Player* player);
    /// A player's own pad alone, or the first for players without one.
    static PadSlots OnlyOf(const Player* player);

    constexpr bool Contains(int slot) const { return bits & Bit(slot); }

private:
    static constexpr unsigned Bit(int slot) { return slot >= 0 && slot < 32 ? 1u << slot : 0; }
    unsigned bits = 0;
};

/// Plays a curve for each side of a pad. Slow motion does not slow the curves down. Who starts a vibration can keep this object
/// to stop the vibration later, or to start it again.
class VibrationSourceNode final : public VibrationGraphNode {
public:
    /// With `loopPos`, the curves start again from that second whenever they end, until Stop.
    VibrationSourceNode(VibrationCurve leftCurve, VibrationCurve rightCurve, PadSlots players, std::optional<float> loopPos = {});
    VibrationSourceNode(const VibrationCurve& curve, PadSlots players, std::optional<float> loopPos = {})
        : VibrationSourceNode(curve, curve, players, loopPos) {}

    void Reset();
    void Stop() { mPlaying = false; }
    void TogglePaused(bool paused) { mPaused = paused; }
    bool IsDone() const { return mTimer >= Length(); }

    VibrationKey GetVibrationKey(int playerIndex) override;
    void Update() override;

private:
    float Length() const { return mLeftCurve.HighAmplitude.Duration(); }

    VibrationCurve mLeftCurve, mRightCurve;
    PadSlots mPlayers;
    std::optional<float> mLoopPos;
    float mTimer = 0;
    std::optional<double> mLastTimestamp;
    bool mPlaying = true;
    bool mPaused = false;
};

} // namespace Vask
