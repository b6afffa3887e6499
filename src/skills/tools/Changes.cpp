/*
 * Applies temporary changes and stores for each a function that takes it back. The setters for
 * numbers pass a component and one of its fields to Multiply or Add, which skip a missing
 * component. Numbers are reversed by the same factor or amount instead of being set to an old
 * value, so changes made by others in the meantime survive.
 */
#include "skills/tools/Changes.h"

#include "audio/MixerSnapshotManager.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Wingman.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

// Each function leaves the list before it runs, so a call to Undo from inside it cannot run it
// twice. Afterwards the list is empty and the object can be used again.
void Changes::Undo() {
    while (!undoings.empty()) {
        const auto undo = std::move(undoings.back());
        undoings.pop_back();
        undo();
    }
}

// ---- taking freedoms from units

void Changes::Hold(VaskModularUnit& unit, Freedom freedom) { Hold(unit.Hold(freedom)); }
void Changes::Hold(Side side, Freedom freedom) { Hold(GameController::Instance()->Hold(side, freedom)); }

// std::function needs a callable that can be copied, so the moved block sits behind a shared
// pointer.
void Changes::Hold(engine::Block block) {
    undoings.push_back([held = std::make_shared<engine::Block>(std::move(block))] { held->Release(); });
}

// ---- changes of an aircraft

void Changes::Damage(Aircraft& aircraft, float factor) { Multiply(aircraft.shootingHandler, &ShootingHandler::damageModifier, factor); }
// Changes from two holders may overlap: with factors 1.5 and 2, a rate of 1 becomes 3. When the
// first holder undoes its change, 3 / 1.5 leaves 2, so the second stays in force.
void Changes::FireRate(Aircraft& aircraft, float factor) { Multiply(aircraft.shootingHandler, &ShootingHandler::shootingRateModifier, factor); }
void Changes::Speed(Aircraft& aircraft, float factor) { Multiply(aircraft.motionHandler, &MotionHandler::speedModifier, factor); }
void Changes::CritChance(Aircraft& aircraft, float amount) { Add(aircraft.shootingHandler, &ShootingHandler::criticalHitModifier, amount); }
void Changes::CritMultiplier(Aircraft& aircraft, float amount) { Add(aircraft.shootingHandler, &ShootingHandler::criticalMultiplier, amount); }
void Changes::DamageReduction(Aircraft& aircraft, float amount) { Add(aircraft.healthHandler, &HealthHandler::damageReceivedMod, amount); }
void Changes::DodgeChance(Wingman& wingman, float amount) { Add(wingman.dodgeAbility, &DodgeAbility::dodgingChance, amount); }

void Changes::Tint(Aircraft& aircraft, Color color, float seconds) {
    constexpr int beforeAll = 666;
    if (!aircraft.shaderManager) return;
    const int id = aircraft.shaderManager->AddColorAction(beforeAll, seconds, true, 1, -1, true, false, {color});
    OnUndo(aircraft.shaderManager, [id](ShaderManager& shader) { shader.RemoveColorAction(id); });
}

// ---- changes of the level

void Changes::HoldTimeline() {
    const Ref<LevelExecutionManager> timeline = GameController::Instance()->levelExecutionManager;
    timeline->BlockExecution(true);
    OnUndo(timeline, [](LevelExecutionManager& held) { held.BlockExecution(false); });
}

void Changes::SoundMix(SnapshotType snapshot) {
    Ref mixer = MixerSnapshotManager::Instance();
    if (!mixer) return;
    // The lambda captures the former mix here, before the change below. Registered afterwards, it
    // could capture the new one.
    OnUndo(mixer, [snapshot, previous = mixer->unpausedSnapshotType](MixerSnapshotManager& same) {
        if (same.currentSnapshotType == snapshot) same.ChangeMixerSnapshot(previous);
        // During a pause, changes only the mix to which the game returns afterwards.
        else if (same.unpausedSnapshotType == snapshot) same.unpausedSnapshotType = previous;
    });
    mixer->ChangeMixerSnapshot(snapshot);
}

} // namespace Vask
