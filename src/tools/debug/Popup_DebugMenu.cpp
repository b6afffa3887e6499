/*
 * Runs a menu of option rows while the time is paused. Opening it resets the rows and selects the
 * first; Tick then moves the selection, and a press goes through OnButtonPress to Run, which calls
 * the cheats, restarts the level or swaps the rows for the skill screen. CloseSkills brings the
 * rows back and ignores presses for a moment.
 */
#include "tools/debug/Popup_DebugMenu.h"

#include "core/time/VaskTime.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/options/OptionsElement.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/widgets/MenuInput.h"
#include "level/timeline/LevelExecutionManager.h"
#include "tools/debug/CheatHandler.h"
#include "tools/debug/DebugSkillHandler.h"

namespace Vask {

using SpecialButton = Popup_DebugMenu::SpecialButton;

FIELDS(SpecialButton, void, m_Button, m_Type)
FIELDS(Popup_DebugMenu, Popup, m_SpecialButtons, m_CurWeaponLevel, m_CurTurretLevel, m_PopupRoot, m_SkillScreen)

void Popup_DebugMenu::Initalize() {
    Popup::Initalize();
    // Rows that are inactive now are taken too, so they are already initialized and linked if they
    // are shown later.
    for (OptionsElement* row : m_PopupRoot->GetAllInChildren<OptionsElement>(engine::WithInactive)) {
        row->Initialize(nullptr);
        m_OptionsElements.push_back(row);
    }
    OptionsElement::Link(m_OptionsElements);
    // The buttons share one handler that is not told which of them was pressed, so OnButtonPress
    // looks for the selected one.
    for (const SpecialButton& row : m_SpecialButtons) row.m_Button->OnButtonPress.Add(this, &Popup_DebugMenu::OnButtonPress);
}

void Popup_DebugMenu::OnBeginOpen() {
    VaskTime::SetPause(true);
    for (const Ref<OptionsElement>& row : m_OptionsElements) row->ResetOptions();
    ShowLabels();
}

void Popup_DebugMenu::OnFullyOpened() { m_OptionsElements.front()->SetIsSelected(true); }

void Popup_DebugMenu::OnBeginClose() {
    if (OptionsElement* row = CurSelected()) row->SetIsSelected(false);
    // If the game itself is paused, the time must stay stopped after this menu has gone.
    if (GameController::Instance()->currentGameState() != GameState::PAUSED) VaskTime::SetPause(false);
}

void Popup_DebugMenu::Close() { GameController::Instance()->popupManager->ClosePopup(this, ShowType::ROTATE, 0.2f); }

void Popup_DebugMenu::CloseSkills() {
    m_SkillScreen->SetActive(false);
    m_PopupRoot->SetActive(true);
    // Without the block, a press just after the return could run the selected row. A block that
    // still runs is not started again.
    if (!m_BlockInput) m_BlockInput = Start(BlockInput());
}

Routine Popup_DebugMenu::BlockInput() { co_await WaitInMenu(0.5f); }

OptionsElement* Popup_DebugMenu::CurSelected() const {
    const auto row = std::ranges::find_if(m_OptionsElements, &OptionsElement::IsSelected, &Ref<OptionsElement>::Get);
    return row == m_OptionsElements.end() ? nullptr : row->Get();
}

void Popup_DebugMenu::Tick() {
    Popup::Tick();
    // While the skill screen is shown, the root is inactive and the hidden selection must not
    // move.
    if (!IsFullyOpen() || !m_PopupRoot->IsActiveSelf()) return;
    const int up = MenuInput::Vertical();
    // Steps is also called when no direction is held, so that it learns of the release.
    if (!held.Steps(up != 0)) return;
    OptionsElement* row = CurSelected();
    // With no row selected, either direction leads to the first one. A missing neighbour leaves
    // the selection where it is.
    row = !row ? m_OptionsElements.front().Get() : up > 0 ? row->PreviousElement() : row->NextElement();
    if (row) row->SetIsSelected(true);
}

void Popup_DebugMenu::OnButtonPress() {
    const auto row = std::ranges::find_if(m_SpecialButtons, [](const SpecialButton& each) { return each.m_Button->IsSelected(); });
    if (row != m_SpecialButtons.end() && IsFullyOpen() && !m_BlockInput) Run(row->m_Type);
}

void Popup_DebugMenu::Run(SpecialButtonType action) {
    CheatHandler& cheats = *object->Get<CheatHandler>();
    using enum SpecialButtonType;
    switch (action) {
    case WEAPON_UP: cheats.CheatUpgradeWeapon(); break;
    case WEAPON_DOWN: cheats.CheatDegradeWeapon(); break;
    case TURRET_UP: cheats.CheatUpgradeTurret(); break;
    case TURRET_DOWN: cheats.CheatDegradeTurret(); break;
    case CANCEL: return Close();
    case SKILLS:
        m_PopupRoot->SetActive(false);
        return m_SkillScreen->SetActive(true);
    case RESTART:
        Close();
        // OnBeginClose leaves the time stopped if the game is in its paused state, so the restart
        // has to lift the pause itself.
        VaskTime::SetPause(false);
        GameController::Instance()->levelExecutionManager->StopExecution();
        return GlobalController::Instance()->LoadLevel(GlobalController::Instance()->levelDataToLoad.Get());
    }
    // Only the four cheats get here, as the other actions return; the labels then show the changed
    // levels.
    ShowLabels();
}

void Popup_DebugMenu::ShowLabels() {
    m_CurWeaponLevel->text = CheatHandler::GetCurrentWeaponStateAsString();
    m_CurTurretLevel->text = CheatHandler::GetCurrentTurretStateAsString();
}

} // namespace Vask
