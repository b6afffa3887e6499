/*
 * Applies temporary changes to an aircraft and records how to take them back. The methods change
 * the aircraft at once, and mostly pass OnUndo the object concerned and a function that reverses
 * the step on it. Those functions carry what they need, such as the added motion, the former
 * collider type or the id of a tint. DimPlayerDisplay differs: it keeps a block on the HUD panel
 * through Hold.
 */
#include "wingmen/WingmanChanges.h"

#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

// ---- flight

void WingmanChanges::Fly(Aircraft& aircraft, std::shared_ptr<BaseMotionBehaviour> motion) {
    aircraft.motionHandler->ImmediateBehaviourChange(motion);
    // Holding the shared pointer keeps the motion alive until the undo, so its address still
    // identifies it and just this motion is unregistered.
    OnUndo(aircraft.motionHandler, [motion](MotionHandler& handler) { handler.UnregisterSpecificMotion(motion.get()); });
}

void WingmanChanges::Tremble(Aircraft& aircraft, float speedFactor, float seconds, float strengthFactor) {
    const Ref<RandomHoverMotion> hover = aircraft.motionHandler->GetSpecificRelativeMotion<RandomHoverMotion>();
    if (!hover) return;
    hover->ModifyRandomSpeedMod(speedFactor, seconds);
    hover->ModifyIdleStrength(strengthFactor, 0);
    // The undo multiplies by the reciprocal instead of restoring an old value, so other factors
    // applied in the meantime survive: a factor of 2 is undone by 0.5. Neither factor may be 0.
    OnUndo(hover, [=](RandomHoverMotion& same) {
        same.ModifyRandomSpeedMod(1 / speedFactor, seconds);
        same.ModifyIdleStrength(1 / strengthFactor, 0);
    });
}

// ---- weapons

void WingmanChanges::BlockTurrets(Aircraft& aircraft) {
    aircraft.shootingHandler->BlockTurretShooting(true);
    OnUndo(aircraft.shootingHandler, [](ShootingHandler& shooting) { shooting.BlockTurretShooting(false); });
}

void WingmanChanges::BlockWeapons(Aircraft& aircraft) {
    for (const Ref<WeaponSlot>& slot : aircraft.weaponHandler->weaponSlots) {
        if (!slot) continue;
        for (const Ref<Weapon>& weapon : slot->weapons) {
            if (weapon) weapon->SetActive(false);
            OnUndo(weapon, [](Weapon& same) { same.SetActive(true); });
        }
    }
}

void WingmanChanges::Barrage(Aircraft& aircraft) {
    const auto barrage = std::make_shared<BarrageShootingBehaviour>();
    aircraft.shootingHandler->ImmediateBehaviourChange(barrage);
    OnUndo(aircraft.shootingHandler, [barrage](ShootingHandler& shooting) { shooting.UnregisterSpecificBehaviour(barrage.get()); });
}

// ---- health, contacts and looks

void WingmanChanges::MaximumHealth(Wingman& wingman, float factor) {
    Modifier modifier{factor};
    wingman.healthHandler->ApplyMod(modifier);
    // The modifier is copied after ApplyMod has run, together with the count of revivals. In the
    // same life, ResetDeBuff reverts it. After a revival, just the matching bonus or malus
    // shrinks, to 0 at the lowest: with a previous of -30, a malus of 50 becomes 20, and one of 20
    // becomes 0.
    OnUndo(Ref(&wingman), [modifier, life = wingman.revivals](Wingman& same) {
        if (!same.healthHandler) return;
        HealthHandler& health = *same.healthHandler;
        if (same.revivals == life) return health.ResetDeBuff(modifier);
        float& shown = modifier.previous > 0 ? health.currentBonusHP : health.currentMalusHP;
        shown = std::max(shown - std::abs(modifier.previous), 0.0f);
    });
}

void WingmanChanges::CollideAs(Aircraft& aircraft, ColliderType type) {
    // The first collider's type stands for the whole aircraft, so there must be at least one
    // collider.
    const ColliderType former = aircraft.colliderHandler->Colliders.front()->colliderType;
    aircraft.colliderHandler->SetColliderType(type);
    OnUndo(aircraft.colliderHandler, [former](ColliderHandler& colliders) { colliders.SetColliderType(former); });
}

void WingmanChanges::Discolor(Aircraft& aircraft, Color color, float seconds) {
    if (!aircraft.shaderManager) return;
    const int id = aircraft.shaderManager->AddColorAction(ShaderManager::MEDIUM_PRIORITY, seconds, false, 1, -1, true, false, {color});
    OnUndo(aircraft.shaderManager, [id](ShaderManager& shader) { shader.RemoveColorAction(id); });
}

void WingmanChanges::DimPlayerDisplay(Wingman& wingman) {
    const auto* flown = dynamic_cast<const PlayerAircraft*>(&wingman);
    if (flown && flown->player && flown->player->playerUi) Hold(engine::Block(flown->player->playerUi->hindered));
}

} // namespace Vask
