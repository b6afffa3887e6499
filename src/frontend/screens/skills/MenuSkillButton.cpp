/*
 * Draws the nodes of the skill tree and handles clicks on them, along with the selection frame and
 * the chapter labels. A button remembers the state it last showed in m_BtnSkillState.
 * CheckForUnlockCondition compares this with the profile and redraws through MenuSkillIcon only if
 * it differs. Initialize must come first, as it supplies the screen and the node.
 */
#include "frontend/screens/skills/MenuSkillButton.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/MenuBurst.h"
#include "save/profile/UserProfileController.h"

namespace Vask {

FIELDS(MenuSkillIcon, Component, m_SkillImage, m_Frame, m_LockedFrame, m_Rank)
FIELDS(MenuSkillButton, Component, m_Icon, m_ResetFX)
FIELDS(MenuSkillSelector, Component, m_MinScale, m_MaxScale, selectorAnimDuration)
FIELDS(ChapterLabelChanger, Component, m_ChapterNumber, m_ChapterLabel, m_ChapterLocked, m_ChapterUnlocked)

void MenuSkillIcon::Show(const SkillScreenManager& screen, const PilotClassData::SkillInfo& node, SkillState state) {
    const PilotSkillData::Skill* skill = screen.GetSkillByLabel(node.skillLabel);
    // A label without a skill counts as not active and gets the ordinary frames.
    const bool isActive = skill && skill->skillType == SkillType::ACTIVE;
    const bool isLocked = state == SkillState::LOCKED, isLearned = state == SkillState::UPGRADED;
    const Color tint = isLearned ? Color() : isLocked ? screen.m_LockedColor : screen.m_UnlockedColor;
    m_SkillImage->sprite = screen.GetSkillSpriteByID(node.skillLabel);
    m_SkillImage->color = tint;
    m_Frame->sprite = isActive ? screen.m_ActiveSkillFrame : screen.m_SkillFrame;
    // Only one of the two frames is visible: this one is hidden while the node is locked, the
    // other one otherwise.
    m_Frame->color = isLocked ? VaskUtil::Invisible_Color : isLearned ? screen.m_UpgradedColor : tint;
    m_LockedFrame->sprite = isActive ? screen.m_ActiveSkillLockFrame : screen.m_SkillLockFrame;
    m_LockedFrame->color = isLocked ? tint : VaskUtil::Invisible_Color;
    // Rank 1 uses badge 0. Rank 0 gives -1, which becomes a huge unsigned number, fails the size
    // check and leaves the node without a badge.
    const auto badge = std::size_t(node.skillRank - 1);
    m_Rank->sprite = badge < screen.m_Ranks.size() ? screen.m_Ranks[badge] : nullptr;
    m_Rank->color = m_Rank->sprite ? tint : VaskUtil::Invisible_Color;
}

// ---- a node of the skill tree

void MenuSkillButton::Initialize(SkillScreenManager& skillManager, const PilotClassData::SkillInfo& node) {
    // The screen is still null only on the first call, so the click handler is added once, however
    // often the button is set up.
    if (!m_SkillManager) object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &MenuSkillButton::OnClick);
    m_SkillManager = &skillManager;
    SkillInfo = &node;
    // A delayed reset would otherwise draw its old result over the new node, and a stopped bump
    // could leave the wrong scale, hence the reset to 1 below.
    for (const RoutineHandle& running : {m_Animation, resetting})
        if (running) running->Stop();
    object->SetLocalScale(1);
    Show(UserProfileController::Instance()->GetSkillState(node, m_SkillManager->m_CurSelectedWingman));
}

void MenuSkillButton::Show(SkillState state) {
    m_BtnSkillState = state;
    m_Icon->Show(*m_SkillManager.Get(), *SkillInfo, state);
}

void MenuSkillButton::CheckForUnlockCondition(bool upgradeWithFx, bool reset) {
    const SkillState state = UserProfileController::Instance()->GetSkillState(*SkillInfo, m_SkillManager->m_CurSelectedWingman);
    if (state == m_BtnSkillState) return;
    // A node that loses its upgrade bursts first and changes its look 0.45 seconds later. Until
    // then m_BtnSkillState keeps the old state.
    if (reset && state != SkillState::UPGRADED) {
        resetting = Start(ResetAnimation(state));
        return;
    }
    Show(state);
    if (state != SkillState::UPGRADED || !upgradeWithFx) return;
    m_SkillManager->PlayUpgradeFX(*this);
    Bump(0.3f);
}

Routine MenuSkillButton::ResetAnimation(SkillState newState) {
    m_ResetFX->Play();
    co_await WaitInMenu(0.45f);
    Show(newState);
}

void MenuSkillButton::Bump(float seconds) {
    // A bump that is still running is not restarted, so quick clicks do not pile up.
    if (!m_Animation) m_Animation = Start(Pop(object, m_SkillManager->m_SkillDeniedAnimationScale, seconds));
}

bool MenuSkillButton::OnButtonClick() {
    if (!m_SkillManager->TakesInput()) return false;
    // The upgrade is requested only for an unlocked node. A refused request ends in the same bump
    // and sound as a click on a locked or learned one.
    if (m_BtnSkillState == SkillState::UNLOCKED && m_SkillManager->RequestSkillUpgrade(*SkillInfo)) return true;
    Bump(m_SkillManager->m_SkillDeniedAnimDuration);
    MainMenuSoundHandler::PlayUnlockSkillDeny();
    return false;
}

void MenuSkillButton::OnClick(const engine::PointerEvent&) {
    // OnButtonClick checks for input itself, so only the other branch has to ask.
    if (m_SkillManager->CurSelectedButton() == this) OnButtonClick();
    else if (m_SkillManager->TakesInput()) m_SkillManager->SetSelectorPosition(this);
}

// ---- the selected node's frame, and the chapters' labels

void MenuSkillSelector::Tick() { object->SetLocalScale(engine::Lerp(m_MinScale, m_MaxScale, pulse.Step(1 / selectorAnimDuration))); }

void ChapterLabelChanger::CheckForUnlock() {
    // Chapter 1 counts as reached without asking the profile.
    const bool isReached = m_ChapterNumber == 1 || UserProfileController::Instance()->GetChapterLockState(m_ChapterNumber, MainMenuController::Side());
    m_ChapterLabel->sprite = isReached ? m_ChapterUnlocked : m_ChapterLocked;
}

} // namespace Vask
