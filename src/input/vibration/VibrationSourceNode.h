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
    /// These alone.
    constexpr PadSlots(std::initializer_list<int> slots) {
        for (const int slot : slots) bits |= Bit(slot);
    }
    /// This one and the first, which feels with everybody.
    static constexpr PadSlots WithFirst(int slot) { return {0, slot}; }
    /// A player's own and the first, also for who has none of their own. No pad for nobody.
    static PadSlots Of(const Player* player);
    /// Without the first one, unless that is all there is for this player.
    static PadSlots OnlyOf(const Player* player);

    constexpr bool Contains(int slot) const { return bits & Bit(slot); }

private:
    static constexpr unsigned Bit(int slot) { return slot >= 0 && slot < 32 ? 1u << slot : 0; }
    unsigned bits = 0;
};

/// Plays a curve for each side, by real time. Who keeps it can stop it and start it again.
class VibrationSourceNode final : public VibrationGraphNode {
public:
    /// With `loopPos` it goes on from that second whenever it has come to its end, until it is stopped.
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
