#include "audio/Sounds.h"
#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "hud/player/HUD_BuffHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

namespace Vask {

/// After every cooldown, gives the whole squad shields, which last for a while and take one hit each. The cooldown begins when
/// the last of them is gone. Modifier in the skill's record: seconds between two checks whether the cooldown is over.
class ShieldSkill : public PilotProcSkill {
protected:
    void PostInitialization() override { triggerTimer = Value(0); }
    void Update() override {
        PilotProcSkill::Update();
        if (IsDue(triggerTimer, Value(0)) && !AnyIsShielded(GetTargetForSkill())) Trigger(false);
    }
    Wingmen GetTargetForSkill() override { return LivingFriends(); }

    void ApplyEffect(const Wingmen& targets) override {
        for (int slot = 0; slot < int(targets.size()); ++slot) {
            Wingman& wingman = *targets[std::size_t(slot)];
            wingman.healthHandler->damageShieldIsActive = true;
            wingman.healthHandler->OnShieldRemoved.Add(this, &ShieldSkill::DeactivateShieldEffect);
            changes.OnUndo(wingman.healthHandler, [this](HealthHandler& health) {
                health.OnShieldRemoved.Remove(this, &ShieldSkill::DeactivateShieldEffect);
                health.damageShieldIsActive = false;
            });
            effecSpecial.Hold(changes, slot, wingman, RelativeHeight::OVER);
            OnRaised(slot, wingman);
        }
    }
    void CleanUp() override {
        PilotProcSkill::CleanUp();
        for (Changes& sound : sounds) sound.Undo();
    }
    virtual void OnRaised(int slot, Wingman& wingman) {
        if (slot < SkillEffects::slots) HoldSound(sounds[std::size_t(slot)], SoundFxLabel::PilotSystemShield, wingman);
    }
    virtual void OnBroken(int slot, Wingman&) { sounds[std::size_t(slot)].Undo(); }

private:
    static bool AnyIsShielded(const Wingmen& wingmen) {
        return std::ranges::any_of(wingmen, [](const Ref<Wingman>& one) { return one && one->healthHandler->damageShieldIsActive; });
    }
    void DeactivateShieldEffect(HealthHandler* shieldedHealth) {
        for (int slot = 0; slot < int(affectedAircrafts.size()); ++slot) {
            const Ref<Wingman> wingman = affectedAircrafts[std::size_t(slot)];
            if (!wingman || wingman->healthHandler != shieldedHealth || !effecSpecial.IsShown(slot)) continue;
            effecSpecial.Hide(slot);
            OnBroken(slot, *wingman);
            ShowBuff({wingman}, false, -1);
        }
        if (!AnyIsShielded(affectedAircrafts)) CleanUp();
    }

    float triggerTimer = 0;
    std::array<Changes, SkillEffects::slots> sounds;
};
SKILL(SHIELD, ShieldSkill)

/// Gives the shields to the squad, but not to pilots whose place a ghost has taken. The hit that breaks a shield heals the pilot
/// by its damage.
class BloodShieldSkill final : public ShieldSkill {
    Wingmen GetTargetForSkill() override { return LivingFriends(true); }
    void OnRaised(int, Wingman& wingman) override {
        HoldSound(changes, SoundFxLabel::PilotSkill_BloodShield, wingman);
        wingman.healthHandler->OnPossibleDamage.Add(this, &BloodShieldSkill::SetupHealValue);
        changes.OnUndo(wingman.healthHandler, [this](HealthHandler& health) { health.OnPossibleDamage.Remove(this, &BloodShieldSkill::SetupHealValue); });
    }
    void SetupHealValue(DamageInfo* hit) { healvalue = hit ? hit->m_Damage : 10; }
    void OnBroken(int, Wingman& wingman) override {
        wingman.healthHandler->Heal(healvalue, nullptr);
        effectAtPilot.Flash(wingman.wingmanIndex, wingman);
    }

    float healvalue = 0;
};
SKILL(BLOOD_SHIELD, BloodShieldSkill)

} // namespace Vask
