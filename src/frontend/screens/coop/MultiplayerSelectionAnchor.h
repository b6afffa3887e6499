#pragma once

#include "core/types/ComponentTypes.h"
#include "frontend/widgets/MenuMotions.h"

namespace engine {
class CanvasGroup;
class Image;
}

namespace Vask {

class MenuJoypadHandler;
class MultiplayerScreenManager;
class NorviCenterElements;
class PlayerInfo;

/// A player's cursor: the picture of their pad, with arrows while it can move.
class MultiplayerSelectionController : public Component {
public:
    Ref<MenuJoypadHandler> m_JoypadHandler;
    std::vector<Ref<engine::Image>> m_Arrow;

    void SetNewNumberAndColor(int number);
    /// Shows or hides the arrows. While they are shown, the cursor pulses.
    void SetArrowVisibility(bool visible);
    void Tick() override;

private:
    bool isFree = false;
    Pulse pulse;
};

/// The row of player 2, 3 or 4. Shows an invitation until the player joins, then a spot below each wingman's portrait, and the
/// cursor on one of the spots.
class MultiplayerSelectionAnchor : public Component {
public:
    std::vector<Ref<engine::Image>> m_Spots;        // from the left; must have the same parent as the cursor, which moves to them
    Ref<MultiplayerSelectionController> m_SelectionController;
    Ref<engine::CanvasGroup> m_JoinText, m_AnchorSpots;
    Ref<NorviCenterElements> m_CenterElements;      // places the spots

    int AnchorNumber = 2;

    void Initialize(MultiplayerScreenManager& screen, int playerNumber);
    /// Call it when the screen opens. A player who has a pilot starts on that pilot's spot, any other has yet to join.
    void TakeOverPick();
    /// Shows the spots and the cursor. Call it when the row's player has joined.
    void HandleSelection();
    void ReadInput();
    void ForceSelection();
    /// Takes pilot and pad away from the row's player.
    void RemoveController();

    bool GetIsAnchorVisible() const { return hasJoined; }
    bool HasPicked() const;

private:
    PlayerInfo& Player() const;
    static int FindFreeSpot(int start);
    void Pick(int spot);
    void Show();

    Ref<MultiplayerScreenManager> m_MultiplayerManager;
    bool hasJoined = false;
    int m_CurPos = 0;
    bool m_InputPressed = false;        // the stick is pushed: until it is released, the cursor cannot move again or pick
};

} // namespace Vask
