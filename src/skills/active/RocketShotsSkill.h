#pragma once

#include "database/units/WeaponData.h"
#include "skills/pilot/PilotActiveSkill.h"

namespace Vask {

class Weapon;

/// Its owner's guns fire rockets for a while. Modifiers in the skill's record, in this order: the rockets' least and most damage,
/// seconds to reload, the rockets' speed.
class RocketShotsSkill final : public PilotActiveSkill {
public:
    RocketShotsSkill();

    /// Makes the rockets, once a level. A level that teaches the skill calls this while it loads.
    static void SkillUnlockSetup();

    bool Trigger(bool forced) override;

private:
    void PostInitialization() override;
    bool PassedTriggerCheck() override;
    Wingmen GetTargetForSkill() override { return {skilledWingman}; }
    void ApplyEffect(const Wingmen& targets) override;

    std::vector<Ref<Weapon>> ExchangeableWeapons() const;

    WeaponData rocketData;
    static inline engine::LevelStatic<bool> projectilePoolingDone;
};

} // namespace Vask
