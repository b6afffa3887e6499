#include "skills/active/StanceDanceSkill.h"

#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "input/vibration/VibrationManager.h"
#include "skills/pilot/Pilot.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

void StanceDanceSkill::PostInitialization() {
    duration = 0;
    buffBarSorting = BuffBarSorting::PASSIVE;
    healthBuff.modifier = Value(0);
    offenseIcon = SetupTemporaryEffects(Of(triggerIcons, true), 1);
    currentBuffIcon = Of(buffBarIcon, true);
    skilledWingman->healthHandler->OnRespawn.Add(this, &StanceDanceSkill::OnRespawn);
    TakeStance();
}

void StanceDanceSkill::Setup() {
    PilotActiveSkill::Setup();
    affectedAircrafts = {skilledWingman};
    ShowBuff(affectedAircrafts, true, -1);
}

void StanceDanceSkill::TakeStance() {
    stance.Undo();
    // This picture is shown when the owner next changes the stance.
    if (fullScreenEffects.size() > 1) currentFullScreenEffect = fullScreenEffects[!isAggressive];
    if (isAggressive) return stance.Damage(*skilledWingman, Value(0));
    skilledWingman->healthHandler->ApplyMod(healthBuff);
    stance.OnUndo(skilledWingman->healthHandler, [this](HealthHandler& health) { health.ResetDeBuff(healthBuff); });
}

// Raises the maximum health again in the defensive stance, because a respawn resets it. The changed damage outlasts a respawn.
void StanceDanceSkill::OnRespawn() {
    if (!isAggressive) skilledWingman->healthHandler->ApplyMod(healthBuff);
}

void StanceDanceSkill::ApplyEffect(const Wingmen& targets) {
    beforeStanceChange();
    isAggressive = !isAggressive;
    TakeStance();
    onStanceChanged(isAggressive);
    DisplayIcon(isAggressive ? offenseIcon : icon, targets);
    ChangeBuffIcon(Of(buffBarIcon, isAggressive));
    PlaySound(isAggressive ? SoundFxLabel::AceOffense : SoundFxLabel::AceDefense);
    if (Ref screen = ScreenEffects::Instance())
        screen->backgroundFx->ColorizeFXBackground(ScreenFxPriority::MIDDLE, 0.25f, 0.5f, isAggressive ? Color(1, 0, 0, 0.25f) : Color(0, 0, 1, 0.25f));
    const GlobalVibrationData::SpecialSkills& curves = VibrationManager::Curves().specialSkillData;
    Vibrate(VibrationType::Skill_StanceDance, isAggressive ? curves.skillStanceOffense : curves.skillStanceDefense);
}
SKILL(STANCE_DANCE, StanceDanceSkill)

/// Opens the formation, and gives all friends more critical hits. Modifiers in the skill's record, in this order: added chance
/// for these, factor for the cooldown after this skill, by how many units the formation opens.
class SpreadOutSkill final : public PilotActiveSkill {
public:
    SpreadOutSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::LOW) {
        staysActive = true;
        displayIcons = false;
    }

private:
    void PostInitialization() override { WingmanManager::Instance()->spreadOutDistance = Value(2); }
    Wingmen GetTargetForSkill() override { return LivingFriends(); }
    void ApplyEffect(const Wingmen& targets) override {
        WingmanManager::Instance()->ToggleFormationSpread(true);
        changes.OnUndo(WingmanManager::Instance(), [](WingmanManager& wingmen) { wingmen.ToggleFormationSpread(false); });
        for (int slot = 0; slot < int(targets.size()); ++slot) {
            changes.CritChance(*targets[std::size_t(slot)], Value(0));
            effectAtPilot.Hold(changes, slot, *targets[std::size_t(slot)], RelativeHeight::UNDER);
        }
        PlaySound(SoundFxLabel::Dash);
        pilot->SetCooldownTimer(std::max(duration, pilot->GetCurrentGlobalCooldown() * Value(1)));
    }
};
SKILL(SPREAD_OUT, SpreadOutSkill)

} // namespace Vask
