/*
 * Plays a curve for each side of a pad in real time. Update moves the timer on, and
 * GetVibrationKey reads the curves there for the pads in `mPlayers`, ending or looping them when
 * the time is up.
 */
#include "input/vibration/VibrationSourceNode.h"

#include "engine/object/Time.h"
#include "input/Player.h"
#include "input/PlayerInput.h"

namespace Vask {

PadSlots PadSlots::Of(const Player* player) {
    // An index of -1 sets no bit, which leaves the first slot alone.
    return player ? WithFirst(player->input->gamePadIndex) : PadSlots{};
}

PadSlots PadSlots::OnlyOf(const Player* player) {
    return player && player->input->gamePadIndex >= 0 ? PadSlots{player->input->gamePadIndex} : Of(player);
}

static VibrationValue ValueAt(const VibrationCurve& curve, float time) {
    return {curve.HighAmplitude.Evaluate(time), curve.HighFrequency.Evaluate(time), curve.LowAmplitude.Evaluate(time),
            curve.LowFrequency.Evaluate(time)};
}

VibrationSourceNode::VibrationSourceNode(VibrationCurve leftCurve, VibrationCurve rightCurve, PadSlots players, std::optional<float> loopPos)
    : mLeftCurve(std::move(leftCurve)), mRightCurve(std::move(rightCurve)), mPlayers(players), mLoopPos(loopPos) {}

void VibrationSourceNode::Reset() {
    mTimer = 0;
    // Without a timestamp the next Update adds no time, so the pause since the last one is not
    // counted.
    mLastTimestamp.reset();
    mPlaying = true;
}

void VibrationSourceNode::Update() {
    VibrationGraphNode::Update();
    const double now = engine::Time::realTime;
    if (mLastTimestamp && !mPaused) mTimer += float(now - *mLastTimestamp);
    // Also set while paused, so that the timer does not jump ahead afterwards.
    mLastTimestamp = now;
}

VibrationKey VibrationSourceNode::GetVibrationKey(int playerIndex) {
    if (!mPlayers.Contains(playerIndex)) return {};
    if (IsDone() && !mLoopPos) mPlaying = false;
    if (!mPlaying || mPaused) return {};
    // Keeps the overshoot: with length 2, `mLoopPos` 0.5 and timer 2.1, it goes on at 0.6.
    if (IsDone()) mTimer += *mLoopPos - Length();
    return {ValueAt(mLeftCurve, mTimer), ValueAt(mRightCurve, mTimer)};
}

} // namespace Vask
