/*
 * Runs a formation once it is built: switches it on and off, keeps its rows apart and makes its
 * aircraft shoot faster. Each tick first looks for a row that has entered the battle area, then
 * adjusts the rows' speeds and checks whether any aircraft are left. Enragement begins only after
 * the entry. Rows are stored from the rearmost to the foremost and may be null, so loops over them
 * skip empty entries.
 */
#include "motion/formations/FormationManager.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "flow/game/GameController.h"
#include "motion/formations/SubFormation.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/Aircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(FormationManager, VaskModularUnit, subFormationPrefab)

static constexpr float parked = -666;           // z of a formation that is switched off

std::vector<Aircraft*> FormationManager::GetAircrafts() const {
    std::vector<Aircraft*> all;
    for (const auto& row : subFormations) {
        if (!row) continue;
        const std::vector<Aircraft*> some = row->GetAircrafts();
        all.insert(all.end(), some.begin(), some.end());
    }
    return all;
}

// ---- on and off

void FormationManager::ToggleFormationActivity(bool enabled, bool registerFormation) {
    object->SetActive(enabled);
    object->SetPosition({Vec2(object->Position()), enabled ? 0 : parked});
    // Set on both switches, so the next activation reports its entry again.
    notYetEnteredBattleArea = true;
    for (Aircraft* aircraft : GetAircrafts()) {
        if (enabled) aircraft->JoinFight(registerFormation ? NewLife::Part::Fighter : NewLife::Part::Bystander);
        else aircraft->SetGotActivated(false);
        aircraft->motionHandler->useRelativeMotion = enabled;
    }
    for (const auto& row : subFormations) {
        if (!row) continue;
        row->Toggle(enabled);
        if (enabled && playsEngineSound && row->motionHandler->GetSpeed() > 0)
            Sounds::PlayFormation(aircraftsEngineType, row->object);
    }
    if (enabled) PlayIdleSounds();
    Ref pilots = PilotSystem::Instance();
    // Holds() keeps the formation from being counted again if it is switched on twice in a row.
    if (!enabled) comesFromSouth.Release();
    else if (fromSouth && pilots && !comesFromSouth.Holds()) comesFromSouth = engine::Block(pilots->enemiesFromSouth);
}

void FormationManager::PlayIdleSounds() {
    for (Aircraft* aircraft : GetAircrafts()) aircraft->PlayIdleSound();
}

void FormationManager::AdjustSpawnPosition(const ALTITUDE* playerAltitude) {
    constexpr float usualAspect = 16.0f / 9;        // flight paths begin just outside of such a view
    Ref battleArea = BattleArea::Instance();
    if (!battleArea || !playerAltitude) return;
    const Vec2 seen = battleArea->GetCorrespondingBattleAreaSize(playerAltitude);
    // Compares the diagonals of the two views. If players see less than the formation's own
    // altitude shows, this is negative and counts as 0 below, so rows are not moved closer.
    const float farther = glm::length(seen) - glm::length(battleArea->GetCorrespondingBattleAreaSize(altitude));
    // What the view has beyond 16:9, as far as the flight goes sideways: a view of 40 by 18 is 8
    // wider than 32, which counts fully for a direction of (1, 0) and not at all for (0, 1).
    const float wider = (seen.x - seen.y * usualAspect) * std::abs(formationSpawnOrientation.x);
    // Half, because the extra view is spread over two sides, and negative, because rows back off
    // against their flight. With farther at 6 and wider at 8, a direction of (1, 0) moves them by
    // -7 in x. The shift is added to the present position, so a second call moves them again.
    const Vec3 way(formationSpawnOrientation * (-0.5f * (std::max(farther, 0.0f) + std::max(wider, 0.0f))), 0);
    for (const auto& row : subFormations)
        if (row) row->object->SetLocalPosition(row->object->LocalPosition() + way);
}

// ---- every frame

void FormationManager::Tick() {
    // Comes first, so that enragement can begin in the same frame as the entry.
    CheckEntering();
    if (!KeepTogether()) ToggleFormationActivity(false, true);
    else if (!notYetEnteredBattleArea) CheckEnrage();
}

void FormationManager::CheckEntering() {
    if (!notYetEnteredBattleArea) return;
    const auto first = std::ranges::find_if(subFormations, [](const Ref<SubFormation>& row) { return row && row->enteredBattleArea; });
    if (first == subFormations.end()) return;
    // Cleared before the event, so that a listener who switches the formation on again does not
    // have its fresh flag overwritten.
    notYetEnteredBattleArea = false;
    onFirstSubformationEnteredBattleArea(first->Get());
}

// Returns false once all aircraft have gone.
bool FormationManager::KeepTogether() {
    bool isAnybodyLeft = false;
    // Tests before it counts down: three rows give 2, 1, 0, and none give no round, without the
    // unsigned index wrapping inside the loop.
    for (std::size_t row = subFormations.size(); row-- > 0;) {
        if (!subFormations[row]) continue;
        if (spawnUnitData->lockedFormation && !isJumper) CatchUp(row);
        isAnybodyLeft |= subFormations[row]->StillAircraftsActive();
    }
    return isAnybodyLeft;
}

float FormationManager::GetSquareDistanceToPredecessor(std::size_t row) const {
    // Looks past rows that are null or have no active aircraft, so a row behind a gap measures to
    // the next living one and closes up.
    for (std::size_t ahead = row + 1; ahead < subFormations.size(); ++ahead)
        if (subFormations[ahead] && subFormations[ahead]->StillAircraftsActive())
            return VaskMath::SqrDistanceTo2D(subFormations[row]->object->Position(), subFormations[ahead]->object->Position());
    // The foremost row has nobody to follow and counts as being at exactly the right distance.
    return rowSpacingSqr;
}

// Sets the row's speed by its distance to the row ahead: a little faster if it lags behind, slower if it comes too close.
void FormationManager::CatchUp(std::size_t row) {
    constexpr float farthest = 1.25f;
    // Begins just below 0, so even a distance of 0 gives a factor above 0. The next frame divides
    // by that factor.
    static const engine::Curve speedByDistance = engine::Curve::EaseInOut(-0.001f, 0, 1.26f, 1.1f);
    // A ratio of squares: half the wanted spacing gives 0.25, and twice the spacing gives 4, which
    // is cut to 1.25.
    const float distance = VaskMath::Clamp(GetSquareDistanceToPredecessor(row) / rowSpacingSqr, 0.0f, farthest);
    const float factor = speedByDistance.Evaluate(distance);
    // Others may change speedModifier too, so only this row's old share is replaced: going from
    // 0.8 to 1 multiplies it by 1.25.
    subFormations[row]->motionHandler->speedModifier *= factor / distanceSpeedModifiers[row];
    distanceSpeedModifiers[row] = factor;
}

// ---- enragement: aircraft shoot faster after losses, or after a time

void FormationManager::CheckEnrage() {
    switch (spawnUnitData->enrageType) {
        case EnrageType::NONE: break;
        case EnrageType::SURVIVOR: {
            int survivors = 0;
            for (const auto& row : subFormations) survivors += row ? row->StillAircraftsAlive() : 0;
            AnswerLosses(estimatedAircraftCount - survivors);
            break;
        }
        case EnrageType::TIME:
            if (isEnraged) break;
            enrageTimer -= VaskTime::gameplayAndFX.deltaTime;
            if (enrageTimer > 0) break;
            isEnraged = true;
            // Negative seconds shorten the shooting times. This happens once, as isEnraged blocks
            // further rounds.
            ModifyShootingTimes(-spawnUnitData->enrageMod);
            break;
        case EnrageType::ACTIVE: CheckEnrageActive(); break;
    }
}

// Makes the aircraft shoot faster with each enemy that is lost at the players' altitude, and slower again with each new one.
// Counts the enemies from when the formation has reached the battle area.
void FormationManager::CheckEnrageActive() {
    Ref game = GameController::Instance();
    if (!game || !game->activeBattleParticipants) return;
    const int enemies = game->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude();
    if (activeEnemiesAtStart < 0) {
        const float step = VaskTime::levelExecution.deltaTime;
        enrageTimer += step;
        // From a timer of 0 and steps of 0.02, the first call stops at 0.02 and the second goes on
        // with 0.04.
        if (enrageTimer <= step) return;
        activeEnemiesAtStart = enemies;
    }
    AnswerLosses(activeEnemiesAtStart - enemies);
}

void FormationManager::AnswerLosses(int lost) {
    if (lost == enrageCount) return;
    // Only the difference to the losses already answered is applied. With enrageMod at 0.5, going
    // from 0 to 2 losses gives -1 second; if one enemy then joins, 0.5 is given back.
    const float seconds = spawnUnitData->enrageMod * float(enrageCount - lost);
    if (seconds > 0) lowestModReached = false;
    else if (lowestModReached) return;
    ModifyShootingTimes(seconds);
    enrageCount = lost;
}

void FormationManager::ModifyShootingTimes(float seconds) {
    for (const auto& row : subFormations)
        if (row) row->ModifyShootingTimes(seconds, lowestModReached);
}

} // namespace Vask
