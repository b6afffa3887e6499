#pragma once

#include "engine/base/Static.h"
#include "frontend/hub/PlayerInfo.h"
#include "frontend/widgets/CanvasManager.h"

namespace engine {
class CanvasGroup;
}

namespace Vask {

class CharacterInfoBox;
class MultiplayerSelectionAnchor;

/// The screen on which more players join. Each pad but the one with index 0 adds a player, who picks one of the leader's three
/// wingmen to fly. MainMenuController keeps the picks while the screen is closed, and restores them after a level.
class MultiplayerScreenManager : public CanvasManager {
public:
    static constexpr int spots = 3;             // wingmen to pick from; below each, every player has a spot for the cursor
    static inline engine::Static<bool> s_IsOpen = false;

    std::vector<Ref<MultiplayerSelectionAnchor>> m_SelectionAnchorArray;    // of players 2 to 4
    std::vector<Ref<CharacterInfoBox>> m_Portraits;                         // the leader's, then the three wingmen's
    Ref<engine::CanvasGroup> m_MultiplayerButtons;                          // tells how to pick, once a player has joined

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    /// Players who have not picked get the pilot under their cursor, or the next free one.
    void TransitionOut(const Elements& ignoreElements) override;
    void CheckForExclamationMark() override { SetShowMarkOnTag(m_CoopSettingsResetet); }
    void Tick() override;
    void OnTeardown() override { s_IsOpen = false; }

    static bool IsFree(int spot);
    /// Gives the player the pilot of this spot, unless another player has that pilot. With -1, the player gives up their pilot.
    /// Returns whether the player got one.
    bool ActivateWingman(PlayerInfo& player, int spot);

private:
    MultiplayerSelectionAnchor* AnchorOf(const PlayerInfo* player) const;
    void LetPadsJoin();
    void ShowPlayers();
    void DeregisterAllPlayer();
    /// Removes players 2 to 4. Pads that are still connected join again after half a second.
    void StartOver();
    Routine DelayUpdateHalfSecond();
    void DisconnectDevice(const PlayerInfo::Pad& pad);
    void ResetCoopSettingsOnCampaignChange(CampaignFaction oldFaction, CampaignFaction newFaction);

    bool m_Initialized = false;
    /// Whether the choice of another campaign has removed players 2 to 4. Static, because that choice can start the campaign's
    /// prologue, and the main menu with this screen is loaded anew after a level.
    static inline engine::Static<bool> m_CoopSettingsResetet = false;
    RoutineHandle m_DelayRoutine;
};

} // namespace Vask
