/*
 * Brings help and pickups into a running level: an aircraft that crosses the battle area, a drone
 * for a pilot, crates, and the boss's drops. The drone and the crates are set up entirely within
 * Begin. The aircraft, and boss drops with a duration, need a routine that runs over several
 * frames, then calls GiveBack and finishes the event. GiveBack takes what it handles out of its
 * member, so that a second call does not handle it again.
 */
#include "level/events/units/SupportEvents.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/drops/Drop.h"
#include "missions/drops/DropManager.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/Drone.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_CallForSupport, LevelEvent)
FIELDS(Event_DroneSpawn, LevelEvent)
FIELDS(Event_DropSpawn, LevelEvent)
FIELDS(Event_MedalSpawn, LevelEvent)

// ---- support

void Event_CallForSupport::Begin() {
    const auto prepared = EventDataPreloader::Instance()->GetPreloadedEventObject(typeid(Aircraft), record->spawningAircraftID);
    supporterAircraft = prepared ? prepared->dataObject : nullptr;
    if (!supporterAircraft) return OnEventFinished(0);      // the preloader has logged why
    supporterAircraft->BeginLife({.part = NewLife::Part::Bystander, .altitude = ALTITUDE::GetAltitudeFromEnum(record->spawningAltitude),
                                  .parent = BattleArea::Instance()->object});
    // With a leader, the aircraft flies at the leader's altitude. The record's altitude then only
    // serves for the start of its life and for the size of the path in FlyOver.
    if (Ref leader = WingmanManager::Instance()->leader) supporterAircraft->SetAltitude(leader->altitude);
    // Keeps the guns silent until FlyOver sees the aircraft above the middle of the area.
    supporterAircraft->shootingHandler->alwaysAllowShooting = false;
    supporterAircraft->shootingHandler->ToggleShooting(false, true);
    Start(FlyOver());
}

Routine Event_CallForSupport::FlyOver() {
    Ref area = BattleArea::Instance();
    const Vec3 middle = area->object->Position();
    const Vec2 size = area->GetCorrespondingBattleAreaSize(ALTITUDE::GetAltitudeFromEnum(record->spawningAltitude));
    bool triggered = false;
    for (Tween flight(VaskTime::gameplayAndFX, record->eventDuration); flight && supporterAircraft; co_await flight.Next()) {
        // Both positions are fractions of the area's size, counted from its middle. With a height
        // of 10, a flight from -0.6 to 0.6 is 3 below the middle after a quarter of the time and 3
        // above it after three quarters. The middle was read once, so the path stays where it was
        // at the start.
        const Vec2 place = size * glm::mix(record->spawningStartPosition, record->spawningEndPosition, flight.Part());
        supporterAircraft->object->SetPosition(middle + Vec3(place, 0));
        if (flight.Part() >= 1) break;
        // The order of the two conditions matters: triggered is set only once the aircraft is
        // above the middle, and from then on skips the lines below. So fire is opened once, and
        // not at all on a path that stays in the lower half.
        if (place.y <= 0 || std::exchange(triggered, true)) continue;
        supporterAircraft->shootingHandler->ToggleShooting(true, true);
        supporterAircraft->shootingHandler->alwaysAllowShooting = true;         // even if no enemy flies at its altitude
        supporterAircraft->weaponHandler->ShootAllWeapons(false);
    }
    GiveBack();
    OnEventFinished(0);
}

void Event_CallForSupport::GiveBack() {
    // Emptying the member also ends the loop in FlyOver. The aircraft is switched off and not
    // destroyed, because it came ready-made from the preloader.
    const Ref<Aircraft> leaving = std::exchange(supporterAircraft, nullptr);
    if (!leaving) return;
    leaving->SetGotActivated(false);
    leaving->object->SetActive(false);
}

// ---- a drone

Wingman* Event_DroneSpawn::FindHost() const {
    Ref wingmen = WingmanManager::Instance();
    Wingman* host = wingmen->GetWingman(record->wingmanReference, false);
    // Only CHANGE_LIVING_PLAYER_HOST accepts a substitute, a random living player. Otherwise a
    // missing pilot gives null, and Begin spawns no drone.
    if (host || record->droneOnHostDeath != DroneOnHostDeath::CHANGE_LIVING_PLAYER_HOST) return host;
    return VaskUtil::ChooseRandomly(wingmen->GetLivingPlayers());
}

void Event_DroneSpawn::Begin() {
    // Reported first, so that the early returns below leave a finished event behind. The drone
    // stays on after it.
    OnEventFinished(0);
    Wingman* host = FindHost();
    if (!host) return;
    drone = std::make_shared<Drone>(record->aircraftSpawnDbItemID, DroneSetup{
        .host = host, .rendererReference = host, .faction = host->faction, .altitude = host->altitude,
        .shootingStyle = record->shootingStyle, .followStyle = record->followStyle, .facing = FACING::ANGLE, .distance = record->distance,
        .linkedToPlayerLayerChange = record->linkedToPlayerLayerChange, .canDodge = record->canDodge, .dodgeValue = record->dodgeChance,
        .isImmortal = record->immortal});
    if (!drone->aircraft) return;           // the pool has logged why
    // Replaces the drone's shooting behaviour with one tied to the leader's guns. Without a
    // leader, the drone keeps the behaviour it was built with.
    if (Ref leader = WingmanManager::Instance()->leader; leader && record->shootingStyle == ShootingStyle::LINKED2LEADER)
        drone->aircraft->shootingHandler->ImmediateBehaviourChange(std::make_shared<WingmanBaseShootingBehaviour>(leader->shootingHandler.Get()));
    // The record counts in half sizes of the area: with extents of (10, 6), a position of (0.5,
    // -1) becomes (5, -6).
    drone->Activate(Vec2(BattleArea::Instance()->battleAreaBounds.extents) * record->spawnPosition);
    GameController::Instance()->levelBackgroundManager->activeSkyObjects.push_back(drone->aircraft->object);
    if (record->droneOnHostDeath == DroneOnHostDeath::DIE_ON_FIRST_DEATH) drone->LinkFateOnSingleDeath(host);
    if (record->droneOnHostDeath == DroneOnHostDeath::CHANGE_LIVING_PLAYER_HOST) drone->RotatingFateOnWingmanDeath(host);
    drone->DespawnOnPlayerDespawn();
}

// ---- crates

void Event_DropSpawn::Begin() {
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    Ref drops = GameController::Instance()->dropManager;
    for (float across : record->battleAreaRelativeX) {
        // Across counts from the left edge: in an area from -10 to 10 with a half height of 6,
        // 0.75 gives the place (5, 7), one unit higher than the half height.
        const Vec2 place(area.Min().x + area.Size().x * across, area.extents.y + 1);
        if (record->skillUnlock)
            drops->SpawnPowerUp(place, record->wingmanName, record->skillLabel, record->skillRank, record->skillDisplayId, record->manipulateSaveGame, nullptr, 1);
        else drops->SpawnPowerUp(place, nullptr, 1, false);
    }
    OnEventFinished(0);
}

// ---- the boss's drops

void Event_MedalSpawn::Begin() {
    if (record->spawnType == DropSpawnType::BOSS_DROP && !SkipHandler::IsSkippingActive()) Emit();
    // Without a duration, or if Emit has produced nothing, there is nothing to wait for, and the
    // event ends in this frame.
    if (record->eventDuration > 0 && !drops.empty()) {
        Start(CollectLater());
        return;
    }
    // Forgetting the drops leaves them to whoever flies into them; if they stayed in the list,
    // GiveBack would hand them to the leader.
    drops.clear();
    if (!SkipHandler::IsSkippingActive(true)) NoteCollected();
    OnEventFinished(0);
}

Vec3 Event_MedalSpawn::SpawnPoint() const {
    // Emit, the only caller, has already made sure that there is a boss.
    if (record->useCurrentBossPosition) return BossPreloader::Instance()->bossReference->FocusPoint()->Position();
    // The offset is in world units from the camera, but in fractions of the area's size from the
    // area's center: (0.25, 0.5) in an area of 20 by 12 means 5 to the right and 6 up.
    const Vec2 offset(record->relativeOnScreenPositionX, record->relativeOnScreenPositionY);
    if (record->positionCenter == MoveCenter::CAMERA) return Vec3(Vec2(CameraSystem::Instance()->gameCamera->object->Position()) + offset, 0);
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    return Vec3(Vec2(area.center) + offset * Vec2(area.Size()), 0);
}

void Event_MedalSpawn::Emit() {
    Ref bosses = BossPreloader::Instance();
    Ref boss = bosses->bossReference;
    if (!boss || bosses->droppedBossItems.empty()) return;
    const bool isHandedOver = record->eventDuration > 0;        // otherwise players have to fly into the drops
    for (Drop* drop : GameController::Instance()->dropManager->DropSpecificItems(bosses->droppedBossItems, SpawnPoint(), boss.As<IHaveRenderer>().Get(),
                                                                                 isHandedOver, record->emissionRadius))
        drops.push_back(drop);
    Sounds::Play(SoundFxLabel::BossMedalSpawn, {.source = boss->object, .alwaysHearable = true});
}

Routine Event_MedalSpawn::CollectLater() {
    // Nobody can touch the drops during the wait. HandOver still works afterwards, because it
    // reports the collision itself.
    for (const Ref<Drop>& drop : drops) drop->colliderHandler->DisableAllColliders(false);
    co_await WaitOn(VaskTime::gameplayAndFX, record->eventDuration);
    if (SkipHandler::IsSkippingActive()) drops.clear();        // Event_LevelEnd brings them again
    GiveBack();
    OnEventFinished(0);
}

void Event_MedalSpawn::GiveBack() {
    Ref leader = WingmanManager::Instance()->leader;
    // Without a leader the drops stay in the list and are not noted as collected. The same return
    // is taken after CollectLater has cleared the list.
    if (drops.empty() || !leader) return;
    for (const Ref<Drop>& drop : std::exchange(drops, {})) HandOver(drop.Get(), *leader);
    NoteCollected();
}

void Event_MedalSpawn::NoteCollected() const {
    if (record->spawnType == DropSpawnType::BOSS_DROP) BossPreloader::Instance()->CollectBossDrops();
}

void Event_MedalSpawn::HandOver(Drop* drop, Wingman& collector) {
    if (!drop) return;
    drop->CollectPreparation(&collector);
    auto& own = drop->colliderHandler->Colliders;
    auto& others = collector.colliderHandler->Colliders;
    // One collider of each side is enough to stand for the touch. If either side has none, the
    // drop is prepared but not collected here.
    if (!own.empty() && !others.empty()) drop->colliderHandler->CollisionDetected(*own.front(), *others.front());
}

} // namespace Vask
