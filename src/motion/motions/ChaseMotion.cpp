/*
 * Drives a rival in an air race through a small state machine. It flies in to its resting place
 * and stays there; SpeedUp sends it to the advance position, from which it returns to rest, or
 * ends in FAILED after ChaseFailed. Both flights run either on a timed curve or, with
 * doItSmoothly, by damping, and end in Arrive. A returnTimer of 0 marks the start of a flight, so
 * whatever begins one has to clear it. Positions are relative to the unit's parent.
 */
#include "motion/motions/ChaseMotion.h"

#include "core/VaskMath.h"
#include "core/constants/Motions.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "missions/kinds/Mission_AirRace.h"
#include "units/aircraft/Aircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

#include <cmath>

namespace Vask {

static constexpr float smoothTime = 0.1f;

ChaseMotion::ChaseMotion(Aircraft* chaser, float returnDuration)
    : BasicFlightMotion(chaser, FACING::ANGLE, 90), returnDuration(returnDuration) {
    chaser->shootingHandler->rootUnit = chaser;
    ResetStats();
}

void ChaseMotion::ResetStats() {
    failed = false;
    state = ChaseState::INTRO;
    movingObject->shootingHandler->ToggleShooting(false, false);
    Reset();
}

void ChaseMotion::Reset() { returnTimer = pauseTimer = 0; }

// Ends a flight. Smooth flying lasts for one flight only, and the cleared timer makes the next one
// start from the place reached here.
void ChaseMotion::Arrive(ChaseState newState) {
    state = newState;
    doItSmoothly = false;
    currentSpeed = Vec3(0);
    Reset();
}

// A repeated call keeps the speed gained so far, but starts the timed way anew from the current
// place.
void ChaseMotion::SpeedUp() {
    if (state != ChaseState::SPEEDING_UP) currentSpeed = Vec3(0);
    state = ChaseState::SPEEDING_UP;
    returnTimer = 0;
}

// Failure takes effect at the end of the advance: GainGround then goes to FAILED instead of
// RETURNING. ResetStats clears the flag.
void ChaseMotion::ChaseFailed() {
    SpeedUp();
    failed = true;
}

void ChaseMotion::UpdateBaseMotion() {
    newPosition = Moved().LocalPosition();
    // Runs in each frame while the timer is 0, so a resting rival has its latest place ready as
    // the start.
    if (returnTimer == 0) startPosition = newPosition;          // a new flight begins
    switch (state) {
        case ChaseState::INTRO:
        case ChaseState::RETURNING: GoToRest(); break;
        case ChaseState::SPEEDING_UP: GainGround(); break;
        case ChaseState::RESTING:
            if (IsHunting()) AlignWithLeader();
            break;
        case ChaseState::FAILED: break;
    }
}

// Looks at the height only, since x may be chasing the leader. Damping closes the last bit slowly,
// hence the wider tolerance for it.
bool ChaseMotion::HasArrived(float targetHeight) const {
    return std::abs(newPosition.y - targetHeight) <= (doItSmoothly ? 0.1f : 0.01f);
}

Vec3 ChaseMotion::PlaceOnWay(Vec3 target) const {
    // With a returnDuration of 2 and a timer of 1, the curve is read at 0.5. Clamping holds the
    // rival at the curve's end after that.
    return engine::Lerp(startPosition, target, smoothLerp.Evaluate(engine::Clamp01(returnTimer / returnDuration)));
}

void ChaseMotion::GoToRest() {
    const float step = VaskTime::gameplayAndFX.deltaTime;
    const Vec3 target = Mission_AirRace::GetEnemyRestingPosition();
    if (doItSmoothly) {
        // Here returnDuration is the smoothing time, not the length of the flight, and the timer
        // stays at 0.
        newPosition = engine::SmoothDamp(newPosition, target, currentSpeed, returnDuration, Speed(), step);
    } else {
        returnTimer += step;
        newPosition = PlaceOnWay(target);
    }
    if (HasArrived(target.y)) Arrive(ChaseState::RESTING);
}

void ChaseMotion::GainGround() {
    const float step = VaskTime::gameplayAndFX.deltaTime;
    Vec3 target = Mission_AirRace::GetEnemyAdvancePosition();
    if (IsHunting()) target.x = LeaderX();
    returnTimer += step;
    if (doItSmoothly) {
        newPosition = engine::SmoothDamp(newPosition, target, currentSpeed, smoothTime, Speed(), step);
    } else {
        newPosition.y = PlaceOnWay(target).y;
        // x is damped apart from y, because the leader may move sideways during the flight while
        // the height follows the curve.
        newPosition.x = engine::SmoothDamp(newPosition.x, target.x, sidewaysSpeed, smoothTime, Speed(), step);
    }
    if (HasArrived(target.y)) Arrive(failed ? ChaseState::FAILED : ChaseState::RETURNING);
}

bool ChaseMotion::IsHunting() { return Mission_AirRace::currentPlayerRole == PlayerRole::Evader; }

// Moves the rival sideways until it is in line with the players' leader. Then it rests for a moment, so that the players can
// shake it off.
void ChaseMotion::AlignWithLeader() {
    constexpr float near = 1, slowDownDistance = GameConstants::Motions::SLOW_DOWN_DISTANCE, shortestPause = 0.5f, longestPause = 1;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    if (pauseTimer > 0) {
        pauseTimer -= step;
        // Old sideways speed would otherwise carry over into the next damped flight.
        if (pauseTimer <= 0) currentSpeed = Vec3(sidewaysSpeed = 0);
        return;
    }
    const float distance = std::abs(LeaderX() - newPosition.x);
    if (distance <= near) {
        pauseTimer = engine::Random::Play().Float(shortestPause, longestPause);
        return;
    }
    // Slows down in proportion to the distance: at half the scaled slow-down distance the rival
    // flies at half speed.
    const float speed = Speed() * std::min(distance / (AltitudeScale() * slowDownDistance), 1.0f);
    newPosition.x = engine::MoveTowards(newPosition.x, LeaderX(), step * speed);
}

// Converts the leader's x into the space of newPosition. Without a leader it returns the rival's
// own x, so the distance is 0 and the rival stays in its column.
float ChaseMotion::LeaderX() const {
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen || !wingmen->leader) return newPosition.x;
    const Vec3 position = wingmen->leader->object->Position();
    const SceneObject* parent = Moved().Parent();
    return (parent ? parent->ToLocal(position) : position).x;
}

} // namespace Vask
