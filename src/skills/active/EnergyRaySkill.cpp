#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/HiddenShooter.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// Fires a beam straight ahead. Modifiers in the skill's record, in this order: factors for the damage that enemies take, and
/// for the damage that they deal, once the beam has touched them; the seconds for which these factors last.
class EnergyRaySkill final : public PilotActiveSkill {
public:
    EnergyRaySkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) { staysActive = endsWithCurse = true; }

private:
    void PostInitialization() override {
        gun.Make(*skilledWingman, "EnergyRayShooter", "15bd52be-8935-43f8-a813-e9d4a5187005");
        gun->ToggleShooting(false);
        gun->shootingHandler->projectileModifications.Add(this, &EnergyRaySkill::NoteLaser);
        gun->weapon->UseShortenedReloadTime(true);
        gun.ReadyAtOnce();
        gun.Stock(5, true);

        DebuffData& debuff = gun->weapon->weaponData->debuffData;
        debuff.damageAmplifier = Value(0);
        debuff.damageModifier = Value(1);
        debuff.duration = Value(2);
    }

    void ApplyEffect(const Wingmen&) override {
        gun->altitude = skilledWingman->altitude;
        gun->ToggleShooting(true);
    }

    void NoteLaser(Projectile* projectile) { firedLaser = dynamic_cast<LaserBeam*>(projectile); }

    void CleanUp() override {
        PilotActiveSkill::CleanUp();
        gun->ToggleShooting(false);
        // Beams are pooled, so one that has ended by itself may belong to another gun by now.
        if (const Ref laser = std::exchange(firedLaser, nullptr); laser && laser->weapon == gun->weapon) laser->EndLaser();
        gun->weapon->UseShortenedReloadTime(true);
    }

    HiddenShooter gun;
    Ref<LaserBeam> firedLaser;
};
SKILL(ENERGY_RAY, EnergyRaySkill)

} // namespace Vask
