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

/// Where more players join: every pad but the first becomes one, and picks one of the three pilots beside the leader. Who
/// has whom stands only in the hub's players, so it outlasts the screen and the level.
class MultiplayerScreenManager : public CanvasManager {
public:
    static constexpr int spots = 3;
    static inline engine::Static<bool> s_IsOpen = false;

    std::vector<Ref<MultiplayerSelectionAnchor>> m_SelectionAnchorArray;    // of players 2 to 4
    std::vector<Ref<CharacterInfoBox>> m_Portraits;                         // the leader's, then those of the spots
    Ref<engine::CanvasGroup> m_MultiplayerButtons;                          // how to pick; while anybody has joined

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    /// Who has not picked gets the pilot under their cursor, or the next free one.
    void TransitionOut(const Elements& ignoreElements) override;
    void CheckForExclamationMark() override { SetShowMarkOnTag(m_CoopSettingsResetet); }
    void Tick() override;
    void OnTeardown() override { s_IsOpen = false; }

    static bool IsFree(int spot);
    /// False when the pilot is taken. Spot -1 gives the player's own back.
    bool ActivateWingman(PlayerInfo& player, int spot);

private:
    MultiplayerSelectionAnchor* AnchorOf(const PlayerInfo* player) const;
    void LetPadsJoin();
    void ShowPlayers();
    void DeregisterAllPlayer();
    /// The pads that are still there join anew after a moment.
    void StartOver();
    Routine DelayUpdateHalfSecond();
    void DisconnectDevice(const PlayerInfo::Pad& pad);
    void ResetCoopSettingsOnCampaignChange(CampaignFaction oldFaction, CampaignFaction newFaction);

    bool m_Initialized = false;
    static inline engine::Static<bool> m_CoopSettingsResetet = false;       // a change of sides has sent the players away; outlasts the prologue
    RoutineHandle m_DelayRoutine;
};

} // namespace Vask
