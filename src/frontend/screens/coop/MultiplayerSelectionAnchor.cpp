/*
 * Runs the row in which one joined player moves a cursor over three spots and takes or gives back
 * a pilot. The row keeps only the cursor's spot and whether its player has joined; the pick itself
 * lives in the PlayerInfo, where HasPicked reads it. Initialize must come first, because it sets
 * the number by which Player() finds the player and the screen that Pick asks for the pilot.
 * TakeOverPick or HandleSelection then opens the row, ReadInput drives it, and ForceSelection
 * settles it for a player who has joined but not picked.
 */
#include "frontend/screens/coop/MultiplayerSelectionAnchor.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/coop/MultiplayerScreenManager.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuJoypadHandler.h"
#include "hud/devices/NorviLayouts.h"
#include "input/ButtonSwapManager.h"

namespace Vask {

FIELDS(MultiplayerSelectionController, Component, m_JoypadHandler, m_Arrow)
FIELDS(MultiplayerSelectionAnchor, Component, m_Spots, m_SelectionController, m_JoinText, m_AnchorSpots, m_CenterElements)

// ---- a player's cursor

void MultiplayerSelectionController::SetNewNumberAndColor(int number) {
    m_JoypadHandler->Initialize(ButtonSwapManager::Instance()->GetCurrentPlattformControllerType(number), number, true);
    m_JoypadHandler->SetNumberAndColor(number);
}

void MultiplayerSelectionController::SetArrowVisibility(bool visible) {
    isFree = visible;
    for (const Ref<engine::Image>& arrow : m_Arrow) arrow->color = WhiteIf(visible);
}

void MultiplayerSelectionController::Tick() { object->SetLocalScale(isFree ? engine::Lerp(0.9f, 1.05f, pulse.Step(2)) : 1.0f); }

// ---- a player's row

PlayerInfo& MultiplayerSelectionAnchor::Player() const { return *MainMenuController::Instance()->GetPlayerInfoForPlayer(AnchorNumber); }

bool MultiplayerSelectionAnchor::HasPicked() const { return Player().m_Character != WINGMAN_NAME::_MAX; }

void MultiplayerSelectionAnchor::Initialize(MultiplayerScreenManager& screen, int playerNumber) {
    m_MultiplayerManager = &screen;
    AnchorNumber = playerNumber;
    for (const Ref<engine::Image>& spot : m_Spots) spot->color = ColorOfPlayer(playerNumber);
}

void MultiplayerSelectionAnchor::Show() {
    m_JoinText->alpha = hasJoined ? 0 : 1;
    m_AnchorSpots->alpha = hasJoined ? 1 : 0;
    m_SelectionController->SetNewNumberAndColor(AnchorNumber);
    m_SelectionController->SetArrowVisibility(!HasPicked());
    m_SelectionController->object->SetLocalPosition(m_Spots[std::size_t(m_CurPos)]->object->LocalPosition());
}

void MultiplayerSelectionAnchor::TakeOverPick() {
    // The spots must be in place before Show copies the position of one of them to the cursor.
    m_CenterElements->UpdateElements();
    const PlayerInfo& player = Player();
    hasJoined = player.m_IsConnected && player.Device() && player.m_CharacterIndex > 0;
    if (!hasJoined) return RemoveController();
    // Character indices of wingmen start at 1, spots at 0: index 3 puts the cursor on spot 2.
    m_CurPos = player.m_CharacterIndex - 1;
    Show();
}

void MultiplayerSelectionAnchor::HandleSelection() {
    // Setting m_InputPressed makes the next ReadInput do no more than look at the stick, so a
    // button that is down at that moment cannot pick a pilot at once.
    hasJoined = m_InputPressed = true;
    m_CurPos = FindFreeSpot(0);
    Show();
}

void MultiplayerSelectionAnchor::RemoveController() {
    Player().SetCharacter(WINGMAN_NAME::_MAX);
    Player().SetFree();
    hasJoined = false;
    Show();
}

// Searches from start to the right and wraps around: from 2 it tries 2, 0 and 1. If no spot is
// free it returns start, and it is left to ActivateWingman to refuse it.
int MultiplayerSelectionAnchor::FindFreeSpot(int start) {
    for (int step = 0; step < MultiplayerScreenManager::spots; ++step)
        if (const int spot = (start + step) % MultiplayerScreenManager::spots; MultiplayerScreenManager::IsFree(spot)) return spot;
    return start;
}

void MultiplayerSelectionAnchor::Pick(int spot) {
    if (!m_MultiplayerManager->ActivateWingman(Player(), spot)) return;
    m_CurPos = spot;
    MainMenuController::Instance()->Vibrate(MenuVibrationType::SELECT, &Player());
    MainMenuSoundHandler::PlayMenuSelect(2);
    Show();
}

void MultiplayerSelectionAnchor::ForceSelection() {
    if (hasJoined && !HasPicked()) Pick(FindFreeSpot(m_CurPos));
}

void MultiplayerSelectionAnchor::ReadInput() {
    if (!hasJoined) return;
    Ref hub = MainMenuController::Instance();
    PlayerInfo& player = Player();
    const int right = MenuInput::Horizontal(player);
    // Stores this frame's stick and fetches the previous state in one step, before the branches,
    // so the stick is followed even while the player has a pilot. A stick held to the right for
    // ten frames thus moves the cursor by one spot.
    const bool isPending = std::exchange(m_InputPressed, right != 0);
    if (HasPicked()) {
        if (!MenuInput::ButtonDown(GamePadButton::kButtonB, player)) return;
        hub->Vibrate(MenuVibrationType::BACK, &player);
        MainMenuSoundHandler::PlayButtonBack();
        m_MultiplayerManager->ActivateWingman(player, -1);
        Show();
    } else if (isPending) {
        return;
    } else if (MenuInput::ButtonDown(GamePadButton::kButtonA, player)) {
        Pick(m_CurPos);
    } else if (right != 0) {
        hub->Vibrate(MenuVibrationType::MOVE, &player);
        m_CurPos = std::clamp(m_CurPos + right, 0, MultiplayerScreenManager::spots - 1);
        Show();
    }
}

} // namespace Vask
