#pragma once

#include "database/levels/SpawnUnitData.h"
#include "units/VaskModularUnit.h"

#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

class HUD_PlayerUI_Element;
class PlayerAircraft;
class UpgradeData;
class Weapon;
class WeaponSlot;
struct WeaponSlotData;

/// A unit's weapons. The main weapons share one upgrade level, the turrets another. A power-up raises a level for a while; when
/// the time is over, the level drops by one. For players the time runs only while they fire.
class WeaponHandler : public VaskModularUnitModule {
public:
    std::vector<Ref<WeaponSlot>> weaponSlots;       // in the order of the unit's record
    int maxUpgradeStateWeapon = 0;                  // number of upgrade levels, the lowest (0) included; also for turrets
    float w_UpgradeTimer = 15;                      // seconds of a level, unless the aircraft's upgrades say otherwise
    float t_UpgradeTimer = 15;
    float w_Timer_Speed = 1;
    float t_Timer_Speed = 1;

    // ---- set-up. Only the first Initialize counts, until ResetWeaponSlots.
    void Initialize(const std::vector<WeaponSlotData>& slots, IHasWeaponHandler* unitWithGuns, bool isBossWeapon,
                    const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate);
    void SetUpgradePath(const Ref<UpgradeData>& upgradeData);
    void ResetWeaponSlots();

    // ---- upgrade levels
    /// Applies a power-up. Returns the icon of the level that the weapons or turrets now have, or null if it has none.
    Ref<engine::Sprite> UpgradeWeapons();
    Ref<engine::Sprite> UpgradeTurrets();
    void DegradeWeapons();
    void DegradeTurrets();
    /// Sets weapons and turrets back to the first level.
    void ResetWeapons();
    void SetWeaponUpgradeState();
    void SetTurretUpgradeState();
    void ResetWeaponTimer() { ResetTimer(weapons); }
    void ResetTurretTimer() { ResetTimer(turrets); }
    /// Lets every upgrade level that begins from now on last `modValue` seconds longer. The present one keeps its time.
    void ModifyUpgradeDuration(float modValue);

    int GetCurrentWeaponLevel() const { return weapons.level; }
    int GetCurrentTurretLevel() const { return turrets.level; }
    float GetWeaponTimer() const { return weapons.timer; }
    float GetTurretTimer() const { return turrets.timer; }
    bool HasRandomPowerup() const { return m_RandomPowerUp; }
    Ref<engine::Sprite> GetUpgradeWeaponIcon(int index) const { return IconOf(weapons, index); }
    Ref<engine::Sprite> GetUpgradeTurretIcon(int index) const { return IconOf(turrets, index); }
    void UpgradeCollectPlayerFX();

    // ---- all weapons at once
    void RenewAllWeapons();
    void ShootAllWeapons(bool forced);
    void ResetAllWeaponShootingTimings(bool startWithDelay);
    void ResetAllWeaponReloadTimers(bool includePrewarm, bool includeStartDelay);
    void ResetAllWeaponBurstTimers();
    void SetAllWeaponReloadTimes(float specificTime);
    void ModifyAllWeaponReloadTimes(float reloadModifier);
    void ModifyDefaultReloadTimeAndReset(float modifier);
    void ChangeAllWeaponTimes(float specificChange, bool& lowestModReached);
    /// Ends the beams and flames of the main weapons or the turrets, and begins all these weapons' firing cycles anew.
    void DisableParentedProjectiles(bool ofTurrets);
    void FlickerAllLasers(bool ofTurrets, int flickerCount, float flickerDuration);
    void DisableWeaponChilds() { RemoveBeams(false); }
    void DisableTurretChilds() { RemoveBeams(true); }
    /// Gives all weapons of the lowest upgrade level the same firing cycle: the shortest if `syncValue` is above 0, the longest
    /// if it is below. With 0 each weapon keeps its own.
    void SyncWeapons(int syncValue);
    /// Gives the same angle to all weapons of the lowest upgrade level that start at a random one.
    void SyncInitialAngle();
    /// Returns how many seconds a burst of the weapon takes.
    static float CalculateWeaponShotDuration(const Weapon& weapon);

    void OnFirstTick() override;
    void OnDeactivated() override;
    void UpdateMe() override;

private:
    struct Icons {
        Ref<engine::Sprite> large;
        Ref<engine::Sprite> small;                  // what the HUD shows for turrets
    };
    /// The main weapons or the turrets.
    struct Branch {
        bool isTurret;
        int level = 0;
        float timer = 0;                            // seconds until the level drops
        std::vector<float> durations = {};          // by level; the last one counts for all above
        std::vector<Icons> icons = {};              // by level
    };

    void SetIcons(const std::vector<WeaponSlotData>& slots);
    bool HasPowerUpAbility() const;
    void ConnectHud();
    /// Whether levels lose time in this frame.
    bool TimersRun() const;

    static Ref<engine::Sprite> IconOf(const Branch& branch, int level);
    Ref<engine::Sprite> Upgrade(Branch& branch);
    void Degrade(Branch& branch);
    void SetUpgradeState(Branch& branch);
    void ResetTimer(Branch& branch);
    void CountDown(Branch& branch, float speed);
    void ShowLevel(const Branch& branch);
    void ShowTimer(const Branch& branch, float duration);
    std::vector<WeaponSlot*> ActiveSlots(bool ofTurrets) const;
    void RemoveBeams(bool ofTurrets);

    template<class Call>
    void ForAllWeapons(const Call& call) const;
    /// The weapons with which the unit begins.
    std::vector<Weapon*> FirstWeapons() const;

    Branch weapons{.isTurret = false};
    Branch turrets{.isTurret = true};
    float extraUpgradeDurationValue = 0;
    bool m_RandomPowerUp = false;                   // a power-up brings a random level
    bool m_IsInitializes = false;
    Ref<IHasWeaponHandler> m_weapon_unit;
    Ref<PlayerAircraft> playerAircraft;             // null for all other units
    Ref<HUD_PlayerUI_Element> playerUi;             // the player's part of the HUD; null until it exists
};

} // namespace Vask
