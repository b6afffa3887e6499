/*
 * Looks after the player slots of the menu: which pad or keyboard each has, who joins or leaves,
 * and what a slot's buttons and axes report. CreatePlayerSlots makes the slots and refills them
 * from the players of the last level. GeneratePlayerInput goes the other way and registers the
 * slots' players with GlobalController before a level or story begins. The slot with index 0
 * belongs to the first player, and the input queries fall back on it when they are given none.
 */
#include "frontend/hub/MainMenuController.h"

#include "core/types/GameConstants.h"
#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "flow/game/GlobalController.h"
#include "frontend/widgets/MenuJoypadHandler.h"
#include "input/ButtonSwapManager.h"
#include "input/InputMaster.h"
#include "input/menus/MenuInputHandler.h"
#include "input/pads/GamePadController.h"
#include "input/Player.h"
#include "input/PlayerInput.h"

namespace Vask {

// Gives null while there is no InputMaster or no pad controller, so callers see that as a missing
// pad.
static PlayerInfo::Pad MenuPadAt(int index) {
    Ref input = InputMaster::Instance();
    return input && input->gamePadController ? input->gamePadController->GetGamePad(index) : nullptr;
}

// Indices without a pad are left out, so a place in the result is not a pad index: with pads at 0
// and 2, the second entry is the pad with index 2.
std::vector<PlayerInfo::Pad> MainMenuController::ConnectedPads() {
    std::vector<Pad> pads;
    for (int index = 0; index < GamePadController::MAX_GAMEPADS; ++index)
        if (Pad pad = MenuPadAt(index)) pads.push_back(std::move(pad));
    return pads;
}

// Follows m_chosenCampaign, so the leader changes with the side.
WINGMAN_NAME MainMenuController::Leader() const { return GameConstants::GetFirstPlayerWingmanName(m_chosenCampaign); }

void MainMenuController::CreatePlayerSlots() {
    // Numbers start at 1 and places in the list at 0, hence the `multiPlayerID - 1` below. The
    // slots are held by pointer, so the addresses handed out stay valid while the list grows.
    for (int number = 1; number <= maxPlayers; ++number) m_PlayerInfo.push_back(std::make_unique<PlayerInfo>(nullptr, number));
    // One input shared by slots that make none of their own; GeneratePlayerInput falls back on it.
    m_KeyboardInput = std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad);
    GamePadController::GamePadDisconnected->Add(this, &MainMenuController::DisconnectionRequests);
    InputMaster::InputTypeChanged.Add(this, &MainMenuController::OnInputTypeChanged);

    // The players of the last level keep their slots, even if their pads are asleep. When the co-op screen opens, it frees the
    // slots whose pads are still asleep.
    Ref global = GlobalController::Instance();
    // After a return to the splash menu nobody is carried over, and only the leader is set below.
    if (!global->BackToSplash) {
        // `first` needs at least that many entries in the list of players, though single entries
        // may be null.
        for (const std::shared_ptr<Player>& player : std::span(global->players).first(global->RemoveAdditionalPlayers ? 1 : maxPlayers)) {
            if (!player) continue;
            PlayerInfo& slot = *GetPlayerInfo(player->multiPlayerID - 1);
            const Pad pad = player->IsConnected() ? MenuPadAt(player->input->gamePadIndex) : nullptr;
            // The first player gets the slot even without a pad. Another player without a pad
            // waits for the lost one or, if none is known, leaves the slot free.
            if (pad || player->multiPlayerID == 1) slot.ChangeDevice(pad);
            else if (player->gamepadDevice) slot.WaitForDevice(player->gamepadDevice);
            else continue;
            slot.SetCharacter(player->wingmanName);
        }
        // A pad that wakes up gets the lowest free index, which may be lower than its old one. So a free pad with a lower index
        // than a slot's lost pad counts as the lost pad, and gets the slot.
        for (const Pad& pad : ConnectedPads())
            for (const auto& slot : m_PlayerInfo)
                if (slot->Device() && pad->Index() < slot->Device()->Index()) slot->TakeIfWaiting(pad);
        // Has to follow the loop above, which still reads the registered players.
        // GeneratePlayerInput registers them anew.
        global->ResetRegisteredPlayers();
        if (Ref input = MenuInputHandler::Instance()) input->GetNewP1Device();
    }
    // Runs in both cases and replaces the pilot restored above, so the first slot has the leader
    // of the current side.
    GetPlayerInfo(0)->SetCharacter(Leader());
}

// ---- who joins and leaves

bool MainMenuController::LookForFirstPress() {
    using enum GamePadButton;
    // The first pad with Menu or A held and a slot to go to wins. RegisterNewDevice returns the
    // slot a pad already has, so the press also counts for a known pad.
    for (const Pad& pad : ConnectedPads()) {
        PlayerInfo* slot = pad->GetButton(kButtonMenu) || pad->GetButton(kButtonA) ? RegisterNewDevice(pad) : nullptr;
        if (!slot) continue;
        InputMaster::Instance()->gamePadController->MakeFirst(pad);     // the first slot is the first player's
        Vibrate(MenuVibrationType::SELECT, slot);
        slot->SetCharacter(Leader());
        // From now on a pad that connects can go to the first player. AddUnique, because this
        // method may succeed more than once.
        GamePadController::GamePadConnected->AddUnique(this, &MainMenuController::TryRegisterFirstDevice);
        return true;
    }
    // A touch counts as a press too, but fills no slot.
    return engine::Input::TouchCount() > 0;
}

// Makes sure that the first player has the pad with index 0 or, if there is none, the keyboard.
void MainMenuController::KeepFirstPlayer() {
    PlayerInfo& first = *GetPlayerInfo(0);
    const Pad pad = MenuPadAt(0);
    // Nothing to do if the slot already has pad 0 or, without such a pad, the keyboard. If it has
    // pad 1 while pad 0 exists, pad 1 is released below and pad 0 takes its place.
    if (first.m_IsConnected && first.Device() == pad && (pad || first.m_KeyboardUser)) return;
    if (first.Device()) first.Device()->InUse = false;      // otherwise nobody could use that pad any more
    first.ChangeDevice(pad);
}

PlayerInfo* MainMenuController::RegisterNewDevice(const Pad& device) {
    // Asked first, so that a pad does not take a second slot.
    if (PlayerInfo* holder = GetPlayerInfoByDevice(device)) return holder;
    for (const auto& slot : m_PlayerInfo) {
        // A slot whose pad is lost counts as free, so another pad can take it.
        if (slot->m_KeyboardUser || (slot->Device() && slot->m_IsConnected)) continue;
        slot->ChangeDevice(device);
        return slot.get();
    }
    return nullptr;
}

void MainMenuController::TryRegisterFirstDevice(const Pad& device) {
    PlayerInfo& first = *GetPlayerInfo(0);
    // Having no pad is enough, so a first player at the keyboard is moved to the new pad.
    if (!first.m_IsConnected || !first.Device()) first.ChangeDevice(device);
}

void MainMenuController::DeRegisterAllPlayer() {
    for (const auto& slot : m_PlayerInfo) {
        // The slot to keep is found by its pilot, not by its index. It gets pad 0, or null if
        // there is none.
        if (slot->m_Character == Leader()) {
            slot->ChangeDevice(MenuPadAt(0));
            continue;
        }
        slot->SetCharacter(WINGMAN_NAME::_MAX);
        slot->SetFree();
    }
}

void MainMenuController::DisconnectionRequests(const Pad& device) {
    // When another player's pad is lost in the game menu, the co-op screen is asked for. The loss
    // of the first player's own pad is left out here.
    if (m_StartTime < 0 && device != GetPlayerInfo(0)->Device() && m_CurrentMenuType == MenuType::GAME) m_ShowCoOpScreen = true;
}

void MainMenuController::GeneratePlayerInput(std::vector<PlayerInfo*> slots) {
    // An empty list stands for all slots, which is how StartLevel calls this.
    if (slots.empty())
        for (const auto& slot : m_PlayerInfo) slots.push_back(slot.get());
    Ref global = GlobalController::Instance();
    global->ResetRegisteredPlayers();
    for (PlayerInfo* slot : slots) {
        // A slot with neither pad nor keyboard has no player.
        if (!slot->Device() && !slot->m_KeyboardUser) continue;
        // `_MAX` stands for no pilot: the device joined but chose nobody, so its slot is freed
        // instead of registered.
        if (slot->m_Character == WINGMAN_NAME::_MAX) {
            slot->SetFree();
            continue;
        }
        const std::shared_ptr<PlayerInput> input = slot->GeneratePlayerInput();
        global->AddPlayer(input ? input : m_KeyboardInput, slot->m_PlayerNumber, slot->m_Character, GetAircraftIDByWingman(slot->m_Character), slot->Device());
        slot->ClearAllEvents();
    }
}

// ---- finding players

template<class Matches>
static PlayerInfo* FirstSlot(const std::vector<std::unique_ptr<PlayerInfo>>& slots, Matches matches) {
    const auto found = std::ranges::find_if(slots, [&](const auto& slot) { return matches(*slot); });
    return found == slots.end() ? nullptr : found->get();
}

// Takes an index from 0, while GetPlayerInfoForPlayer takes a number from 1: index 0 and number 1
// are the same slot. A negative index becomes huge in the cast and gives null.
PlayerInfo* MainMenuController::GetPlayerInfo(int index) const {
    return std::size_t(index) < m_PlayerInfo.size() ? m_PlayerInfo[std::size_t(index)].get() : nullptr;
}

PlayerInfo* MainMenuController::GetPlayerInfoForPlayer(int number) const {
    return FirstSlot(m_PlayerInfo, [&](const PlayerInfo& slot) { return slot.m_PlayerNumber == number; });
}

PlayerInfo* MainMenuController::GetPlayerInfoForWingman(WINGMAN_NAME pilot) const {
    return FirstSlot(m_PlayerInfo, [&](const PlayerInfo& slot) { return slot.m_Character == pilot; });
}

// Null matches the first slot without a pad, such as that of a keyboard user.
PlayerInfo* MainMenuController::GetPlayerInfoByDevice(const Pad& device) const {
    return FirstSlot(m_PlayerInfo, [&](const PlayerInfo& slot) { return slot.Device() == device; });
}

// Null means either that there is no such slot or that it has no pad.
PlayerInfo::Pad MainMenuController::GetGamepadDeviceForPlayernumber(int number) const {
    const PlayerInfo* slot = GetPlayerInfoForPlayer(number);
    return slot ? slot->Device() : nullptr;
}

MenuJoypadHandler* MainMenuController::GetMenuJoypadHandler(int playerNumber, bool multiplayerScreen) {
    auto* icon = engine::Instantiate(m_JoypadPrefab->Root(), object)->Get<MenuJoypadHandler>();
    icon->Initialize(ButtonSwapManager::Instance()->GetCurrentPlattformControllerType(playerNumber), playerNumber, multiplayerScreen);
    return icon;
}

// ---- input of players

MainMenuController::Slot MainMenuController::Listened(Slot slot) const {
    // Without a slot the first player's is used. While a canvas is moving, or if the player is not
    // connected, the result is null, and the queries below then report false or 0.
    if (!slot) slot = GetPlayerInfo(0);
    return slot && slot->m_IsConnected && !IsCanvasInTransition() ? slot : nullptr;
}

bool MainMenuController::GetButtonDown(GamePadButton button, Slot slot, bool includeMouse, bool includeKeyboard) const {
    // The parameter is replaced by the slot that is listened to, and the right side runs only if
    // there is one. The queries below work the same way.
    return (slot = Listened(slot)) && MenuInputHandler::GetButtonDown(button, slot->Device(), includeMouse, includeKeyboard);
}

bool MainMenuController::GetButton(GamePadButton button, Slot slot, bool includeKeyboard) const {
    return (slot = Listened(slot)) && MenuInputHandler::GetButton(button, slot->Device(), includeKeyboard);
}

float MainMenuController::GetAxis(GamePadAxis axis, float deadZone, Slot slot, bool includeKeyboard) const {
    return (slot = Listened(slot)) ? MenuInputHandler::GetAxis(axis, slot->Device(), deadZone, includeKeyboard) : 0;
}

bool MainMenuController::GetAxisPositiv(GamePadAxis axis, Slot slot, float deadZone, bool includeKeyboard) const {
    return (slot = Listened(slot)) && MenuInputHandler::GetAxisPositiv(axis, slot->Device(), deadZone, includeKeyboard);
}

bool MainMenuController::GetAxisNegativ(GamePadAxis axis, Slot slot, float deadZone, bool includeKeyboard) const {
    return (slot = Listened(slot)) && MenuInputHandler::GetAxisNegativ(axis, slot->Device(), deadZone, includeKeyboard);
}

bool MainMenuController::GetAnyButtonPressed(Slot slot, bool includeKeyboard) const {
    return (slot = Listened(slot)) && MenuInputHandler::GetAnyButtonPressed(slot->Device(), includeKeyboard);
}

bool MainMenuController::GetAnyAxisMoved(Slot slot, bool includeKeyboard) const {
    return (slot = Listened(slot)) && MenuInputHandler::GetAnyAxisMoved(slot->Device(), includeKeyboard);
}

// Does not use Listened, because what a pad supports does not depend on whether a canvas is
// moving.
bool MainMenuController::IsAxisSupported(GamePadAxis axis, Slot slot) const {
    if (!slot) slot = GetPlayerInfo(0);
    return slot && slot->m_IsConnected && MenuInputHandler::IsAxisSupported(axis, slot->Device());
}

void MainMenuController::Vibrate(MenuVibrationType type, Slot slot) const {
    if (!slot) slot = GetPlayerInfo(0);
    // Does not use Listened either, so the pad can vibrate while a canvas is moving. A keyboard
    // user is left out.
    if (slot && !slot->m_KeyboardUser) MenuInputHandler::Vibrate(type, slot->Device());
}

void MainMenuController::OnInputTypeChanged(InputType newInput) {
    // Changes within 0.1 seconds of the last one passed on are dropped, not kept for later: after
    // one at 5.0, another at 5.05 is ignored and one at 5.2 goes through. This keeps the display
    // from flickering between two devices.
    if (engine::Time::time < inputChangeBlockedUntil) return;
    inputChangeBlockedUntil = engine::Time::time + 0.1;
    LastInputChanged(newInput);
}

} // namespace Vask
