/*
 * Flies a pilot, the boss, a mission's aircraft, the army or the whole squad to a target for a
 * cutscene. Begin finds the unit, waits for a dead player's next life if need be, and SetOff
 * registers an AutopilotMotion that does the actual flying. FlyInTime or FlyAtOwnSpeed then
 * accompanies it frame by frame, turns the unit and decides when it has arrived. End and GiveBack
 * both go through Release, which frees the players and aircraft held for the flight.
 */
#include "level/events/units/Event_Move.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/VaskMath.h"
#include "core/time/Waits.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_AirRace.h"
#include "missions/kinds/Mission_Defense.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/drones/ArmyMemberController.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_Move, LevelEvent)

static WINGMAN_NAME FirstPlayersPilot() {
    return GameConstants::GetFirstPlayerWingmanName(GameController::Instance()->currentLevelData->campaignSide);
}

static IHasMotion* FindMissionUnit() {
    Ref mission = GameController::Instance()->missionManager->currentMission;
    if (!mission) return nullptr;
    Aircraft* fosterling = (*Mission_Defense::fosterling).Get();
    switch (mission->missionType) {
        case MissionType::AceFight: return BossPreloader::Instance()->bossReference.Get();
        case MissionType::AirRace: return (*Mission_AirRace::enemy).Get();
        // A defended aircraft that is already lost counts as no unit, so the move ends at once
        // instead of steering a wreck.
        case MissionType::Defense: return fosterling && !fosterling->alreadyDeadOrGone ? fosterling : nullptr;
        default: return nullptr;
    }
}

void Event_Move::Begin() {
    movedObj = FindUnit();
    if (IsAwaited()) Start(SetOffWithNextLife());
    else SetOff();
}

// Whether the unit is a player who is dead and will come back with another life.
bool Event_Move::IsAwaited() const {
    const Ref player = movedObj.As<PlayerAircraft>();
    // Without extra lives nobody would return, so the event does not wait. Units other than
    // players fail the first test.
    return player && player->alreadyDeadOrGone && GameController::Instance()->availablePlayerExtraLives > 0;
}

// Waits for a dead player's next life, because the cutscene needs this player. The state MOTION_EVENT makes the return faster.
Routine Event_Move::SetOffWithNextLife() {
    HoldState({movedObj.As<Aircraft>()});
    // The unit is looked up anew after each frame, because the record may lead to another aircraft
    // by then. The wait also ends when the last extra life is used up elsewhere.
    for (; IsAwaited(); movedObj = FindUnit()) co_await NextFrame();
    HoldState({});
    SetOff();
}

void Event_Move::SetOff() {
    if (!movedObj) return End();
    SceneObject& body = *movedObj->transform();
    MotionHandler& motion = *movedObj->motionHandler;
    battleAreaTarget = FindTarget();
    motion.StandStill(false);
    const float size = movedObj->altitude ? float(movedObj->altitude->scaleFactor) : 1;
    // A unit that is already close enough gets no autopilot, and the event ends without taking
    // control from the players.
    if (VaskMath::SqrDistance(Vec2(body.Position()), battleAreaTarget) < record->toleranceRadius * size) return End();

    // A duration of 0 means a jump, but only if the unit does not fly at its own speed. That case
    // is passed to the autopilot as a duration of -1.
    const bool instant = !record->useOwnSpeed && record->eventDuration <= 0;
    const float duration = record->useOwnSpeed ? -1 : std::max(record->eventDuration, 0.0f);
    // Removes the autopilot of an earlier move, so that two do not steer the unit at once. This
    // has to happen before the new one is registered, or it would be removed as well.
    motion.UnregisterAllBaseMotionOfType(typeid(AutopilotMotion));
    autopilot = std::make_shared<AutopilotMotion>(movedObj.Get(), AutopilotMotion::Flight{
        .target = battleAreaTarget, .duration = duration, .isInstant = instant,
        .holdPositionAtTheEnd = record->stayOnPosition, .pauseCamFocus = record->pauseCamFocus});
    motion.ImmediateBehaviourChange(autopilot);
    // This switch is static and thus shared by the wingmen. With ignoreSlaves they stop following,
    // and the first player moves alone.
    if (MovesFirstPlayer()) WingmanBaseMotion::followLeader = !record->ignoreSlaves;
    if (record->playAircraftSoundFx) PlayAircraftSound();
    // A jump is over within this frame, so it skips TakeOver and leaves the players in control.
    if (instant) {
        body.SetLocalScale(body.LocalScale() * record->instantScaleFactor);
        return End();
    }
    TakeOver();
    // Gives the first Turn a starting point, from which it derives the direction of flight.
    previousLocalPosition = body.LocalPosition();
    Start(record->useOwnSpeed ? FlyAtOwnSpeed() : FlyInTime());
}

IHasMotion* Event_Move::FindUnit() const {
    Ref wingmen = WingmanManager::Instance();
    Ref army = ArmyMemberController::Instance();
    switch (record->movedObjType) {
        case MovedObjectType::WINGMAN: return wingmen->GetWingman(record->wingman_Name, false);
        case MovedObjectType::BOSS: return BossPreloader::Instance()->bossReference.Get();
        case MovedObjectType::MISSION_OBJ: return FindMissionUnit();
        case MovedObjectType::ARMY: return army ? army->armyMover.get() : nullptr;
        case MovedObjectType::LEADER: break;
    }
    // LEADER means the first player's pilot, even if somebody else leads the formation at the
    // moment.
    if (wingmen->leader && wingmen->leader->wingmanName == FirstPlayersPilot()) return wingmen->leader.Get();
    Wingman* first = wingmen->GetWingman(FirstPlayersPilot(), false);
    // Without the first player, takes the pilot who leads now.
    if (!first) return wingmen->leader && !wingmen->leader->alreadyDeadOrGone ? wingmen->leader.Get() : nullptr;
    // A side effect of the lookup: the pilot no longer counts as waiting to come back into the
    // battle area, as the event is about to move it.
    first->waitingForReEnteringBattleArea = false;
    return first;
}

Vec2 Event_Move::FindTarget() const {
    const SceneObject& body = *movedObj->transform();
    // Turns shares of an area's size into a place, measured from the position of the area or the
    // camera. With a camera view 20 units wide, a targetPosition of 0.25 lies 5 units to the right
    // of the camera.
    const auto within = [this](MoveCenter center) {
        Ref area = BattleArea::Instance();
        Ref camera = CameraSystem::Instance();
        return center == MoveCenter::BATTLE_AREA
                   ? Vec2(area->object->Position()) + record->targetPosition * Vec2(area->battleAreaBounds.Size())
                   : Vec2(camera->gameCamera->object->Position()) + record->targetPosition * Vec2(camera->gameCameraBounds.Size());
    };
    // Relative to the unit by default. The two axes are replaced independently, so a unit can keep
    // its column while it flies to a fixed height.
    Vec2 target = Vec2(body.Position()) + record->targetPosition;
    if (record->useAbsoluteCoordinatesX) target.x = within(record->moveCenterX).x;
    if (record->useAbsoluteCoordinatesY) target.y = within(record->moveCenterY).y;
    if (record->movedObjType == MovedObjectType::LEADER) target.y += movedObj.As<Aircraft>()->radius();
    // Aims so that the mover's first child, not the mover itself, ends at the target height: with
    // the child 3 units above it, the mover stops 3 units lower.
    if (record->movedObjType == MovedObjectType::ARMY && body.ChildCount() > 0) target.y -= body.Child(0)->LocalPosition().y;
    return target;
}

bool Event_Move::MovesFirstPlayer() const {
    return record->movedObjType == MovedObjectType::LEADER ||
           (record->movedObjType == MovedObjectType::WINGMAN && record->wingman_Name == FirstPlayersPilot());
}

void Event_Move::TakeOver() {
    // Remembered for Release, which must free the players only if this event has enslaved them.
    enslavementHappend = MovesFirstPlayer() && !record->ignoreSlaves;
    if (enslavementHappend) GameController::Instance()->EnslaveMultiPlayer();
    if (record->movedObjType == MovedObjectType::WINGMAN) HoldState({movedObj.As<Aircraft>()});
    if (record->movedObjType != MovedObjectType::LEADER) return;
    const std::vector<Wingman*> squad = WingmanManager::Instance()->GetGoodGuys(false, false);
    HoldState({squad.begin(), squad.end()});
}

// Puts the aircraft in `held` into the state MOTION_EVENT, which marks aircraft that an event moves. Ends this state for the
// aircraft that an earlier call has put into it.
void Event_Move::HoldState(std::vector<Ref<Aircraft>> held) {
    // The old list is released before the new one is set, so an aircraft that is in both keeps the
    // state.
    for (const Ref<Aircraft>& aircraft : std::exchange(inMotionEvent, std::move(held)))
        if (aircraft) aircraft->EndAircraftState(AircraftStateType::MOTION_EVENT);
    for (const Ref<Aircraft>& aircraft : inMotionEvent) aircraft->SetAircraftState(AircraftStateType::MOTION_EVENT, false);
}

void Event_Move::PlayAircraftSound() const {
    const auto revUp = [](const Aircraft* aircraft) {
        // The sound comes from the battle area and not from the aircraft, which may still be far
        // outside the screen.
        if (aircraft) Sounds::PlayEngine(aircraft->engineType, EngineSound::ASCENDING, {.source = BattleArea::Instance()->object, .alwaysHearable = true});
    };
    revUp(movedObj.As<Aircraft>().Get());
    if (record->movedObjType == MovedObjectType::LEADER) std::ranges::for_each(WingmanManager::Instance()->GetAllActiveWingmen(false), revUp);
}

// ---- on the way

Routine Event_Move::FlyInTime() {
    std::vector<engine::CurveKey> keys;
    for (const Vec4& key : record->keyFrames) keys.push_back({key.x, key.y, key.z, key.w});
    scaleCurve.SetKeys(std::move(keys));
    // The curve is applied to this size and not to the present one, so the factors do not pile up:
    // at size 2, a curve value of 0.5 gives 1 in every frame.
    startScale = movedObj->transform()->LocalScale();
    for (Tween flight(*movedObj->timeRef, record->eventDuration); flight && !IsGone(); co_await flight.Next()) {
        Scale(flight.Part());
        Turn();
        // Stored after Turn, so that the next frame sees the distance covered in between.
        previousLocalPosition = movedObj->transform()->LocalPosition();
    }
    // If another move has replaced the autopilot, the unit belongs to that move and must not be
    // pulled to this target.
    if (!IsGone() && record->stayOnPosition && movedObj->motionHandler->Has(autopilot.get())) {
        // Puts the unit exactly at its target, because a skip ends the flight before the autopilot has made its last step.
        SceneObject& body = *movedObj->transform();
        Vec3& place = movedObj->motionHandler->realPosition;
        // Measured from realPosition but added to both places, which keeps the offset between
        // them. With realPosition at x 9, the body at 9.2 and the target at 10, both move by 1,
        // and the body rests at 10.2.
        const Vec3 rest(battleAreaTarget - Vec2(place), 0);
        body.SetPosition(body.Position() + rest);
        place += rest;
        Stay();
    }
    End();
}

Routine Event_Move::FlyAtOwnSpeed() {
    constexpr float arrived = 0.1f;         // square of a distance in units
    constexpr float patience = 30;          // seconds; then the level goes on, even if something holds the unit fast
    for (float time = 0; !IsGone(); co_await NextFrame()) {
        // An autopilot that has reached its end may be unregistered already, so this is asked
        // first; otherwise an arrival would be mistaken for a takeover.
        if (!autopilot->reachedEnd && !movedObj->motionHandler->Has(autopilot.get())) break;        // another move has taken over
        Turn();
        if (autopilot->reachedEnd || VaskMath::SqrDistance(Vec2(movedObj->transform()->Position()), battleAreaTarget) <= arrived) {
            if (record->stayOnPosition) Stay();
            break;
        }
        if (time > patience) {
            engine::LogWarning("A move takes too long, so the level goes on without waiting for it");
            break;
        }
        time += std::min(movedObj->timeRef->deltaTime, 1.0f);       // a frame of a skip can be minutes long
    }
    autopilot->ReleaseMotion();         // otherwise an aircraft that is shot down now would come back and fly the rest
    End();
}

bool Event_Move::IsGone() const {
    // Units that are not aircraft count as gone only once their reference is null.
    const Ref aircraft = movedObj.As<Aircraft>();
    return !movedObj || (aircraft && aircraft->alreadyDeadOrGone);
}

void Event_Move::Scale(float part) const {
    // Without key frames the size is left alone. FlyAtOwnSpeed sets no keys, so a move at own
    // speed does not scale.
    if (!scaleCurve.Empty()) movedObj->transform()->SetLocalScale(startScale * scaleCurve.Evaluate(part));
}

void Event_Move::Turn() const {
    SceneObject& body = *movedObj->transform();
    if (record->facing == FACING::NONE) return body.SetLocalAngles(Vec3(0));
    float heading = record->facingAngle;
    if (record->facing != FACING::ANGLE) {
        Ref leader = WingmanManager::Instance()->leader;
        const Vec2 here = body.LocalPosition();
        // PATH looks along the last step, the remaining case towards the leader. A missing leader
        // gives a zero vector, which the next check treats like standing still.
        const Vec2 way = record->facing == FACING::PATH ? here - previousLocalPosition : leader ? Vec2(leader->object->Position()) - here : Vec2(0);
        if (glm::length(way) < 1e-4f) return;       // a unit that stands still keeps its heading
        // Counted from the right, counter-clockwise: flying straight up gives 90 degrees, which
        // becomes an angle of 0 for an upright aircraft and stays 90 for a boss.
        heading = glm::degrees(std::atan2(way.y, way.x));
    }
    // Bosses are built with their noses to the right, all others upwards.
    body.SetLocalAngles(Vec3(Vec2(body.LocalAngles()), record->movedObjType == MovedObjectType::BOSS ? heading : heading - 90));
}

// ---- the end

void Event_Move::Stay() const {
    autopilot->ReleaseMotion();
    // Lasts beyond this event; SetOff of a later move lifts it again.
    movedObj->motionHandler->StandStill(true);
}

void Event_Move::Release() {
    if (std::exchange(enslavementHappend, false)) GameController::Instance()->FreeEnslavedPlayers(0);
    HoldState({});
    // A null autopilot marks the flight as finished. A GiveBack after End therefore changes
    // neither size nor followLeader.
    autopilot = nullptr;
    LetTimelineGoOn();
}

void Event_Move::End() {
    // A living unit may keep its autopilot here, but a lost one must not resume the flight later.
    if (autopilot && IsGone()) autopilot->ReleaseMotion();
    Release();
    OnEventFinished(0);
}

void Event_Move::GiveBack() {
    // Still set only if the flight was cut short. The unit then gets the size at the end of its
    // curve, and the wingmen follow the leader again.
    if (autopilot) {
        autopilot->ReleaseMotion();
        if (!IsGone()) Scale(1);
        if (MovesFirstPlayer()) WingmanBaseMotion::followLeader = true;
    }
    Release();
}

} // namespace Vask
