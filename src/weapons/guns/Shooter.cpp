/*
 * Turns a single weapon record into a unit that can fire by itself. Initialize sets up the unit,
 * builds the weapon below its object and gives the shooting handler a behaviour that fires without
 * looking for enemies. From then on the handler decides when to fire, while UpdateMe keeps the
 * altitude and the battle area state current. The faction, record and template path must be set
 * before Initialize, which reads them once.
 */
#include "weapons/guns/Shooter.h"

#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Shooter, VaskModularUnit, ownFaction, weaponResourcePath, weaponDataId, hearShootingSound, RotateWithWeapon)

Shooter* Shooter::MakeFor(VaskModularUnit& carrier, engine::Guid<WeaponData> weaponDataId, const char* name) {
    auto* shooter = SceneObject::Make(name, carrier.object)->Add<Shooter>();
    shooter->ownFaction = carrier.faction;
    shooter->weaponDataId = std::move(weaponDataId);
    shooter->hearShootingSound = true;
    shooter->Initialize();
    // Initialize reads the faction and the record, so those come before it, and the carrier is
    // entered afterwards.
    shooter->rootUnit = &carrier;
    return shooter;
}

void Shooter::Initialize() {
    VaskModularUnit::Initialize();
    faction = ownFaction;
    timeRef = &VaskTime::gameplayAndFX;
    cameraSystem = CameraSystem::Instance();
    if (cameraSystem) altitude = cameraSystem->currentAltitude;
    LayerManager::SetupBaseRenderers(*this, object);
    BuildWeapon();
    // Damage factor 1, a delay of 1 second, no extra reload time, no turned guns, no critical hits
    // (their factor would be 2), and updates from the start.
    shootingHandler->Initialize(1, 1, 0, 0, 0, 2, true);
    shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    isInitialized = true;
}

void Shooter::BuildWeapon() {
    WeaponSlotData slot;
    // The path has this one record, so upgrade level 0 is the record itself.
    slot.weaponUpgradePath = {weaponDataId};
    WeaponData* record = slot.GetWeaponAtUpgradeLevel(0);
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(weaponResourcePath);
    if (!record || !pattern) {
        // Names the template path if the record was found, otherwise the record's id. The rest of
        // Initialize still runs, with `weapon` left null.
        engine::LogError(*this, " finds no weapon \"", record ? weaponResourcePath : weaponDataId, "\"");
        return;
    }
    slot.sortingModifier = 4;
    slot.useSound = record->soundEffect != WeaponSounds::None;

    SceneObject* made = engine::Instantiate(pattern, object);
    VaskUtil::SetLayerRecursively(made, "Gameplay");
    weapon = made->Add<Weapon>();
    weapon->Initialize(record, slot, this, {}, true);
    if (RotateWithWeapon) weapon->TurningTransform = object;        // the shooter turns, and the weapon with it
    weapon->weaponReady = true;
    weapon->forcedLayerName = "Gameplay";

    LayerManager::SetupBaseRenderers(*this, object);
    LayerManager::SortRelative(weapon.Get(), this, RelativeHeight::OVER, RelativeHeight::SAME, false);
    LayerManager::SetupBaseRenderers(*weapon, made);
}

// Not forced, so enabling does not lift a block that a forced call on the handler has set.
void Shooter::ToggleShooting(bool enabled) { shootingHandler->ToggleShooting(enabled, false); }

void Shooter::OnFirstTick() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

void Shooter::UpdateMe() {
    // OnFirstTick registers the shooter whether or not Initialize has run, so updates may come
    // before it.
    if (!isInitialized) return;
    enteredBattleArea = EnteredBattleAreaCheck(false);
    // Fetched anew in every update, so the shooter follows when the camera system changes its
    // altitude.
    if (cameraSystem) altitude = cameraSystem->currentAltitude;
}

void Shooter::OnActivated() {
    VaskModularUnit::OnActivated();
    SetGotActivated(true);
}

void Shooter::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    SetGotActivated(false);
}

} // namespace Vask
