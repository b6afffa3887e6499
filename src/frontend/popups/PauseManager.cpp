/*
 * Runs the column of tags in the pause menu and in the menu at a level's end. Initialize must come
 * first, since it stores the handler whose methods the tags call. An opening then makes or reuses
 * the tags and brings them in; afterwards Tick turns keys into a moved selection or an opened tag,
 * while the pointer reports through TagHighlighted. Both ways share one index, so either can go on
 * where the other stopped.
 */
#include "frontend/popups/PauseManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DlcChangeManager.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GcController.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/screens/campaign/DifficultyScreenManager.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuTag.h"
#include "input/PlayerInputManager.h"

namespace Vask {

FIELDS(PauseTagReference, void, m_LabelMacro, m_Icon, m_TagType)
FIELDS(PauseManager, CanvasManager, m_MenuTagDummy, m_MenuTagPrefab, m_DistanceBetweenTags, m_PauseTags, m_LevelEndTagsNext,
       m_LevelEndTagsGameOver, m_SkillManager, m_DifficlutyManager)

void PauseManager::Initialize(Popup_PauseMenu* pauseHandler, bool forceReinitialize) {
    CanvasManager::Initialize(forceReinitialize, nullptr);
    m_PauseHandler = pauseHandler;

    // Activates the skill and the difficulty screen only to set them up. During the call above they had to be inactive, because
    // it adds the elements of all active children to the column of tags.
    m_SkillManager->object->SetActive(true);
    m_SkillManager->InitializeMinimal();
    m_SkillManager->TransitionOutMinimal();
    m_SkillManager->object->SetActive(false);
    m_DifficlutyManager->object->SetActive(true);
    m_DifficlutyManager->Initialize(false, nullptr);
    m_DifficlutyManager->object->SetActive(false);
}

// ---- building the column

// The demo has no tags for skills and difficulty, because its main menu resets all skills each time it opens, and
// asks for the difficulty before it starts the level.
static bool IsOffered(PauseTagType type) {
    using enum PauseTagType;
    return type != DEBUG && !(DemoMainMenuController::isWanted && (type == SKILL_SCREEN || type == DIFFICULTY_SCREEN));
}

// Fits the column to the wanted list and reuses what is there: with 5 tags and 3 wanted the last
// two go, with 3 and 5 wanted two are made. Then every tag, old or new, gets its role from the
// list.
void PauseManager::CreatePauseTags(TagList tagRefs) {
    constexpr float stagger = 0.03f;        // seconds by which each tag comes later than the one above
    GlobalController::Instance()->ResetFontSize();
    std::erase_if(tagRefs, [](const PauseTagReference& reference) { return !IsOffered(reference.m_TagType); });
    for (; m_PauseStates.size() > tagRefs.size(); m_PauseStates.pop_back()) {
        // The base class has its own list of elements, which must not keep a tag that is about to
        // be destroyed.
        std::erase(m_MenuElements, Ref<MenuElement>(m_PauseStates.back()));
        m_PauseStates.back()->object->SetActive(false);
        engine::Destroy(m_PauseStates.back()->object);
    }
    while (m_PauseStates.size() < tagRefs.size()) {
        const float index = float(m_PauseStates.size());
        SceneObject* made = engine::Instantiate(m_MenuTagPrefab->Root(), m_MenuTagDummy->object->Parent());
        made->SetLocalScale(1);
        // The index is the number of tags made so far, so the first sits on the dummy's place, and
        // with a distance of 80 the third sits 160 below it.
        engine::RectTransform::Of(*made).SetAnchoredPosition(m_MenuTagDummy->AnchoredPosition() - Vec2(0, m_DistanceBetweenTags * index));
        MenuTag* tag = made->Get<MenuTag>();
        // Added to the delay that the prefab brings along: the third tag comes 0.06 s later than
        // the first.
        tag->m_TransitionInDelay += stagger * index;
        // True only for the tag made while the column is empty, so one swoosh is asked for and not
        // one per tag.
        tag->m_FirstTag = tag->m_PlaySwooshSound = m_PauseStates.empty();
        tag->Initialize();
        tag->OnHighlighted.Add(this, &PauseManager::TagHighlighted);
        m_PauseStates.push_back(tag);
        m_MenuElements.push_back(tag);
    }
    for (std::size_t i = 0; i < tagRefs.size(); ++i) SetUpTag(*m_PauseStates[i], tagRefs[i]);
}

void PauseManager::SetUpTag(MenuTag& tag, const PauseTagReference& reference) {
    using enum PauseTagType;
    using Menu = Popup_PauseMenu;
    // A type that is not in this table gets no action when its tag is selected.
    static constexpr std::pair<PauseTagType, void (Menu::*)()> actions[] = {
        {RESTART, &Menu::OnRestartClick},      {RESUME, &Menu::OnResumeClick},      {BACK_TO_MENU, &Menu::OnBackToMenuClick},
        {OPTIONS, &Menu::OnOptionsClick},      {NEXT_LEVEL, &Menu::OnNextLevelClick}, {SKILL_SCREEN, &Menu::OnSkillClick},
        {DIFFICULTY_SCREEN, &Menu::OnDifficultyClick}};

    // A reused tag still has its former role, and without this a new action would join the old
    // one.
    tag.Clear();
    tag.m_PauseTagType = reference.m_TagType;
    tag.m_TagTextMacro = reference.m_LabelMacro;
    for (const auto& [type, action] : actions)
        if (type == reference.m_TagType) tag.OnSelect.Add(m_PauseHandler, action);
    // This replaces the label from the list, because what follows depends on whether a story is
    // set.
    if (reference.m_TagType == NEXT_LEVEL) tag.m_TagTextMacro = m_PauseHandler->m_StorybookPath.empty() ? "T_PAUSE_NEXT_LEVEL" : "T_PAUSE_END_CHAPTER";
    if (reference.m_TagType == SKILL_SCREEN) tag.AssociateCanvasManager(m_SkillManager.Get());
    if (reference.m_TagType == DIFFICULTY_SCREEN) tag.AssociateCanvasManager(m_DifficlutyManager.Get());
    tag.SetIcon(reference.m_Icon.Get());
}

void PauseManager::OpenPause() {
    // The column is built at the first opening and kept for later ones.
    if (m_PauseStates.empty()) CreatePauseTags(m_PauseTags);
    BringTagsIn();
}

void PauseManager::OpenLevelEndMenu(bool nextLevel) {
    GcController::Enable();
    if (Ref input = GameController::Instance()->inputManager) input->SetInputStyle(InputStyles::NONE);
    // This is a copy, so tags can be taken out below without changing the configured lists.
    TagList tags = nextLevel ? m_LevelEndTagsNext : m_LevelEndTagsGameOver;
    // After a chapter's last level, a story or the outro level comes next, and there are no tags for main menu and skills.
    if (nextLevel && !m_PauseHandler->m_StorybookPath.empty())
        std::erase_if(tags, [](const PauseTagReference& tag) { return tag.m_TagType == PauseTagType::BACK_TO_MENU || tag.m_TagType == PauseTagType::SKILL_SCREEN; });
    // Unlike OpenPause this does not ask whether tags exist, because those from the pause need
    // other roles now.
    CreatePauseTags(std::move(tags));
    BringTagsIn();
    if (Ref contents = DlcChangeManager::Instance()) contents->CheckForDlcChange();
}

// Shows all tags in their places. After a question or the options they are still there, but moved aside.
void PauseManager::BringTagsIn() {
    // The index and the highlight start together at the top: only the tag with m_FirstTag is told
    // that it is selected.
    m_CurSelected = 0;
    for (const Ref<MenuTag>& tag : m_PauseStates) {
        tag->RestAtOnce();
        tag->SelectionChange(tag->m_FirstTag);
    }
    TransitionIn(true);
    for (const Ref<MenuTag>& tag : m_PauseStates) tag->ShowText();
}

void PauseManager::TakeFocus() {
    SetFirstObjectSelected();
    SimulateInputPressed();
}

void PauseManager::HideTags() {
    for (const Ref<MenuTag>& tag : m_PauseStates) tag->HideAtOnce();
}

// ---- the selection

MenuTag* PauseManager::TagAt(int index) const { return std::size_t(index) < m_PauseStates.size() ? m_PauseStates[std::size_t(index)].Get() : nullptr; }

void PauseManager::SelectPauseTag(int index) {
    const int count = int(m_PauseStates.size());
    // Wraps at both ends: with 4 tags, -1 becomes 3 and 4 becomes 0. In an empty column the result
    // fits no tag, and TagAt then returns null.
    m_CurSelected = index < 0 ? count - 1 : index < count ? index : 0;
    if (MenuTag* tag = TagAt(m_CurSelected)) tag->SetIsSelected(true);
}

void PauseManager::TagHighlighted(MenuTag* sender) {
    // TagAt returns null behind the last tag, which ends the loop.
    for (int i = 0; MenuTag* tag = TagAt(i); ++i) {
        if (tag == sender) m_CurSelected = i;       // so that keys go on from the tag under the pointer
        else tag->SetIsSelected(false);
    }
}

void PauseManager::OpenCurrentTag() {
    if (MenuTag* tag = TagAt(m_CurSelected)) tag->OnSelect();
}

// Sets the tag of this type apart from the rest and selects it. CloseCurrentTag brings the column
// together again.
void PauseManager::StepAsideFor(PauseTagType type) {
    for (const Ref<MenuTag>& tag : m_PauseStates) {
        if (tag->m_PauseTagType != type) {
            tag->TagMoveLeft();
            continue;
        }
        tag->TagMoveRight();
        tag->SetIsSelected(true);
    }
}

void PauseManager::CloseCurrentTag() {
    for (const Ref<MenuTag>& tag : m_PauseStates) tag->TagMoveRight();
    // The index has not been changed by the moves, so the highlight returns to the tag that was
    // opened.
    SelectPauseTag(m_CurSelected);
}

// Stricter than IsUncovered, which is also true while the skill or difficulty screen lies on top:
// keys may move the selection only when the column itself is on top and the handler accepts
// presses.
bool PauseManager::IsInSelection() const { return IsOnTop() && m_PauseHandler->TakesPresses(); }

bool PauseManager::IsUncovered() const { return IsOnTop() || m_SkillManager->IsOnTop() || m_DifficlutyManager->IsOnTop(); }

bool PauseManager::HasScreenInFront() const { return m_SkillManager->IsUp() || m_DifficlutyManager->IsUp(); }

bool PauseManager::IsScreenInTransition() const { return m_SkillManager->IsInTransition() || m_DifficlutyManager->IsInTransition(); }

void PauseManager::Tick() {
    CanvasManager::Tick();
    if (!IsInSelection()) return;
    // Done before the check for blocked input, so the marks at a level's end stay up to date even
    // while keys are ignored.
    if (m_PauseHandler->m_ShowEndScreen)
        for (const Ref<MenuTag>& tag : m_PauseStates)
            if (tag->m_AssociatedCanvasManager) tag->m_AssociatedCanvasManager->CheckForExclamationMark();
    if (InputBlocked()) return;

    const int direction = MenuInput::Vertical();
    // Steps is also called without a direction, so that it learns when the key is let go.
    if (held.Steps(direction != 0)) {
        // Indices grow downwards, so a direction of 1 leads from tag 2 to tag 1, and from tag 0 to
        // the last one.
        SelectPauseTag(m_CurSelected - direction);
        // The button is looked at only in the other branch, so one frame cannot both move the
        // selection and open a tag.
        MainMenuSoundHandler::PlayButton();
    } else if (!held.IsPending() && MenuInput::ButtonDown(GamePadButton::kButtonA)) {
        OpenCurrentTag();
    }
}

} // namespace Vask
