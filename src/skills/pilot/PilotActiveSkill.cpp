/*
 * Lets a player fire a skill with a button, and lets a computer pilot ask whether it may fire one.
 * Initialize runs the base set-up, then puts in the pilots' common cooldown, ties the skill to the
 * button and reads the weight from the profile. Trigger leaves the decision to PilotSkill and
 * answers on the button: pressed on success, a short wobble on refusal. AutoTriggerInvalid runs
 * the skill's own check silently, through a flag that ShowRefusal obeys.
 */
#include "skills/pilot/PilotActiveSkill.h"

#include "core/time/Waits.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/Pilot.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"

namespace Vask {

void PilotActiveSkill::Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) {
    PilotSkill::Initialize(skillData, currentRank, owner, ownPilot);
    // Replaces the cooldown from the record, so it must follow the base call, which writes that
    // one, and precede SetupButton, which hands the value to the button.
    cooldown = Pilot::defaultCooldown;
    SetupButton(true);
    Ref user = UserProfile::Instance();
    const SkillSaveData* saved = user && user->selectedProfile ? user->GetSpecificSkillSaveData(owner.wingmanName, skillLabel) : nullptr;
    skillPriorityValue = TransformSkillPriority(saved ? saved->skillAutoTriggerPriority : 0);
}

bool PilotActiveSkill::Trigger(bool forced) {
    if (!PilotSkill::Trigger(forced)) {
        if (skillButton && !buttonPushAlreadyFailed) Start(ButtonPushFailed());
        return false;
    }
    // The base has just set isActive. Clearing it for an instant skill means that Update never
    // runs CleanUp for it. The && also keeps false if the effect has already ended itself.
    isActive = isActive && staysActive;
    if (skillButton) skillButton->SwitchState(ButtonStates::PRESSED);
    return true;
}

float PilotActiveSkill::cooldownTimer() const { return pilot->activeSkillCooldownTimer; }

void PilotActiveSkill::SetCooldownTimer(float) { pilot->ResetActiveSkillCooldown(); }

// The squad's latest message that a skill cannot fire. Only one shows, because the squad flies too close together for two.
struct Refusal {
    Ref<DisplayInfoLabel> label;
    std::string text;
};
static engine::LevelStatic<Refusal> refusal;

void PilotActiveSkill::ShowRefusal(std::string_view textKey, float seconds) {
    constexpr Color lightRed{1, 0.4f, 0.3f, 1};
    if (isOnlyAsked) return;
    // The label is sent away only if it still shows the stored text; otherwise it is no longer
    // this refusal's.
    if (refusal->label && refusal->label->IsShowing(refusal->text)) refusal->label->Leave();
    *refusal = {DisplayInfoLabel::Take(FXPoolDict::DisplayInfoLabel), Language::Get(textKey)};
    if (refusal->label)
        refusal->label->SetupLabel({.text = refusal->text, .color = lightRed, .showTime = seconds},
                                   skilledWingman->object->Position() - Vec3(0, 0.75f * AltitudeScale(), 0));
}

// ---- use by computer pilots

bool PilotActiveSkill::AutoTriggerInvalid() {
    if (disabled || !globalSkillsToggle() || cooldownTimer() > 0) return true;
    if (skilledWingman->isPlayer || skilledWingman->state != WingmanState::ACTIVE || IsOwnerHindered()) return true;
    // PassedTriggerCheck may call ShowRefusal, which the flag mutes. It must be cleared before
    // returning, or a player's refusals would stay mute too.
    isOnlyAsked = true;
    const bool hasPassed = PassedTriggerCheck();
    isOnlyAsked = false;
    return !hasPassed;
}

int PilotActiveSkill::TransformSkillPriority(int priority) {
    // Priority 2 reads weights[1], which is 4; priorities 0, 5 and 9 all give 1.
    constexpr int weights[] = {6, 4, 3, 2};
    return priority >= 1 && priority <= 4 ? weights[priority - 1] : 1;
}

// ---- the button

void PilotActiveSkill::SetupButton(bool firstTime) {
    const Ref<PlayerAircraft> aircraft = skilledWingman.As<PlayerAircraft>();
    if (!aircraft || !aircraft->player || !aircraft->player->playerUi) return;
    skillButton = aircraft->player->playerUi->skillButton;
    if (!skillButton) return;
    if (firstTime) skillButton->SetupAbilityButton(cooldown, GetCurrentButtonSprite(), this);
    else skillButton->SwapSKillReference(this);
}

void PilotActiveSkill::TransferButtonState(const PilotActiveSkill* formerActiveSkill) {
    // The former skill's button is kept if SetupButton returns early because it finds no player
    // UI.
    if (formerActiveSkill) skillButton = formerActiveSkill->skillButton;
    SetupButton(false);
}

engine::Sprite* PilotActiveSkill::GetCurrentButtonSprite() const { return buttonIcon.empty() ? nullptr : buttonIcon.front().Get(); }

engine::Sprite* PilotActiveSkill::GetCurrentButtonSpriteBw() const {
    if (!buttonIconBW.empty()) return buttonIconBW.front().Get();
    engine::LogError("No BW Sprite Found...");
    // The qualified name bypasses overrides, so a derived skill gets the first plain icon here, or
    // null.
    return PilotActiveSkill::GetCurrentButtonSprite();
}

// Lets the button wobble. Multiplies its scale, because other wobbles and the mirroring for left-handed players change it, too.
Routine PilotActiveSkill::ButtonPushFailed() {
    constexpr float seconds = 0.12f, largest = 1.05f;
    buttonPushAlreadyFailed = true;
    float factor = 1;
    for (Tween wobble(VaskTime::gameUITimeInfo, seconds); wobble && skillButton; co_await wobble.Next()) {
        // The factor is 1 at the start, 1.025 after a quarter, and 1.05 halfway; then it falls
        // again. Dividing by the former factor takes out only this wobble's last step.
        const float former = std::exchange(factor, engine::Lerp(largest, 1, std::abs(2 * wobble.Part() - 1)));
        skillButton->object->SetLocalScale(skillButton->object->LocalScale() / former * factor);
    }
    buttonPushAlreadyFailed = false;
}

} // namespace Vask
