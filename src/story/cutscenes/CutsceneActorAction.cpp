/*
 * Carries one actor through a cutscene, from its place on an anchor back into the fight. A unit of
 * the level goes through TakeIn, which remembers its parent and altitude and sends it to the
 * anchor, then HangOnAnchor, which ties it there, and finally ConvertToPrevious, which undoes
 * both. Other aircraft are put on the anchor by CutsceneHandler and leave through ConvertToEnemy.
 * MorphBack picks between the two ways by specialActor; both the clip's flag and the handler call
 * it. In between, Tick turns the clip's flags into single actions.
 */
#include "story/cutscenes/CutsceneActorAction.h"

#include "bosses/common/Boss.h"
#include "core/time/Waits.h"
#include "database/events/EventData_Story.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/motions/AutopilotMotion.h"
#include "motion/motions/FollowSplineMotion.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(CutsceneActorAction, Component, actionRelease, actionShoot, actionMakeEnemy, actionRemove, actionSorting, actionColorizing,
       actionTriggerAnimation, actionColoringColor, colorizingDuration, animationTriggerID)

void CutsceneActorAction::InitializeActor() {
    myModularUnit = object->GetInChildren<Aircraft>(engine::WithInactive);
    mySubAnimator = object->GetInChildren<engine::Animator>(engine::WithInactive);
}

SceneObject* CutsceneActorAction::Actor() {
    // CutsceneHandler and TakeIn set the actor; without them the anchor's first child counts. Once
    // found it is kept, so it is still known after ReleaseMe has taken it off the anchor.
    if (!myActorTransform) myActorTransform = object->Children().First();
    return myActorTransform.Get();
}

// ---- actions, started by the clip's flags

static bool HasRisen(bool flag, bool& before) { return !std::exchange(before, flag) && flag; }

// Release and shoot act when their flag goes up, and it must go down before they act again.
// Sorting acts on both changes, since a second reversal restores the order. The colour and
// animation flags are cleared as they are read, so a clip that sets the first one again starts a
// new blend from the present colours.
void CutsceneActorAction::Tick() {
    if (HasRisen(actionRelease, triggerRelease)) ReleaseMe();
    if (HasRisen(actionShoot, triggerShoot)) Shoot();
    if (actionMakeEnemy) MorphBack();
    if (std::exchange(triggerSorting, actionSorting) != actionSorting) UpdateSorting();
    if (std::exchange(actionColorizing, false)) {
        Stop(tint);
        tint = Start(UpdateColors());
    }
    if (std::exchange(actionTriggerAnimation, false) && !std::exchange(triggerSubAnimation, true) && mySubAnimator)
        mySubAnimator->SetTrigger(animationTriggerID);
}

void CutsceneActorAction::ReleaseMe() {
    if (SceneObject* actor = Actor()) actor->SetParent(nullptr, engine::KeepWorld);
}

// Fires one volley, even if the actor's guns are off, as most are. Units of the level do not fire, because TakeIn forbids it.
void CutsceneActorAction::Shoot() {
    if (!myModularUnit) myModularUnit = object->GetInChildren<Aircraft>(engine::ActiveOnly);
    if (!myModularUnit || !myModularUnit->weaponHandler) return;
    ShootingHandler& guns = *myModularUnit->shootingHandler;
    const bool wereOn = std::exchange(guns.isActive, true);
    myModularUnit->weaponHandler->ShootAllWeapons(false);
    guns.isActive = wereOn;
}

void CutsceneActorAction::UpdateSorting() {
    if (myRenderers.empty() || !myRenderers.front()) {
        const auto found = object->GetAllInChildren<engine::Renderer>(engine::WithInactive);
        myRenderers.assign(found.begin(), found.end());
    }
    // An order of 3 becomes -3, and the next call makes it 3 again; 0 stays 0.
    for (const Ref<engine::Renderer>& renderer : myRenderers)
        if (renderer) renderer->sortingOrder = -renderer->sortingOrder;
}

Routine CutsceneActorAction::UpdateColors() {
    // Each sprite blends from its own colour, noted at the start. The references are checked in
    // each frame because a sprite may be gone before the blend ends.
    std::vector<std::pair<Ref<engine::SpriteRenderer>, Color>> originals;
    for (auto* sprite : object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) originals.emplace_back(sprite, sprite->color);
    for (Tween blend(VaskTime::gameplayAndFX, colorizingDuration); blend; co_await blend.Next())
        for (const auto& [sprite, original] : originals)
            if (sprite) sprite->color = engine::Lerp(original, actionColoringColor, blend.Part());
}

// ---- out of the fight

// Moves a unit to another altitude, unless it has died and so has none. The WingmanManager runs the change, because the
// cutscene may be gone before the unit arrives.
static void BringToAltitude(VaskModularUnit& unit, ALTITUDE* altitude) {
    if (!altitude || !unit.altitude || unit.altitude == altitude) return;
    WingmanManager::Instance()->Start(WingmanManager::LayerChangeRoutine(altitude, &unit));
    if (auto* boss = dynamic_cast<Boss*>(&unit)) boss->AdjustForNewAltitude(altitude, false, true);
    else if (auto* aircraft = dynamic_cast<Aircraft*>(&unit)) aircraft->SetNewAltitude(ALTITUDE::GetEnumFromAltitude(altitude), true, false);
}

void CutsceneActorAction::TakeIn(VaskModularUnit& unit, const EventData_Cutscene& data, bool teleport) {
    myModularUnit = &unit;
    myActorTransform = unit.object;
    specialActor = willMorphBack = true;
    // Noted before the unit is moved, because the steps below can change both, and
    // ConvertToPrevious needs the old values.
    previousAnchor = unit.object->Parent();
    previousAltitude = unit.altitude;
    // The holds last as long as they stay in onStage; clearing it in ConvertToPrevious gives the
    // freedoms back.
    for (Freedom freedom : {Freedom::FIRE, Freedom::BE_TOUCHED}) onStage.push_back(unit.Hold(freedom));

    const Vec2 place = object->Position();
    if (teleport) {
        unit.object->SetParent(object, engine::KeepWorld);
        unit.object->SetPosition(Vec3(place, unit.object->Position().z));
    }
    if (auto* moving = dynamic_cast<IHasMotion*>(&unit)) {
        MotionHandler& motion = *unit.motionHandler;
        if (const auto current = motion.GetCurrentBaseMotion()) current->Reset();
        // The target is the anchor's place at this moment. With `teleport` the unit is there
        // already, and the motion just holds it.
        const AutopilotMotion::Flight flight{.target = place, .holdPositionAtTheEnd = true, .pauseCamFocus = dynamic_cast<PlayerAircraft*>(&unit) != nullptr};
        motion.ImmediateBehaviourChange(std::make_shared<AutopilotMotion>(moving, flight));
        if (!data.useIdleMotions) motion.FadeOutRelativeMotion(1);
    }
    if (auto* aircraft = dynamic_cast<Aircraft*>(&unit)) aircraft->SetAircraftState(AircraftStateType::CUTSCENE, false);
    BringToAltitude(unit, ALTITUDE::GetAltitudeFromEnum(data.altitudeEnum));
    if (auto* boss = dynamic_cast<Boss*>(&unit)) boss->SilenceCurrentPhase();
}

void CutsceneActorAction::HangOnAnchor() {
    if (!myActorTransform || triggerEnemy) return;
    myActorTransform->SetParent(object, engine::KeepWorld);
    myActorTransform->SetLocalAngles(Vec3(0));
    // MOVE is held only now, because until the clip plays the unit may still be flying to its
    // anchor.
    if (specialActor && myModularUnit) onStage.push_back(myModularUnit->Hold(Freedom::MOVE));
}

// ---- back into the fight

void CutsceneActorAction::MorphBack() {
    // willMorphBack is tested first, so a call that comes before it is set does not use up the one
    // conversion.
    if (!willMorphBack || std::exchange(triggerEnemy, true)) return;
    if (specialActor) ConvertToPrevious();
    else ConvertToEnemy();
}

void CutsceneActorAction::ConvertToPrevious() {
    if (!myModularUnit) return;
    VaskModularUnit& unit = *myModularUnit;
    auto* boss = dynamic_cast<Boss*>(&unit);
    unit.object->SetParent(previousAnchor.Get(), engine::KeepWorld);
    onStage.clear();
    if (Ref motion = unit.motionHandler) {
        // The autopilot would go on holding the unit at the anchor's place, so it goes before the
        // unit's relative motion returns.
        motion->UnregisterAllBaseMotionOfType(typeid(AutopilotMotion));
        motion->ActivateRelativeMotion(SkipHandler::IsSkippingActive() && !boss);
    }
    BringToAltitude(unit, previousAltitude);
    if (boss) boss->SilenceCurrentPhase();
    if (auto* aircraft = dynamic_cast<Aircraft*>(&unit)) aircraft->EndAircraftState(AircraftStateType::CUTSCENE);
}

void CutsceneActorAction::ConvertToEnemy() {
    Aircraft* aircraft = Actor() ? Actor()->Get<Aircraft>() : nullptr;
    if (!aircraft) return engine::LogError("Cutscene Event calls for ActionMakeEnemy but there is no Enemy...");
    // An aircraft that has lost its health during the cutscene stays out; triggerEnemy is already
    // set, so this is not tried again.
    if (aircraft->healthHandler->GetCurrentHealth() <= 0) return;
    aircraft->object->SetParent(BattleArea::Instance()->object, engine::KeepWorld);
    aircraft->timeRef = &VaskTime::gameplayAndFX;
    aircraft->colliderHandler->EnableAllColliders(false);

    // IDs count from 1, so actor 3 uses index 2 of the list. Its enemyData is there, because
    // PreloadAircraft sets willMorphBack only after it got an aircraft through that data.
    const SpawnUnitData& spawn = *myCutsceneHandler->cutsceneActors.at(std::size_t(myActorID - 1)).enemyData;
    auto path = std::make_shared<std::vector<FlightPoint>>(FormationPreloader::GetFlightData(spawn));
    // The path is a vector of its own, so fitting it to the altitude does not change the
    // formation's data.
    FormationPreloader::AdjustSplineToAltitude(*path, ALTITUDE::GetAltitudeFromEnum(spawn.altitudeEnum));
    MotionHandler& motion = *aircraft->motionHandler;
    motion.realPosition = aircraft->object->Position();
    motion.RegisterBehaviour(std::make_shared<FollowSplineMotion>(aircraft, spawn, path, FollowSplineMotion::Options{.isRelativeMotion = true}));
    motion.StandStill(false);
    motion.ActivateRelativeMotion(SkipHandler::IsSkippingActive());

    // Aircraft that may shoot at any time got this behaviour in PreloadAircraft already.
    if (!aircraft->alwaysAllowShooting) {
        aircraft->shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
        aircraft->shootingHandler->isActive = true;
    }
    GameController::Instance()->activeBattleParticipants->Register(aircraft, true);
    aircraft->SetGotActivated(true);
    aircraft->EndAircraftState(AircraftStateType::CUTSCENE);
}

} // namespace Vask
