/*
 * Gives a skill its pictures, buff icons, sounds and rumble. TakePictures, called from Initialize,
 * chooses between the rank's lists and the base lists and makes the displays in advance; Trigger
 * later only starts them on the targets. Buff icons go through ShowBuff, which reaches the bar of
 * each target that a player flies, while CleanUp takes them away again using the targets stored by
 * Trigger. Rumble depends on the pilot's player, so a computer pilot causes none.
 */
#include "skills/pilot/PilotSkill.h"

#include "audio/Sounds.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "hud/player/HUD_BuffHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/vibration/VibrationManager.h"
#include "skills/effects/TemporaryEffectDisplay.h"
#include "skills/pilot/Pilot.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// ---- pictures and effects

template<class List>
static const List& OfRankOrBase(const List& ofRank, const List& base) {
    // The first entry decides for the whole list: a rank list that begins with an empty entry is
    // ignored, even if later entries are filled. The two lists are never mixed.
    return !ofRank.empty() && ofRank.front() ? ofRank : base;
}

void PilotSkill::TakePictures(const PilotSkillData::Skill& skillData, const PilotSkillData::SkillRank& skillRank) {
    triggerIcons = skillData.triggerStartIconBase;
    buttonIcon = OfRankOrBase(skillRank.buttonIconsRank, skillData.buttonIconsBase);
    buttonIconBW = skillData.buttonIconsBaseGreyedOut;
    buffBarIcon = OfRankOrBase(skillRank.buffIconsRank, skillData.buffIconsBase);
    effectTemplates = OfRankOrBase(skillRank.fxPrefabsRank, skillData.fxPrefabsBase);
    skillTemplates = OfRankOrBase(skillRank.skillPrefabsRank, skillData.skillPrefabsBase);

    // With an empty list the icon stays null, which means that the skill shows no buff.
    if (!buffBarIcon.empty()) currentBuffIcon = buffBarIcon.front();
    if (!triggerIcons.empty()) icon = SetupTemporaryEffects(triggerIcons.front(), SkillEffects::slots);
    if (skillType == SkillType::ACTIVE) SetupFullScreenEffects();
    // EffectTemplate and SkillTemplate read the lists chosen above, so these two lines must come
    // after them.
    effectAtPilot = {EffectTemplate(0), name + "Effect"};
    effecSpecial = {SkillTemplate(0), name + "Special"};
}

// Makes a full-screen picture of each trigger icon. If one of the icons was painted in full-screen size, its picture comes first.
void PilotSkill::SetupFullScreenEffects() {
    Sprites order;
    const auto isLarge = [](const auto& sprite) { return sprite && sprite->path.find("hud_screendisplay_") != std::string::npos; };
    // With the icons A, B, A, where B is the large one, the order becomes B, A: B is put first,
    // and the loop skips whatever is already listed.
    if (const auto large = std::ranges::find_if(triggerIcons, isLarge); large != triggerIcons.end()) order.push_back(*large);
    for (const auto& sprite : triggerIcons)
        if (!std::ranges::count(order, sprite)) order.push_back(sprite);
    for (const auto& sprite : order) fullScreenEffects.push_back(SetupTemporaryEffects(sprite, 1).front());
    for (const auto& display : fullScreenEffects) engine::FromName("UI", display->object->Get<engine::SpriteRenderer>()->sortingLayer);
    if (!fullScreenEffects.empty()) currentFullScreenEffect = fullScreenEffects.front();
}

PilotSkill::Displays PilotSkill::SetupTemporaryEffects(const Ref<engine::Sprite>& sprite, int amount) const {
    Displays displays;
    for (int i = 0; i < amount; ++i) {
        // Needs the owner, which Initialize therefore sets before it calls TakePictures. Each
        // display gets an object and a renderer of its own, so several can show at once over
        // different aircraft.
        SceneObject* made = SceneObject::Make(name, skilledWingman->object);
        made->Add<engine::SpriteRenderer>()->sprite = sprite;
        displays.push_back(made->Add<TemporaryEffectDisplay>());
    }
    return displays;
}

void PilotSkill::DisplayIcon(const Displays& icons, const Wingmen& targets, Vec3 position) {
    // Icon i belongs to target i. With four icons and six targets, the last two get none, and a
    // hidden target leaves its icon unused instead of passing it on.
    for (std::size_t i = 0; i < std::min(icons.size(), targets.size()); ++i)
        if (icons[i] && targets[i] && targets[i]->isVisible && targets[i]->object->IsActive())
            icons[i]->StartDisplaying(targets[i]->object, {.targetLocation = position, .fadeOutDuration = 0.5f, .floatingSpeed = 0.5f});
}

void PilotSkill::DisplayFullScreenEffect(const Ref<TemporaryEffectDisplay>& effect, float maxAlpha, float displayScale) {
    Ref battleArea = BattleArea::Instance();
    // The effect is null for skills that are not of the active type, because only those make
    // full-screen pictures.
    if (!effect || !battleArea) return;
    effect->StartDisplaying(battleArea->object,
                            {.fadeOutDuration = 0.5f, .initialFadeValue = 0.5f, .defaultFadeValue = maxAlpha, .scale = displayScale});
}

// ---- the buff bars

void PilotSkill::DisplayBuff(const Wingmen& targets) const { ShowBuff(targets, true, duration); }

// Relies on affectedAircrafts still holding the targets that got the icon, so the list must not be
// replaced before this call.
void PilotSkill::EndBuffDisplay() { ShowBuff(affectedAircrafts, false, -1); }

void PilotSkill::ShowBuff(const Wingmen& targets, bool show, float seconds) const {
    for (const Ref<Wingman>& target : targets) {
        const Ref<PlayerAircraft> aircraft = target.As<PlayerAircraft>();
        // Null for computer pilots, who have no buff bar; they are passed over.
        const Ref<HUD_PlayerUI_Element> display = aircraft && aircraft->player ? aircraft->player->playerUi : nullptr;
        if (display && display->buffHandler) display->buffHandler->ShowBuff(currentBuffIcon.Get(), show, buffBarSorting, seconds);
    }
}

void PilotSkill::ChangeBuffIcon(const Ref<engine::Sprite>& newIcon) {
    const Ref<HUD_PlayerUI_Element> display = pilot->playerReference ? pilot->playerReference->playerUi : nullptr;
    // The bar finds the picture by the old icon, so currentBuffIcon may change only afterwards.
    // Only the owner's bar is updated, not those of other targets.
    if (display && display->buffHandler) display->buffHandler->ChangeImage(currentBuffIcon.Get(), newIcon.Get(), buffBarSorting);
    currentBuffIcon = newIcon;
}

// ---- sound and rumble

void PilotSkill::PlaySound(SoundFxLabel label, const Wingman* at) const {
    Sounds::Play(label, {.source = at ? at->object : skilledWingman->object});
}

void PilotSkill::PlayVibration() const {
    const Player* player = pilot->playerReference.Get();
    if (!player) return;
    // Either all players feel it or the owner alone, as the record says.
    const PadSlots pads = vibration.target == VibrationTarget::All ? VibrationManager::ALL_PLAYERS : PadSlots::OnlyOf(player);
    const auto node = std::make_shared<AmplitudeModifier>(std::make_shared<VibrationSourceNode>(vibration.curve, pads));
    // Without this flag, the modifier node keeps its default factors. With it, the left and right
    // sides get the same values.
    if (vibration.useAmpModifier) {
        node->LeftLowModifier = node->RightLowModifier = vibration.ampModifierLow;
        node->LeftHighModifier = node->RightHighModifier = vibration.ampModifierHigh;
    }
    VibrationManager::PlayVibration(vibration.type, node);
}

void PilotSkill::Vibrate(VibrationType type, const VibrationCurve& curve) const {
    if (pilot->playerReference) VibrationManager::PlayVibration(type, curve, PadSlots::Of(pilot->playerReference.Get()));
}

} // namespace Vask
