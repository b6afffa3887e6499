/*
 * Runs the first phase as a loop of four routines: fight the turrets, dive, sweep along the deck,
 * back off. The loop has no exit of its own; the phase is over when P1CarrierDestroyed finds
 * enough lifts destroyed and p1FarAway set, which happens at the end of P1BackOff. SetupDeck and
 * InitializeBombing fill the lists of turrets, lifts, bombs and targets that the routines walk
 * through, in this order. A truce spans each change of height: one routine begins it and the next
 * one ends it.
 */
#include "bosses/carrier/Boss_Carrier.h"

#include "audio/Sounds.h"
#include "bosses/carrier/CarrierShaftBombingTarget.h"
#include "bosses/carrier/DefenseWeapon.h"
#include "bosses/common/BossWeapon.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/Renderer.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// ---- while the level loads

void Boss_Carrier::SetupDeck() {
    // Optional weak spots are turrets, the others are lifts. This split also decides which spots
    // AllDefenseWeaponsAreDead looks at.
    for (const Ref<WeakSpot>& spot : phases[0].weakSpotList) {
        spot->colliderHandler->SetColliderType(ColliderType::GROUND);
        if (spot->isOptional) {
            auto* turret = spot->object->GetInChildren<DefenseWeapon>(engine::WithInactive);
            turret->Setup(spot.Get(), spot->object->GetInChildren<BossWeapon>(engine::WithInactive));
            p1DefenseWeakspots.push_back(spot);
            p1DefenseWeapons.emplace_back(turret);
            continue;
        }
        auto* shaft = spot->object->Get<Shaft>();
        const ShaftTuple* plan = GetCorrespondingSpawnTuple(shaft->shaftId);
        // A lift without a plan stays out of p1Shafts, and so gets no bombing target and no
        // launches.
        if (!plan) continue;
        // A wrong index throws here instead of reading past the list. A negative one does so too,
        // because it turns into a huge std::size_t.
        const AircraftTuple& aircraft = aircraftIdList.at(std::size_t(plan->AircraftTuplePointer));
        shaft->Setup(this, spot.Get(), {.aircraftId = aircraft.aircraftId, .initialDelayMod = plan->initialDelayMod,
                                        .spawnDurationMod = plan->spawnDurationMod, .spawnMods = aircraft.spawnMods,
                                        .spawnFollowDuration = spawnFollowPlayerDuration});
        p1Shafts.emplace_back(shaft);
    }
    p1FireTurrets = phases[0].WeaponsInSlot(FIRE_TURRET);
    // The guns stand still while the squad is high above; P1DiveDown lets them turn, and P1BackOff
    // stops them again.
    ToggleFireTurretsRotation(false);
    const auto line = [](CharacterIdentity speaker, const std::string& text) {
        return BossLine(speaker, {.textMakro = text, .duration = 5, .entryPosition = DialogueBoxDirection::BOTTOM});
    };
    diveLine = line(CharacterIdentity::AXIS_LISBET_MORROW, diveText);
    bombLine = line(CharacterIdentity::AXIS_VARRO_KETTEL, bombText);
    // Made here with the other lines, but said in the second phase by UpdateP2Shooting.
    rocketLine = line(CharacterIdentity::AXIS_LISBET_MORROW, rocketText);
    repairLine = line(bossData->bossIdentity, repairText);
}

// Returns null if the lift has no entry. If two entries have the same ID, the first one counts.
// The pointer leads into p1ShaftSpawns, so that list must not change while it is in use.
const Boss_Carrier::ShaftTuple* Boss_Carrier::GetCorrespondingSpawnTuple(int shaftId) const {
    const auto found = std::ranges::find(p1ShaftSpawns, shaftId, &ShaftTuple::shaftId);
    return found == p1ShaftSpawns.end() ? nullptr : &*found;
}

void Boss_Carrier::InitializeBombing() {
    for (PlayerAircraft* player : WingmanManager::Instance()->GetActivePlayerAircrafts()) {
        DroppedBomb* bomb = DroppedBomb::MakeFor(player, "Prefabs/Missions/ShaftDestruction_Bomb", dropDuration, true);
        LayerManager::SetSortingLayer(bomb->object->GetAllInChildren<engine::Renderer>(engine::WithInactive), SortingLayers::ALTITUDE_LOW, RelativeSorting::MIDDLE);
        droppedBombs.emplace_back(bomb);
    }
    // Only lifts with a plan are in this list, so the covered ones cannot be bombed.
    for (const Ref<Shaft>& shaft : p1Shafts) {
        auto* target = shaft->object->GetInChildren<CarrierShaftBombingTarget>(engine::WithInactive);
        target->Initialize(this, shaft->weakSpot.Get(), bombsNeededperShaft);
        bombingTargets.emplace_back(target);
    }
}

// ---- the first phase

Routine Boss_Carrier::Phase1() {
    P1PhaseSetup();
    // With the default position (0, 9.38) the ship stops at (0, 8.38).
    co_await MoveToStation(p1DefensePosition + Vec2(0, -1), p1StartSpeed);
    for (;; co_await NextFrame()) {
        co_await P1DestroyDefense();
        co_await P1DiveDown();
        co_await P1DestroyShafts();
        co_await P1BackOff();
    }
}

// Runs once, before the loop in Phase1. The count of destroyed lifts is therefore kept from round
// to round: one lift in the first round and one in the second are enough for the default of 2.
void Boss_Carrier::P1PhaseSetup() {
    p1DestroyedShaftsCounter = 0;
    p1FarAway = true;
    const Vec2 reach = InBattleArea(p1StrafingExtent), middle(BattleArea::Instance()->battleAreaBounds.center);
    // The ship sways between the two ends, at equal distance from the middle. With an extent of 0
    // both ends are the same, and TwoDimensionalStrafing leaves that axis alone.
    strafeX = {middle.x - reach.x, middle.x + reach.x};
    strafeY = {middle.y - reach.y, middle.y + reach.y};
    MoveTheFight(ALTITUDE::HIGH, 1.5f, p1DestroyDefenseBackgroundScrollSpeed, 1);
    // Shots do not hit the lifts, because only bombs are meant to destroy them.
    for (const Ref<Shaft>& shaft : p1Shafts) shaft->weakSpot->colliderHandler->DisableAllColliders(false);
    ToggleBombingInteraction(false);
    BlockWeakspotImmortalityDuringPlayerDeath(true);
}

// Ends when the turrets are dead or the time is up, and the dive follows in both cases. In a later
// round with the turrets respawned, the full time runs again. Without turrets the loop is skipped,
// because an empty list counts as dead.
Routine Boss_Carrier::P1DestroyDefense() {
    for (float time = 0; time < p1TimeToDestroyDefense && !AllDefenseWeaponsAreDead(); time += DeltaTime()) {
        shootingPatternModule.Update();
        UpdateShafts(shaftSpawnSequenceDefense, shaftSpawnDelayDefense);
        TwoDimensionalStrafing();
        co_await NextFrame();
    }
    diveLine.Say();
    // This truce lasts through the pause and the dive, until P1DiveDown ends it.
    BeginTruce();
    co_await WaitOn(*timeRef, 1);
}

Routine Boss_Carrier::P1DiveDown() {
    // From here until the end of P1BackOff the phase cannot finish, even if enough lifts are
    // destroyed. Otherwise the harrier's phase could begin while the squad is still low above the
    // deck.
    p1FarAway = false;
    // Pattern 1 belongs to the low flight, pattern 0 to the fight from high above.
    shootingPatternModule.GotoPattern(1);
    MoveTheFight(ALTITUDE::LOW, p1DiveDownDuration, p1DestroyShaftsBackgroundScrollSpeed, p1DiveDownDuration);
    Sounds::Play(SoundFxLabel::BossSpecial, {.source = object, .alwaysHearable = true});
    // Swaying can have left the ship anywhere in its range, so the way starts at the real position
    // and not at a fixed one.
    const Vec2 from(object->Position());
    for (Tween dive(*timeRef, p1DiveDownDuration); dive; co_await dive.Next())
        object->SetPosition(Vec3(engine::Lerp(from, p1GoInStartPosition, dive.Part()), 0));
    truce.End();
    ToggleBombingInteraction(true);
    ToggleFireTurretsRotation(true);
    bombLine.Say(false);
}

// Moves the deck past the squad, until the deck ends or enough lifts burn.
Routine Boss_Carrier::P1DestroyShafts() {
    constexpr float isThere = 0.1f;
    // The speed follows from the way and the time. With the defaults the ship moves 19.38 units,
    // from 9.38 down to -10, in 12 seconds, which is about 1.6 units per second.
    const float speed = glm::distance(p1GoInEndPosition, p1GoInStartPosition) / p1TimeToDestroyShafts;
    for (;; co_await NextFrame()) {
        SweepOn(speed);
        // Only the height is compared, with a small tolerance.
        const bool isOver = EnoughShaftsDestroyed() || std::abs(object->Position().y - p1GoInEndPosition.y) <= isThere;
        // If no player is alive and active in the battle area, the sweep goes on being over but
        // does not end: the ship waits at its last position, while guns and lifts carry on, until
        // somebody is back.
        if (isOver && WingmanManager::Instance()->AtLeastOnePlayerAliveAndActiveInBattleArea()) break;
        shootingPatternModule.Update();
        UpdateShafts(shaftSpawnSequenceClose, shaftSpawnDelayClose);
    }
    BeginTruce();
    // Keeps the deck moving during the pause, so that it does not stop with a jerk. SweepOn cannot
    // carry it past the end position.
    for (Tween pause(*timeRef, 1); pause; co_await pause.Next()) SweepOn(speed);
}

Routine Boss_Carrier::P1BackOff() {
    shootingPatternModule.GotoPattern(0);
    MoveTheFight(ALTITUDE::HIGH, p1BackOffDuration + 1, p1DestroyDefenseBackgroundScrollSpeed, p1BackOffDuration);
    ToggleBombingInteraction(false);
    ToggleFireTurretsRotation(false);
    Sounds::Play(SoundFxLabel::BossSpecial, {.source = object, .alwaysHearable = true});
    const Vec2 from(object->Position());
    for (Tween back(*timeRef, p1BackOffDuration); back; co_await back.Next())
        object->SetPosition(Vec3(engine::Lerp(from, p1GoInStartPosition, back.Part()), 0));
    // Set only when the ship has reached its place. If enough lifts are destroyed,
    // P1CarrierDestroyed is true from now on; if not, the turrets come back and Phase1 starts the
    // next round.
    p1FarAway = true;
    if (!EnoughShaftsDestroyed()) RespawnDefenseTurrets();
    truce.End();
}

// Ends everything that Phase1 has begun, because skipping the phase can stop that routine in the middle.
void Boss_Carrier::P1PhaseEnded() {
    ToggleBombingInteraction(false);
    ToggleFireTurretsRotation(false);
    GiveUpDeck();
    truce.End();
}

// ---- steps of the first phase

void Boss_Carrier::BeginTruce() {
    // Each truce needs a matching End. P1DiveDown and P1BackOff do this in the normal course,
    // P1PhaseEnded when the phase is stopped between them.
    truce.HoldFire();
    truce.Protect(WingmanManager::Instance()->GetGoodGuys(true, false));
}

void Boss_Carrier::SweepOn(float speed) {
    object->SetPosition(engine::MoveTowards(object->Position(), Vec3(p1GoInEndPosition, 0), speed * DeltaTime()));
}

// Changes x and y independently, and only where an extent is set.
void Boss_Carrier::TwoDimensionalStrafing() {
    Vec3 place = object->Position();
    if (p1StrafingExtent.x > 0) place.x = strafeX.Step(place.x, p1StrafingSpeedMax.x, DeltaTime());
    if (p1StrafingExtent.y > 0) place.y = strafeY.Step(place.y, p1StrafingSpeedMax.y, DeltaTime());
    object->SetPosition(place);
}

void Boss_Carrier::UpdateShafts(const ShaftSpawns& sequence, float interval) {
    if ((shaftSpawnTimer += DeltaTime()) < interval) return;
    // Starts again from 0, so time beyond the interval is not carried over to the next launch.
    shaftSpawnTimer = 0;
    if (sequence.empty()) return;
    // Both sequences share this pointer, and the remainder keeps it in range when the other list
    // is shorter. Coming from 4, a list of three entries goes on with 5 % 3 = 2. The check for an
    // empty list has to come first, because a remainder by 0 is undefined.
    shaftSpawnSequencePointer = (shaftSpawnSequencePointer + 1) % sequence.size();
    // IDs of lifts that are not in p1Shafts are passed over.
    for (const int id : sequence[shaftSpawnSequencePointer])
        if (const auto found = std::ranges::find(p1Shafts, id, [](const Ref<Shaft>& shaft) { return shaft->shaftId; }); found != p1Shafts.end())
            (*found)->StartSpawnAnimation();
}

// ---- turrets and lifts

bool Boss_Carrier::AllDefenseWeaponsAreDead() const {
    return std::ranges::all_of(p1DefenseWeakspots, [](const Ref<WeakSpot>& turret) { return turret->isDead; });
}

void Boss_Carrier::RespawnDefenseTurrets() {
    // Has to be asked before the turrets get their signal, because the answer can change with it.
    // The captain speaks of repairs only if the squad had destroyed the whole defense, not if time
    // ran out.
    const bool wereShotOff = AllDefenseWeaponsAreDead();
    for (const Ref<DefenseWeapon>& turret : p1DefenseWeapons) turret->RespawnSignal();
    if (wereShotOff) repairLine.Say();
}

// Called when the first phase ends. Destroys the turrets, but leaves one point of health to the lifts that still stand, because
// they can launch aircraft in the second phase, too.
void Boss_Carrier::GiveUpDeck() {
    for (const Ref<WeakSpot>& turret : p1DefenseWeakspots) turret->healthHandler->KillIt(nullptr, true);
    for (const Ref<CarrierShaftBombingTarget>& lift : bombingTargets) lift->BringMeNearDeath();
}

void Boss_Carrier::ToggleBombingInteraction(bool bombingAllowed) {
    for (const Ref<CarrierShaftBombingTarget>& lift : bombingTargets) lift->ToggleInteraction(bombingAllowed);
}

// Reaches only the guns in the slot FIRE_TURRET, not the other weapons of the phase.
void Boss_Carrier::ToggleFireTurretsRotation(bool rotationEnabled) {
    for (const Ref<BossWeapon>& gun : p1FireTurrets) gun->defaultWeapon()->ToggleWeaponMovement(rotationEnabled);
}

} // namespace Vask
