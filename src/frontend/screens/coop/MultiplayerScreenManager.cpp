/*
 * Lets further players join with their pads and pick a wingman. Each tick, the anchors read their
 * input first and then pads without a visible anchor may join. An anchor's choice goes through
 * ActivateWingman(), which stores the pilot in the player's record, and ShowPlayers() redraws the
 * boxes from those records. A lost pad or a change of campaign removes all the joined players
 * again.
 */
#include "frontend/screens/coop/MultiplayerScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/coop/CharacterInfoBox.h"
#include "frontend/screens/coop/MultiplayerSelectionAnchor.h"
#include "input/pads/GamePadController.h"

namespace Vask {

FIELDS(MultiplayerScreenManager, CanvasManager, m_SelectionAnchorArray, m_Portraits, m_MultiplayerButtons)

static WINGMAN_NAME PilotOfSpot(int spot) { return MainMenuController::ChosenCampaignWingman()[std::size_t(spot + 1)]; }

// ---- opening and closing

void MultiplayerScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    // Only the first call goes on, as a repeat would register both handlers a second time.
    if (std::exchange(m_Initialized, true)) return;
    // The first player has no anchor, so numbering begins at 2. AnchorOf() relies on this order.
    int number = 2;
    for (const Ref<MultiplayerSelectionAnchor>& anchor : m_SelectionAnchorArray) anchor->Initialize(*this, number++);
    MainMenuController::Instance()->OnCampaignChangeWithInfo.Add(this, &MultiplayerScreenManager::ResetCoopSettingsOnCampaignChange);
    GamePadController::GamePadDisconnected->Add(this, &MultiplayerScreenManager::DisconnectDevice);
}

void MultiplayerScreenManager::TransitionIn(bool withMenuTags) {
    m_CoopSettingsResetet = false;
    CheckForExclamationMark();
    s_IsOpen = true;
    CanvasManager::TransitionIn(withMenuTags);
    // The boxes need their pilots before ShowPlayers() below, which looks up each player by the
    // pilot in the box.
    for (std::size_t i = 0; i < m_Portraits.size(); ++i) m_Portraits[i]->SetInfos(MainMenuController::ChosenCampaignWingman()[i]);
    for (const Ref<MultiplayerSelectionAnchor>& anchor : m_SelectionAnchorArray) anchor->TakeOverPick();
    // The request to clean up is cleared as it is read, so it works for one opening only.
    if (std::exchange(MainMenuController::Instance()->m_CleanUpAnchor, false)) StartOver();
    ShowPlayers();
}

void MultiplayerScreenManager::TransitionOut(const Elements& ignoreElements) {
    // Keeps a second call from forcing the anchors' selection again.
    if (!IsUp()) return;
    if (m_DelayRoutine) m_DelayRoutine->Stop();
    s_IsOpen = false;
    for (const Ref<MultiplayerSelectionAnchor>& anchor : m_SelectionAnchorArray) anchor->ForceSelection();
    CanvasManager::TransitionOut(ignoreElements);
}

// ---- joining and picking

void MultiplayerScreenManager::Tick() {
    CanvasManager::Tick();
    // A running delay also blocks input and joining, so after a reset pads cannot join again at
    // once.
    if (!IsUp() || IsInTransition() || InputBlocked() || m_DelayRoutine) return;
    for (const Ref<MultiplayerSelectionAnchor>& anchor : m_SelectionAnchorArray) anchor->ReadInput();
    LetPadsJoin();
}

MultiplayerSelectionAnchor* MultiplayerScreenManager::AnchorOf(const PlayerInfo* player) const {
    // Player 2 has anchor 0 and player 3 has anchor 1. The first player, or none, gives null.
    return player && player->m_PlayerNumber > 1 ? m_SelectionAnchorArray[std::size_t(player->m_PlayerNumber - 2)].Get() : nullptr;
}

void MultiplayerScreenManager::LetPadsJoin() {
    for (const PlayerInfo::Pad& pad : MainMenuController::ConnectedPads()) {
        if (pad->Index() == 0) continue;        // the first player's
        MultiplayerSelectionAnchor* anchor = AnchorOf(MainMenuController::Instance()->RegisterNewDevice(pad));
        // A visible anchor has already joined. Without this check its pad would join again, with
        // the sound, on every tick.
        if (!anchor || anchor->GetIsAnchorVisible()) continue;
        anchor->HandleSelection();
        MainMenuSoundHandler::PlayMenuDot();
        ShowPlayers();
    }
}

bool MultiplayerScreenManager::IsFree(int spot) { return !MainMenuController::Instance()->GetPlayerInfoForWingman(PilotOfSpot(spot)); }

// A negative spot gives the current pilot back, and the result is then false, just as for a spot
// that is taken. Only a successful pick returns true.
bool MultiplayerScreenManager::ActivateWingman(PlayerInfo& player, int spot) {
    const bool takes = spot >= 0;
    if (takes && !IsFree(spot)) return false;
    player.SetCharacter(takes ? PilotOfSpot(spot) : WINGMAN_NAME::_MAX);
    ShowPlayers();
    // Spots leave out the first wingman, so spot 0 is portrait 1. The splash follows
    // ShowPlayers(), because it uses the player number set there.
    if (takes) m_Portraits[std::size_t(spot + 1)]->Splash();
    return takes;
}

void MultiplayerScreenManager::ShowPlayers() {
    for (const Ref<CharacterInfoBox>& box : m_Portraits) {
        const PlayerInfo* player = MainMenuController::Instance()->GetPlayerInfoForWingman(box->m_Wingmanname);
        // A pilot without a player gets 0, which stands for the computer.
        box->SetOutlineColorAndController(player ? player->m_PlayerNumber : 0);
    }
    m_MultiplayerButtons->alpha = std::ranges::any_of(m_SelectionAnchorArray, [](const auto& anchor) { return anchor->GetIsAnchorVisible(); }) ? 1 : 0;
}

// ---- leaving

void MultiplayerScreenManager::DeregisterAllPlayer() {
    for (const Ref<MultiplayerSelectionAnchor>& anchor : m_SelectionAnchorArray) anchor->RemoveController();
    ShowPlayers();
}

void MultiplayerScreenManager::StartOver() {
    DeregisterAllPlayer();
    // A wait that is still running is replaced, so the half second counts from the latest reset.
    if (m_DelayRoutine) m_DelayRoutine->Stop();
    m_DelayRoutine = Start(DelayUpdateHalfSecond());
}

Routine MultiplayerScreenManager::DelayUpdateHalfSecond() { co_await WaitInMenu(0.5f); }

void MultiplayerScreenManager::DisconnectDevice(const PlayerInfo::Pad&) {
    // Whichever pad is lost, everyone who joined is removed and has to join again.
    if (IsUp()) StartOver();
}

void MultiplayerScreenManager::ResetCoopSettingsOnCampaignChange(CampaignFaction oldFaction, CampaignFaction newFaction) {
    const auto hasPicked = [](const Ref<MultiplayerSelectionAnchor>& anchor) { return anchor->HasPicked(); };
    // Players who joined but have not picked yet can stay, since they hold no pilot of the old
    // campaign. This must be checked before the players are removed.
    if (oldFaction == newFaction || std::ranges::none_of(m_SelectionAnchorArray, hasPicked)) return;
    // Stays set until the screen is next opened, where TransitionIn() clears it.
    m_CoopSettingsResetet = true;
    DeregisterAllPlayer();
    CheckForExclamationMark();
}

} // namespace Vask
