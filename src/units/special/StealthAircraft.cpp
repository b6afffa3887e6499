/*
 * Switches an aircraft between hidden and visible. One that fires is uncovered by closeToShoot and
 * hides again when noStealthTimer has run down; one that never fires is uncovered by the same
 * timer, which then counts up while it hides. StartStealth and EndStealth are the two changes of
 * state, and stealthModeOn tells the damage and collision callbacks which one holds. Initialize
 * must set noShooting before it registers the callbacks, because that decides whether closeToShoot
 * is used.
 */
#include "units/special/StealthAircraft.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/Projectile.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

FIELDS(StealthAircraft, Aircraft, noStealthTimeAfterAttack, stealthDuration, useStealthMode)

static constexpr float stealthFade = 0.5f;      // seconds

void StealthAircraft::Initialize(const AircraftSetup& setup) {
    Aircraft::Initialize(setup);
    if (!useStealthMode) return;
    noShooting = NeverFires();
    if (!std::exchange(callbacksRegistered, true)) RegisterCallbacks();
    float longest = 0;
    for (const auto& slot : weaponHandler->weaponSlots)
        for (const auto& weapon : slot->weapons)
            if (weapon) longest = std::max(longest, WeaponHandler::CalculateWeaponShotDuration(*weapon));
    // Covers the longest shot duration of all weapons, so that the aircraft does not hide in the
    // middle of its attack. If that is 2 seconds, the default gives 5, and EndStealth adds 1 more.
    noStealthDuration = longest + noStealthTimeAfterAttack;
    // Aircraft return to a pool and fly again, so this one may still have the colour of its last flight.
    shaderManager->RemoveColorAction(stealthColorAction);
    StartStealth();
}

void StealthAircraft::RegisterCallbacks() {
    healthHandler->OnPossibleDamage.Add(this, &StealthAircraft::StealthCheck);
    if (!noShooting) shootingHandler->closeToShoot.Add(this, &StealthAircraft::EndStealth);
    DoOnUpdate.Add(this, &StealthAircraft::UpdateStealthState);
    collisionAbortRules.emplace_back(this, &StealthAircraft::InvalidCollision);
}

// A first shot 600 or more seconds away counts as no shot at all.
bool StealthAircraft::NeverFires() const { return shootingHandler->GetStartingTime() >= 600; }

void StealthAircraft::StartStealth() {
    constexpr int priority = 666;
    Sounds::Play(SoundFxLabel::Aircraft_StealthOn, {.source = object});
    stealthModeOn = true;
    stealthColorAction = shaderManager->AddColorAction(priority, stealthFade, true, 1, 0, true, false, {Color{1, 1, 1, 0.1f}});
    // The timer changes its meaning here: from now on it counts the seconds in hiding, so it must
    // start at 0.
    if (noShooting) noStealthTimer = 0;
}

void StealthAircraft::EndStealth(float) {
    // Calls while the aircraft is already visible change nothing, so the time until it hides runs
    // from the first call and is not extended by later ones.
    if (!std::exchange(stealthModeOn, false)) return;
    Sounds::Play(SoundFxLabel::Aircraft_StealthOff, {.source = object});
    shaderManager->RemoveColorAction(stealthColorAction, stealthFade);
    noStealthTimer = noStealthDuration + 1;
}

// While the aircraft is hidden, shots pass through it. Other hits still cost it health, but their record says 0 damage, so that
// the statistics do not count it.
void StealthAircraft::StealthCheck(DamageInfo* record) {
    if (stealthModeOn && record) record->m_Damage = 0;
}

bool StealthAircraft::InvalidCollision(const Collider&, const Collider& otherCollider) const {
    return stealthModeOn && otherCollider.colliderHandler && otherCollider.colliderHandler->colliderObject.As<Projectile>();
}

void StealthAircraft::UpdateStealthState(Aircraft*) {
    Ref game = GameController::Instance();
    if (!game || game->currentGameState() != GameState::GAMEPLAY || alreadyDeadOrGone) return;
    const float step = timeRef->deltaTime;
    if (!stealthModeOn && noStealthTimer > 0 && (noStealthTimer -= step) <= 0) StartStealth();
    // Checked again at each update, since the starting time can change during the flight. Once
    // true, it stays so until the next Initialize.
    if (!noShooting) noShooting = NeverFires();
    else if (stealthModeOn && (noStealthTimer += step) >= stealthDuration) EndStealth(0);
}

} // namespace Vask
