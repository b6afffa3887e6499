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

/// Where more players join. Each pad but the first adds a player, who picks one of the leader's three wingmen. The hub's
/// PlayerInfos hold the picks, which thus outlast the screen; after a level, the hub restores them.
class MultiplayerScreenManager : public CanvasManager {
public:
    static constexpr int spots = 3;             // wingmen to pick from
    static inline engine::Static<bool> s_IsOpen = false;

    std::vector<Ref<MultiplayerSelectionAnchor>> m_SelectionAnchorArray;    // of players 2 to 4
    std::vector<Ref<CharacterInfoBox>> m_Portraits;                         // the leader's, then those of the spots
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
    /// Removes all players. Pads that are still connected join again after a moment.
    void StartOver();
    Routine DelayUpdateHalfSecond();
    void DisconnectDevice(const PlayerInfo::Pad& pad);
    void ResetCoopSettingsOnCampaignChange(CampaignFaction oldFaction, CampaignFaction newFaction);

    bool m_Initialized = false;
    /// Whether the choice of another campaign has removed players. Static, so that it outlasts the prologue.
    static inline engine::Static<bool> m_CoopSettingsResetet = false;
    RoutineHandle m_DelayRoutine;
};

} // namespace Vask
