#include "core/types/SkillLabel.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/player/HUDPlayerLifeHandler.h"
#include "missions/drops/DropManager.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotBuffSkill.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/Wingman.h"

namespace Vask {

// Skills of pilots and aircraft that only change a value or two.

// ---- values of the owner's aircraft

class DamageBoostSkill final : public PilotBuffSkill {
    void Apply() override { changes.Damage(*skilledWingman, abilityValue); }
};
SKILL(DAMAGE_BOOST, DamageBoostSkill)

class SpeedBoostSkill final : public PilotBuffSkill {
    void Apply() override { changes.Speed(*skilledWingman, abilityValue); }
};
SKILL(SPEED_BOOST, SpeedBoostSkill)

class FirerateSkill final : public PilotBuffSkill {
    void Apply() override { changes.FireRate(*skilledWingman, abilityValue); }
};
SKILL(FIRERATE, FirerateSkill)

class DodgeSkill final : public PilotBuffSkill {
    void Apply() override { changes.DodgeChance(*skilledWingman, abilityValue); }
};
SKILL(DODGE, DodgeSkill)

class CritChanceSkill final : public PilotBuffSkill {
    void Apply() override {
        changes.CritChance(*skilledWingman, Value(0));
        changes.CritMultiplier(*skilledWingman, Value(1));
    }
};
SKILL(CRIT_CHANCE, CritChanceSkill)

class AircraftSkillCriticalBlow final : public PilotBuffSkill {
    void Apply() override {
        changes.CritMultiplier(*skilledWingman, Value(0));
        changes.CritChance(*skilledWingman, Value(1));
    }
};
SKILL(AIRCRAFT_CRIT, AircraftSkillCriticalBlow)

class AircraftSkillDamageReduction final : public PilotBuffSkill {
    void Apply() override { changes.DamageReduction(*skilledWingman, abilityValue); }
};
SKILL(AIRCRAFT_DAMAGEREDUCTION, AircraftSkillDamageReduction)

/// Raises the aircraft's maximum health, in later lives, too, and heals it fully.
class HealthBoostSkill final : public PilotBuffSkill {
    void ApplyForGood() override {
        HealthHandler& health = *skilledWingman->healthHandler;
        const float ofNewLives = health.GetRealStartHp() * abilityValue, maximum = health.currentMaxHp * abilityValue;
        health.SetSpawnHP(ofNewLives, ofNewLives);
        health.SetHP(maximum, maximum);
    }
};
SKILL(HEALTH_BOOST, HealthBoostSkill)

class PowerupDurationSkill final : public PilotBuffSkill {
    void Apply() override {
        skilledWingman->weaponHandler->ModifyUpgradeDuration(abilityValue);
        changes.OnUndo(skilledWingman->weaponHandler, [seconds = abilityValue](WeaponHandler& weapons) { weapons.ModifyUpgradeDuration(-seconds); });
    }
};
SKILL(POWERUP_DURATION, PowerupDurationSkill)

/// Power-ups bring weapons of a random level. WeaponHandler sees to that for aircraft with this skill; the class itself only
/// shows the icon.
class AircraftSkillPowerUp final : public PilotBuffSkill {};
SKILL(AIRCRAFT_POWERUP, AircraftSkillPowerUp)

// ---- values of the pilot

/// Raises the chance of all the pilot's skills that go off by chance.
class LuckSkill : public PilotBuffSkill {
    void Apply() override {
        for (const auto& skill : pilot->GetSkills()) changes.Multiply(Ref(skill.get()), &PilotSkill::chance, abilityValue);
    }
};
SKILL(LUCK, LuckSkill)

class AircraftSkillLuck final : public LuckSkill {};
SKILL(AIRCRAFT_LUCK, AircraftSkillLuck)

/// Shortens the cooldown of the pilot's active skills, even while this skill is disabled. Does so again after each rebuild of the
/// pilot's skills, which resets the cooldown.
class ActiveCooldownSkill final : public PilotBuffSkill {
    void PostInitialization() override { pilot->ModifyCooldown(-abilityValue); }
    void OnSkillsRebuilt() override { PostInitialization(); }
};
SKILL(ACTIVE_COOLDOWN, ActiveCooldownSkill)

class AircraftSkillCooldown final : public PilotBuffSkill {
    void Apply() override {
        pilot->ModifyCooldown(-abilityValue);
        changes.OnUndo(pilot, [seconds = abilityValue](Pilot& own) { own.ModifyCooldown(seconds); });
    }
};
SKILL(AIRCRAFT_COOLDOWN, AircraftSkillCooldown)

// ---- values of the level

class PowerupDropRateSkill final : public PilotBuffSkill {
    void Apply() override { changes.Multiply(GameController::Instance()->dropManager, &DropManager::dropRateModifier, abilityValue); }
};
SKILL(POWER_UP_DROP_RATE, PowerupDropRateSkill)

/// Makes medals more frequent. Lowers medalDropChanceModifier for this, because a higher value makes medals rarer.
class MedalDropSkill final : public PilotBuffSkill {
    void Apply() override { changes.Multiply(GameController::Instance()->dropManager, &DropManager::medalDropChanceModifier, 1 / abilityValue); }
};
SKILL(MEDAL_DROP, MedalDropSkill)

class TreasureHunterSkill final : public PilotBuffSkill {
    void Apply() override { changes.Add(GameController::Instance()->dropManager, &DropManager::rareDropChanceModifier, abilityValue); }
};
SKILL(TREASURE_HUNTER, TreasureHunterSkill)

/// Lets wingmen come back earlier. If two pilots have this skill, only that of the pilot who joined the level later counts.
class RespawnTimeSkill final : public PilotBuffSkill {
    void ApplyForGood() override { GameController::Instance()->respawnTimeDecrease = abilityValue; }
};
SKILL(RESPAWN_TIME, RespawnTimeSkill)

class ExtraLivesSkill final : public PilotBuffSkill {
    void ApplyForGood() override {
        Ref game = GameController::Instance();
        game->availablePlayerExtraLives += int(abilityValue);
        game->initialPlayerLives += int(abilityValue);
        if (game->playerLifeHandler) GlobalController::Instance()->Start(SetupLifeDisplayWithFrameDelay(game->playerLifeHandler));
    }

    static Routine SetupLifeDisplayWithFrameDelay(Ref<HUDPlayerLifeHandler> lives) {
        lives->PrepareForSetup();
        co_await NextFrame();
        if (lives) lives->SetupLifeDisplays(true);
    }
};
SKILL(EXTRA_LIVES, ExtraLivesSkill)

} // namespace Vask
