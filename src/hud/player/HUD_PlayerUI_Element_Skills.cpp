/*
 * Lets a player change a pilot's active skill by holding the skill button, dragging to a place on
 * the wheel and letting go there. SetupSkillbuttonChoices must run first: it puts the last skill
 * of the list on the button and the others on the wheel, then brings back the remembered one. The
 * pointer events and Tick share skillPressed, its timer and expandSkills. A swap then reaches the
 * pilot, the preferences and the small pictures beside the button. RotateSkillImages is another
 * way to change the skill, which slides those pictures along.
 */
#include "hud/player/HUD_PlayerUI_Element.h"

#include "core/constants/PilotSkills.h"
#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "hud/buttons/ActiveSkillButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "input/ButtonSwapManager.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "units/aircraft/PlayerAircraft.h"

namespace Vask {

// The preferences remember which skill was chosen last for each pilot. That skill is on the button again in the next level. They
// also remember whether the first player last changed to an offensive or to a defensive skill, with any pilot. If the first
// player's pilot has no remembered skill, one of that kind is on the button. Otherwise, the last skill of the list is.
static constexpr std::string_view storedActiveSkill = GameConstants::PilotSkills::STORED_ACTIVE_SKILL;

// The pilot's name is appended to the key, so that the bare key stays free for the kind that
// StoreKind writes. The skill needs a pilot with a wingman.
static std::string StoredSkillOf(const PilotActiveSkill& skill) { return engine::ToText(storedActiveSkill, " ", skill.pilot->wingman->wingmanName); }

// ---- what is on the wheel

void HUD_PlayerUI_Element::SetupSkillbuttonChoices(const ActiveSkills& activeSkills) {
    if (!skillButton || !skillButton->buttonImage) return;
    // Closes the wheel while the old choices still exist, so that a grown one is told to shrink
    // before the list is cleared.
    CancelSkillSelection();
    skillButtonChoices.clear();
    currentlySelectedSkillChoice = nullptr;
    // Skill i goes to place i, except for the last skill, which belongs on the button. With three
    // skills and four places, places 0 and 1 are shown, and 2 and 3 are hidden.
    for (std::size_t i = 0; i < skillChoice.size(); ++i) {
        const SkillChoice& slot = skillChoice[i];
        slot.SetShown(i + 1 < activeSkills.size());
        if (i + 1 < activeSkills.size())
            skillButtonChoices.push_back(std::make_shared<SkillButtonChoice>(activeSkills[i].Get(), *slot.skillImage, slot.ChoiceObjectTransform.Get()));
    }
    skillButton->object->SetActive(!activeSkills.empty());
    if (activeSkills.empty()) return;
    // The null means that the picture on the button does not grow under a finger.
    currentlySelectedSkillChoice = std::make_shared<SkillButtonChoice>(activeSkills.back().Get(), *skillButton->buttonImage, nullptr);
    skillButton->OnBwToggle.AddUnique(this, &HUD_PlayerUI_Element::SkillChoicesBwToggle);
    SelectStoredSkill();
}

// Needs currentlySelectedSkillChoice to be set. The swap made here stores the kind for the first
// player, but not the pilot's own entry: only SkillButtonPointerUp writes that, so a skill picked
// by its kind does not pass for a choice of the player.
void HUD_PlayerUI_Element::SelectStoredSkill() {
    const int own = engine::Preferences::GetInt(StoredSkillOf(*currentlySelectedSkillChoice->activeSkill), -1);
    const auto isOwn = [own](const auto& choice) { return int(choice->activeSkill->skillLabel) == own; };
    if (isOwn(currentlySelectedSkillChoice)) return;
    auto found = std::ranges::find_if(skillButtonChoices, isOwn);
    const int kind = engine::Preferences::GetInt(storedActiveSkill, -1);
    if (found == skillButtonChoices.end()) {
        if (playerIndex > 0 || kind < 0) return;
        found = std::ranges::find(skillButtonChoices, kind, &SkillButtonChoice::SkillTypeID);
    }
    // If the wheel has no skill of the remembered kind, the kind of the skill on the button
    // replaces the remembered one.
    if (found != skillButtonChoices.end()) SwapSelectedSkill(**found);
    else StoreKind();
}

void HUD_PlayerUI_Element::StoreKind() const {
    if (playerIndex == 0) engine::Preferences::SetInt(storedActiveSkill, currentlySelectedSkillChoice->SkillTypeID());
}

// The two choices keep their pictures and exchange only their skills, so afterwards `choice` holds
// the former skill and currentlySelectedSkillChoice the new one. StoreKind reads the new state and
// must therefore come after the swap.
void HUD_PlayerUI_Element::SwapSelectedSkill(SkillButtonChoice& choice) {
    SkillButtonChoice::SwapActiveSkill(*choice.activeSkill->pilot, *currentlySelectedSkillChoice, choice);
    CancelSkillSelection();
    StoreKind();
    const Pilot& pilot = *choice.activeSkill->pilot;
    UpdateActiveSkillImages(pilot.GetActiveSkills(), pilot.SelectedActiveSkill());
}

void HUD_PlayerUI_Element::SkillChoicesBwToggle(bool showInBw) {
    for (const auto& choice : skillButtonChoices) choice->SetShowInBw(showInBw);
    if (currentlySelectedSkillChoice) currentlySelectedSkillChoice->SetShowInBw(showInBw);
}

void HUD_PlayerUI_Element::OnTeardown() {
    if (currentlySelectedSkillChoice) engine::Preferences::Save();
}

// ---- a finger on the button

void HUD_PlayerUI_Element::SkillButtonPointerDown(const engine::PointerEvent&) {
    if (!expandSkills && !skillButtonChoices.empty()) skillPressed = true;
}

void HUD_PlayerUI_Element::Tick() {
    const float timeScale = VaskTime::gameplayAndFX.GetTimeScale();
    // Makes up for slow motion: at a time scale of 0.5 the speed is 2, so the wheel opens at its
    // usual pace. At 0 the last speed stays, because nothing can be divided by it.
    if (skillExpandAnimator && timeScale > 0) skillExpandAnimator->speed = 1 / timeScale;
    if (!skillPressed) return;
    if (GlobalController::Instance()->InternalCurrentGameState != GameState::GAMEPLAY) return ResetSkillPressedFlag();
    // The wheel opens only after the button was held for longer than skillButtonPressedDuration. A
    // shorter press ends in SkillButtonPointerUp with the wheel still closed.
    if ((skillButtonPressedTimer += VaskTime::gameUITimeInfo.deltaTime) <= skillButtonPressedDuration) return;
    SetExpanded(true);
    ResetSkillPressedFlag();
}

// Without a hit, the grown choice stays as it is. A hit on something that is not a choice shrinks
// it.
void HUD_PlayerUI_Element::OnDragOngoing(const engine::PointerEvent& event) {
    if (expandSkills && event.hit) UpdateSkillHoverScaling(ChoiceAt(event.hit.Get()));
}

// Letting go on a choice takes it, and SwapSelectedSkill has then already closed the wheel.
// Letting go on the button sets the special flag of the input, and anywhere else just ends the
// selection.
void HUD_PlayerUI_Element::SkillButtonPointerUp(const engine::PointerEvent& event) {
    if (SkillButtonChoice* choice = ChoiceAt(event.hit.Get())) {
        SwapSelectedSkill(*choice);
        const PilotActiveSkill& chosen = *currentlySelectedSkillChoice->activeSkill;
        return engine::Preferences::SetInt(StoredSkillOf(chosen), int(chosen.skillLabel));
    }
    if (currentlySelectedSkillChoice && event.hit && event.hit->IsChildOf(*ActiveSkillButton->object)) player->input->SetSpecialFlag();
    CancelSkillSelection();
}

void HUD_PlayerUI_Element::OnSkillButtonExit() {
    // Sliding off the button ends the hold. Once the wheel is open, the finger has to leave the
    // button to reach a choice.
    if (!expandSkills) ResetSkillPressedFlag();
}

void HUD_PlayerUI_Element::CancelSkillSelection() {
    ResetSkillPressedFlag();
    SetExpanded(false);
}

void HUD_PlayerUI_Element::ResetSkillPressedFlag() {
    skillPressed = false;
    skillButtonPressedTimer = 0;
}

void HUD_PlayerUI_Element::SetExpanded(bool isOpen) {
    if (std::exchange(expandSkills, isOpen) == isOpen) return;
    if (skillExpandAnimator) skillExpandAnimator->SetBool("Expand", isOpen);
    UpdateSkillHoverScaling(nullptr);
}

SkillButtonChoice* HUD_PlayerUI_Element::ChoiceAt(const SceneObject* hit) const {
    const auto found = std::ranges::find_if(skillButtonChoices, [=](const auto& choice) { return choice->IsSkillButton(hit); });
    return found == skillButtonChoices.end() ? nullptr : found->get();
}

// Keeps at most one choice grown: the former one is told to shrink before the new one grows. Null
// shrinks the former one only.
void HUD_PlayerUI_Element::UpdateSkillHoverScaling(SkillButtonChoice* target) {
    if (target == ScaleUpButtonChoice.Get()) return;
    if (ScaleUpButtonChoice) ScaleUpButtonChoice->SetScaling(SkillButtonChoice::ScalingState::DOWN);
    if (target) target->SetScaling(SkillButtonChoice::ScalingState::UP);
    ScaleUpButtonChoice = target;
}

// ---- the pictures beside the button

void HUD_PlayerUI_Element::ToggleActiveSkillSwitchButtons(int count) {
    constexpr float faded = 0.25f;
    if (switchSkillCanvasGroup) ShowSpecialAbilityButton(count >= 2);
    else engine::LogError("switchSkillCanvasGroup == null");
    // With no skill the label is faded to 0.25, and with one it is fully visible but the switch
    // stays hidden. From two skills on, both are visible. s_HideButtons hides the label whatever
    // the count.
    if (skillLabelButtonImage) skillLabelButtonImage->color = {1, 1, 1, ButtonSwapManager::s_HideButtons ? 0 : count < 1 ? faded : 1};
}

void HUD_PlayerUI_Element::ShowSpecialAbilityButton(bool show) {
    if (switchSkillCanvasGroup) switchSkillCanvasGroup->alpha = show ? 1 : 0;
}

void HUD_PlayerUI_Element::SetupUnusedSkillImages(const ActiveSkills& setupSkillOrder) {
    // The default is the last skill, the same one that SetupSkillbuttonChoices puts on the button.
    UpdateActiveSkillImages(setupSkillOrder, setupSkillOrder.empty() ? nullptr : setupSkillOrder.back().Get());
}

void HUD_PlayerUI_Element::UpdateActiveSkillImages(const ActiveSkills& skills, const PilotActiveSkill* defaultActiveSkill) {
    ActiveSkills unused = skills;
    // The skill in use is left out and the others move up. Of three skills with the last in use,
    // images 0 and 1 show the first two, and further images are switched off.
    std::erase_if(unused, [=](const auto& skill) { return skill.Get() == defaultActiveSkill; });
    for (std::size_t i = 0; i < unusedActiveSkillImages.size(); ++i) {
        unusedActiveSkillImages[i]->SetEnabled(i < unused.size());
        if (i < unused.size()) unusedActiveSkillImages[i]->sprite = unused[i]->GetCurrentButtonSpriteBw();
    }
}

// Slides the pictures to their neighbours' places. Then all jump back, and show the new order.
Routine HUD_PlayerUI_Element::RotateSkillImages(ActiveSkills newSkillOrder, bool clockwise) {
    constexpr float seconds = 0.075f;
    const std::size_t count = newSkillOrder.size();
    // swapInProgress is tested and set last, so a call that returns because of the count leaves it
    // alone. Otherwise it would stay true and block later rotations.
    if (count < 2 || count - 1 > unusedActiveSkillImages.size() || std::exchange(swapInProgress, true)) co_return;
    std::vector<Ref<engine::Image>> images = unusedActiveSkillImages;
    images.insert(images.begin(), skillButton->buttonImage);
    std::vector<Vec3> places, homes;
    for (const auto& image : images) {
        places.push_back(image->object->Position());
        homes.push_back(image->object->LocalPosition());
    }
    // The picture that leaves the row heads for this extra place: the last one if clockwise, or
    // else the one on the button. It fades out on the way.
    const Vec3 beyond = skillHelperHorizontal ? skillHelperHorizontal->Position() : places.back();
    places.push_back(beyond);
    const Ref<engine::Image> leaving = images[clockwise ? count - 1 : 0];

    for (Tween slide(VaskTime::cameraTimeInfo, seconds); slide; co_await slide.Next()) {
        for (std::size_t i = 0; i < images.size(); ++i) {
            const Vec3 goal = clockwise ? places[i + 1] : i > 0 ? places[i - 1] : beyond;
            images[i]->object->SetPosition(engine::Lerp(places[i], goal, slide.Part()));
        }
        leaving->color.a = 1 - slide.Part();
    }
    // Local positions bring the pictures back to their places under their parents, even if the
    // parents moved during the slide.
    for (std::size_t i = 0; i < images.size(); ++i) images[i]->object->SetLocalPosition(homes[i]);
    leaving->color.a = 1;
    swapInProgress = false;
    PilotActiveSkill& selected = *newSkillOrder.front();
    UpdateActiveSkillImages(newSkillOrder, &selected);
    // The second argument is the skill that was on the button. From A, B, C, a clockwise turn
    // gives C, A, B with A at index 1. The other way gives B, C, A with A at count - 1.
    selected.pilot->SetActiveSkill(&selected, newSkillOrder[clockwise ? 1 : count - 1].Get());
}

} // namespace Vask
