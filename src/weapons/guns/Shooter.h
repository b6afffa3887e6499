#pragma once

#include "engine/object/Guid.h"
#include "units/VaskModularUnit.h"
#include "world/layers/IHaveRenderer.h"

#include <string>

namespace Vask {

class CameraSystem;
class Weapon;
class WeaponData;

/// One weapon without an aircraft, for skills, volcanoes and guns of the map. It is always at the players' altitude, and by
/// default begins to fire a second after it has reached the battle area. Set `rootUnit` to the unit that carries it.
class Shooter : public VaskModularUnit, public IHasWeaponHandler, public IHaveRenderer {
public:
    static constexpr char invisibleTurret[] = "Weapons/WEAPON_TURRET_INVISIBLE";

    // ---- set before Initialize, or by its template
    FACTION ownFaction = FACTION::ALLIES;
    std::string weaponResourcePath = invisibleTurret;
    engine::Guid<WeaponData> weaponDataId;
    bool hearShootingSound = false;
    bool RotateWithWeapon = false;

    Ref<Weapon> weapon;                     // null if its record or its template does not exist

    /// Makes an invisible shooter on a new child object of the carrier, and initialises it.
    static Shooter* MakeFor(VaskModularUnit& carrier, engine::Guid<WeaponData> weaponDataId, const char* name = "Shooter");

    void Initialize();
    void ToggleShooting(bool enabled);

    void OnFirstTick() override;
    void UpdateMe() override;
    void OnActivated() override;
    void OnDeactivated() override;

    ALTITUDE* Altitude() const final { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) final { altitude = newAltitude; }

private:
    void BuildWeapon();

    Ref<CameraSystem> cameraSystem;
    bool isInitialized = false;
};

} // namespace Vask
