/*
 * Moves a cursor over the hangar's grid for one place in the formation and hands its pilot the
 * aircraft that is confirmed. Initialize must run first, as it sets the screen, the pilot and the
 * starting button that the other methods use. ReadInput and the pointer events of the buttons both
 * go through ForceNewPosition and ForceSelect. ShowFrame then compares all cursors of the screen,
 * so that those on one button share its corners.
 */
#include "frontend/screens/aircraft/MenuAircraftSelector.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/aircraft/AircraftScreenManager.h"
#include "frontend/screens/aircraft/MenuAircraftButton.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuJoypadHandler.h"

#include <bit>

namespace Vask {

FIELDS(AircraftLabelDisplay, Component, m_Label)
FIELDS(MenuAircraftSelector, Component, m_Frame, m_Tags, m_PlayerTag, m_NpcTag)

void AircraftLabelDisplay::ChangeColor(int playerNumber) { ChangeColor(ColorOfPlayer(playerNumber)); }

// The colour is also kept in m_CurColor, from which Show restores it after hiding the label.
void AircraftLabelDisplay::ChangeColor(Color color) { m_Label->color = m_CurColor = color; }

void AircraftLabelDisplay::Show(bool show) {
    m_Visible = show;
    m_Label->color = show ? m_CurColor : VaskUtil::Invisible_Color;
}

void MenuAircraftSelector::Initialize(AircraftScreenManager& screen, int playerNumber, WINGMAN_NAME pilot, bool npc) {
    m_AircraftManager = &screen;
    number = playerNumber;
    m_AffectedWingman = pilot;
    m_Npc = npc;
    // The computer's places take the colour of player 1, who moves their cursors.
    const int shownAs = npc ? 1 : number;
    for (auto* corner : m_Frame->GetAllInChildren<engine::Image>(engine::WithInactive)) corner->color = ColorOfPlayer(shownAs);
    for (const Ref<AircraftLabelDisplay>& tag : {m_PlayerTag, m_NpcTag}) {
        tag->ChangeColor(shownAs);
        tag->object->SetActive((tag == m_NpcTag) == npc);
    }
    // Must come before ShowChoice, which puts the sign on whatever button the cursor is on.
    BackToLockedPosition();
    ShowChoice();
    held.Swallow();
}

int MenuAircraftSelector::Steerer() const {
    return !m_Npc && MainMenuController::Instance()->GetPlayerInfoForPlayer(number)->m_IsConnected ? number : 1;
}

bool MenuAircraftSelector::DoUpdate() const {
    // Cursors steered by players 2 to 4 are live whenever the screen is up. Player 1 may steer
    // several places, so of those only the active one is.
    return m_AircraftManager->IsUp() && (Steerer() > 1 || &m_AircraftManager->ActiveSelector() == this);
}

void MenuAircraftSelector::ReadInput() {
    Ref hub = MainMenuController::Instance();
    const PlayerInfo& player = *hub->GetPlayerInfoForPlayer(Steerer());
    const int right = MenuInput::Horizontal(player), down = -MenuInput::Vertical(player);
    if (held.Steps(right != 0 || down != 0)) {
        hub->Vibrate(MenuVibrationType::MOVE, &player);
        MainMenuSoundHandler::PlayButton();
        // Vertical input wins over horizontal, so the cursor never steps diagonally.
        MenuAircraftButton& next = m_AircraftManager->ButtonBeside(*m_CurSelectedButton.Get(), down != 0 ? 0 : right, down);
        // Before an empty cell the cursor stays where it is; it does not look for the next filled
        // one.
        if (next.Selecteable()) ForceNewPosition(next);
    }
    if (MenuInput::ButtonDown(GamePadButton::kButtonA, player)) ForceSelect();
}

void MenuAircraftSelector::ForceNewPosition(MenuAircraftButton& button) {
    m_CurSelectedButton = &button;
    m_Frame->SetLocalPosition(button.object->LocalPosition());
    button.MarkSeen();
}

void MenuAircraftSelector::ForceSelect() {
    if (m_CurSelectedButton->Press(m_AffectedWingman)) ShowChoice();
}

void MenuAircraftSelector::BackToLockedPosition() {
    ForceNewPosition(m_AircraftManager->GetAircraftButtonByAircraftID(MainMenuController::Instance()->GetAircraftIDByWingman(m_AffectedWingman)));
}

void MenuAircraftSelector::ShowChoice() {
    m_Tags->SetLocalPosition(m_CurSelectedButton->object->LocalPosition());
    m_AircraftManager->SetAttributes(number, m_AffectedWingman, m_Npc);
}

unsigned MenuAircraftSelector::CornersOf(int playerNumber, unsigned players) {
    static constexpr unsigned all = 0b1111, left = 0b0101, right = 0b1010, upper = 0b0011, lower = 0b1100;
    const unsigned own = 1u << (playerNumber - 1);
    // Masks the bits below the player's own: for player 3, own is 0b0100 and the mask 0b0011, so
    // player 3 is first if neither 1 nor 2 is here.
    const bool isFirst = (players & (own - 1)) == 0;
    switch (std::popcount(players)) {
    case 1: return all;
    // Players 1 and 2, or 3 and 4, split the button into left and right. Other pairs split it into
    // upper and lower: with 1 and 4, player 1 gets the upper half.
    case 2: return players == upper || players == lower ? (isFirst ? left : right) : (isFirst ? upper : lower);
    case 3:
        // With three players, one gets two corners so that none stays empty. For 1, 2 and 4,
        // player 1 has the upper left, 2 the right side and 4 the lower left. For 2, 3 and 4,
        // player 3 has the left side.
        if ((players & upper) == upper) return playerNumber == 1 ? own : playerNumber == 2 ? right : 0b0100;
        return playerNumber == 1 ? upper : playerNumber == 3 && players == 0b1110 ? left : own;
    default: return own;
    }
}

void MenuAircraftSelector::ShowFrame(float scale) {
    unsigned players = 0;
    // Hidden cursors are not counted, or they would claim corners that nobody draws.
    for (const Ref<MenuAircraftSelector>& other : m_AircraftManager->m_AircraftSelectors)
        if (other->DoUpdate() && other->m_CurSelectedButton == m_CurSelectedButton) players |= 1u << (other->number - 1);
    const unsigned corners = DoUpdate() ? CornersOf(number, players) : 0;
    for (int corner = 0; corner < 4; ++corner) m_Frame->Child(corner)->SetActive(corners >> corner & 1);
    m_Frame->SetLocalScale(scale);
}

} // namespace Vask
