/*
 * Takes the squad or a single unit to another altitude, which shows as a change of size and, in a
 * fast change, as a tilt of the nose. ChangeAltitude saves the positions of the places, then
 * starts one change per aircraft. From then on UpdateAnchorScaling moves the places, while a
 * routine for each aircraft resizes it over several frames. The routines apply only the difference
 * since the last step, so other code can scale or turn the same unit meanwhile. A unit may vanish
 * between two frames, so they check their reference after each wait.
 */
#include "wingmen/WingmanManager.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/constants/Camera.h"
#include "core/time/Waits.h"
#include "database/GlobalData.h"
#include "engine/base/Curve.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

namespace {

constexpr float tiltIn = GameConstants::Camera::ALTITUDE_CHANGE_TRANSITION_IN_WINGMAN;
constexpr float tiltOut = GameConstants::Camera::ALTITUDE_CHANGE_TRANSITION_OUT_WINGMAN;

float Ease(float t) {
    static const engine::Curve curve = engine::Curve::EaseInOut();
    return curve.Evaluate(engine::Clamp01(t));
}

/// Multiplies a unit's size by a factor, step by step, so that other changes of the size stay in place.
class Resizing {
public:
    explicit Resizing(float scaleChange) : whole(scaleChange) {}

    // Multiplies by the new factor divided by the one reached so far. With `whole` at 0.5,
    // progress 0.5 multiplies by 0.75, and progress 1 then by 0.5 / 0.75, which makes 0.5
    // together. The factor must not become 0, because the next step divides by it.
    void Step(SceneObject& body, float progress) {
        const float next = engine::Lerp(1, whole, progress);
        body.SetLocalScale(body.LocalScale() * (next / reached));
        reached = next;
    }

private:
    float whole;
    float reached = 1;
};

/// A unit that dives lowers its nose and lifts it again; one that climbs does the opposite.
class Nose {
public:
    // The duration must be at least tiltIn + tiltOut, or `hold` is negative and the nose starts
    // back before it has fully turned. If both were 0.5 and the duration 2, `hold` would be 1 and
    // the nose would start back at 1.5.
    Nose(float scaleChange, float duration) : direction(scaleChange < 1 ? 1.0f : -1.0f), hold(duration - tiltIn - tiltOut) {}

    /// Returns the tilt about the x axis, in degrees, `time` seconds after the start.
    float Tilt(float time, float amplitude) {
        // Follows the amplitude up to the first call at or after tiltIn, which still computes the
        // full tilt. After that `top` stays fixed, even if the unit's maximum tilt changes.
        if (!isTurned) top = direction * amplitude * Ease(time / tiltIn);
        isTurned |= time >= tiltIn;
        return engine::Lerp(top, 0, Ease((time - tiltIn - hold) / tiltOut));
    }

private:
    float direction;
    float hold;                     // seconds between the two movements
    float top = 0;                  // degrees that the unit keeps between the two movements
    bool isTurned = false;
};

// `current` is the share of the x angle that the calling routine has added. Only the change is
// applied, so rotation from elsewhere stays, and a `next` of 0 removes the share.
void Pitch(SceneObject& body, float& current, float next) {
    body.SetLocalAngles(body.LocalAngles() + Vec3(next - current, 0, 0));
    current = next;
}

} // namespace

// ---- the formation

void WingmanManager::TellOfAltitudeChange(bool ascends) const {
    Ref battleArea = BattleArea::Instance();
    const EngineSound sound = ascends ? EngineSound::ASCENDING : EngineSound::DESCENDING;
    Sounds::PlayEngine(leader->engineType, sound, {.source = battleArea ? battleArea->object : object, .alwaysHearable = true});
}

static void RumbleAltitudeChange(const PlayerAircraft& aircraft, bool ascends) {
    const GlobalVibrationData::Event& events = VibrationManager::Curves().eventData;
    VibrationManager::PlayVibration(VibrationType::Hindrance, ascends ? events.layerChangeAscending : events.layerChangeDescending,
                                    PadSlots::Of(aircraft.player.Get()));
}

void WingmanManager::ChangeAltitude(ALTITUDE* newAltitude, float timeForChange, bool includeCamera, bool fastChange) {
    if (!newAltitude || !leader || !puppeteerAnchor) return;
    // Has to be computed before currentFormationAltitude is overwritten below, because the factor
    // leads from the old altitude to the new one.
    scalingChange = ALTITUDE::GetScaleFactorForAltitudeChange(currentFormationAltitude, newAltitude);
    anchorScalingDuration = timeForChange;
    scalingTimer = 0;
    // UpdateAnchorScaling multiplies these saved positions, not the current ones, so the factors
    // of successive frames do not pile up.
    for (std::size_t i = 0; i < places; ++i) lastAnchorLocalPosition[i] = wingmanAnchor[i]->LocalPosition();
    lastAnchorLocalPosition[places] = puppeteerAnchor->LocalPosition();

    const bool ascends = scalingChange > 1;
    if (fastChange) {
        if (layerChangeFX) Start(DisplayLayerChangeFX(timeForChange));
        TellOfAltitudeChange(ascends);
    }
    std::vector<Wingman*> formation = GetAllActiveWingmen(false);
    for (PlayerAircraft* player : GetActivePlayerAircrafts()) formation.push_back(player);
    for (Wingman* wingman : formation) {
        const bool isAfraid = fastChange && wingman->hindrance && wingman->hindrance->Is(HINDRANCE_TYPE::ACROPHOBIA);
        if (isAfraid) continue;
        if (auto* player = dynamic_cast<PlayerAircraft*>(wingman); player && fastChange) RumbleAltitudeChange(*player, ascends);
        ChangeWingmanAltitude(wingman, newAltitude, timeForChange, fastChange);
    }
    Ref camera = CameraSystem::Instance();
    if (includeCamera && camera) camera->ChangeGameCameraAltitude(newAltitude, timeForChange);
    // Listeners have to use the argument: while they run, FormationAltitude() still returns the
    // old altitude.
    onAltitudeChange(newAltitude);
    currentFormationAltitude = newAltitude;
}

void WingmanManager::UpdateAnchorScaling() {
    // Tested before the timer advances, so one more call after the time has run out sets the exact
    // end positions. With a duration of 1 and frames of 0.4, the third call brings the timer to
    // 1.2 and the fourth one finishes. A duration of 0 finishes in the first call and never
    // reaches the division.
    const bool isOver = anchorScalingDuration <= scalingTimer;
    if (!isOver) scalingTimer += VaskTime::gameplayAndFX.deltaTime;
    const float change = isOver ? scalingChange : engine::Lerp(1, scalingChange, scalingTimer / anchorScalingDuration);
    for (std::size_t i = 0; i < places; ++i) wingmanAnchor[i]->SetLocalPosition(lastAnchorLocalPosition[i] * change);
    puppeteerAnchor->SetLocalPosition(lastAnchorLocalPosition[places] * change);
    if (isOver) scalingChange = -1;
}

Routine WingmanManager::DisplayLayerChangeFX(float totalDuration) {
    layerChangeFX->Play();
    co_await WaitOn(VaskTime::gameplayAndFX, totalDuration);
    if (layerChangeFX) layerChangeFX->Stop();
}

// ---- one aircraft

void WingmanManager::ChangeWingmanAltitude(Wingman* wingman, ALTITUDE* newAltitude, float timeForChange, bool fastChange) {
    if (timeForChange < 0 || wingman->altitude == newAltitude) return;
    LayerManager::Move(wingman, newAltitude, true);
    // Needs the old altitude, so it must precede the assignment. The colliders take their new size
    // at once, while the visible size usually follows in a routine.
    const float change = ALTITUDE::GetScaleFactorForAltitudeChange(wingman->altitude, newAltitude);
    wingman->altitude = newAltitude;
    wingman->ResizeColliders(change);

    Ref game = GameController::Instance();
    const bool isDead = wingman->isPlayer && wingman->alreadyDeadOrGone && wingman->state == WingmanState::INACTIVE;
    // A dead, inactive player without an extra life left is resized at once. Everybody else gets a
    // routine, which also keeps the aircraft from being hurt while it runs.
    const bool waitsForContinue = isDead && game && game->availablePlayerExtraLives < 1;
    if (waitsForContinue) wingman->object->SetLocalScale(wingman->object->LocalScale() * change);
    else Start(fastChange ? Rescale(wingman, change, timeForChange, true) : GradualRescale(wingman, change, timeForChange, true));
}

void WingmanManager::ShowRescale(Wingman& wingman, bool isChanging) { wingman.PerformingLayerChange = layerChangeActive = isChanging; }

// GradualRescale and Rescale leave the size alone once the aircraft has died, because its death has reset the size.

Routine WingmanManager::GradualRescale(Ref<Wingman> wingman, float scaleChange, float totalDuration, bool makeImmortal) {
    const engine::Block safety = makeImmortal ? wingman->Hold(Freedom::BE_HURT) : engine::Block();
    ShowRescale(*wingman, true);
    Resizing size(scaleChange);
    const int life = wingman->lives;
    for (float time = 0; totalDuration > 0 && time <= totalDuration; co_await NextFrame()) {
        if (!wingman) co_return;
        time += wingman->timeRef->deltaTime;
        if (wingman->lives == life) size.Step(*wingman->object, time / totalDuration);
    }
    if (!wingman) co_return;
    if (wingman->lives == life) size.Step(*wingman->object, 1);
    ShowRescale(*wingman, false);
}

Routine WingmanManager::Rescale(Ref<Wingman> wingman, float scaleChange, float totalDuration, bool makeImmortal) {
    // Ends before the places arrive, but leaves time for both movements of the nose: a change of 4
    // seconds takes 3 here, unless tiltIn + tiltOut is longer.
    const float duration = std::max(tiltIn + tiltOut, 0.75f * totalDuration);
    const engine::Block safety = makeImmortal ? wingman->Hold(Freedom::BE_HURT) : engine::Block();
    const engine::Block dodging = wingman->Hold(Freedom::DODGE), skills = wingman->Hold(Freedom::USE_SKILLS);
    ShowRescale(*wingman, true);
    wingman->motionHandler->layerchangeYModifierTarget = 0;

    Resizing size(scaleChange);
    Nose nose(scaleChange, duration);
    const int life = wingman->lives;
    float pitch = 0;
    for (float time = 0; time <= duration; co_await NextFrame()) {
        if (!wingman) co_return;
        time += wingman->timeRef->deltaTime;
        if (wingman->lives == life) size.Step(*wingman->object, time / duration);
        // Goes on even if the aircraft has died meanwhile. In the last pass `time` is beyond the
        // duration, where the tilt is back at 0, so nothing has to be undone after the loop.
        Pitch(*wingman->object, pitch, nose.Tilt(time, wingman->motionHandler->GetCurrentMaxTilt().x));
    }
    if (!wingman) co_return;
    wingman->motionHandler->layerchangeYModifierTarget = 1;
    ShowRescale(*wingman, false);
}

// ---- other units, such as enemies

Routine WingmanManager::LayerChangeRoutine(ALTITUDE* newAltitude, Ref<VaskModularUnit> unit) {
    constexpr float duration = tiltIn + tiltOut;
    if (!unit || !unit->motionHandler || !newAltitude) co_return;
    const float scaleChange = ALTITUDE::GetScaleFactorForAltitudeChange(unit->altitude, newAltitude);
    const Ref<Aircraft> aircraft = unit.As<Aircraft>();
    const int life = aircraft ? aircraft->lives : 0;
    unit->motionHandler->layerchangeYModifierTarget = 0;
    Resizing size(scaleChange);
    Nose nose(scaleChange, duration);
    float pitch = 0;
    for (float time = 0; time <= duration; co_await NextFrame()) {
        // Unlike the squad's routines, this one gives up as soon as the number of lives has
        // changed, and the altitude then stays as it was.
        if (!unit || (aircraft && aircraft->lives != life)) co_return;
        size.Step(*unit->object, time / duration);
        // Removes the last frame's tilt first, so that the clamp below is called while the unit
        // has only its other rotation.
        Pitch(*unit->object, pitch, 0);
        const MotionHandler& motion = *unit->motionHandler;
        Pitch(*unit->object, pitch, motion.ClampRotationToMaxTilt({nose.Tilt(time, motion.GetCurrentMaxTilt().x), 0, 0}).x);
        time += unit->timeRef->deltaTime;
    }
    if (!unit || (aircraft && aircraft->lives != life)) co_return;
    // The clock advances after the step here, so the last pass can stop short of the end. These
    // two lines bring size and tilt to their final values.
    size.Step(*unit->object, 1);
    Pitch(*unit->object, pitch, 0);
    unit->motionHandler->layerchangeYModifierTarget = 1;
    if (aircraft) aircraft->SetNewAltitude(ALTITUDE::GetEnumFromAltitude(newAltitude), false, false);
    else unit->altitude = newAltitude;
}

} // namespace Vask
