#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"
#include "input/HeldInput.h"

namespace engine {
class Image;
}

namespace Vask {

class AircraftScreenManager;
class MenuAircraftButton;

/// A picture in a player's colour.
class AircraftLabelDisplay : public Component {
public:
    Ref<engine::Image> m_Label;

    /// Any number but 1 to 4 hides it.
    void ChangeColor(int playerNumber);
    void ChangeColor(Color color);
    void Show(bool show);
    bool Visible() const { return m_Visible; }

private:
    Color m_CurColor;
    bool m_Visible = true;
};

/// The cursor that chooses the aircraft for one place in the formation, and a sign on the chosen aircraft that shows who flies
/// there: the player's number, or a picture for the computer. The player of that place moves the cursor. If the computer flies
/// there, or the player's pad is disconnected, the first player moves it.
class MenuAircraftSelector : public Component {
public:
    Ref<SceneObject> m_Frame;                       // children: its upper left, upper right, lower left and lower right corner
    Ref<SceneObject> m_Tags;
    Ref<AircraftLabelDisplay> m_PlayerTag, m_NpcTag;

    void Initialize(AircraftScreenManager& screen, int playerNumber, WINGMAN_NAME pilot, bool npc);
    int PlayerNumber() const { return number; }
    WINGMAN_NAME AffectedWingman() const { return m_AffectedWingman; }
    /// The number of the player who moves the cursor.
    int Steerer() const;
    MenuAircraftButton* CurSelectedButton() const { return m_CurSelectedButton.Get(); }
    /// Whether the cursor is shown, for a player to move. Stays true while the screen's input is blocked.
    bool DoUpdate() const;

    void ReadInput();
    void ForceNewPosition(MenuAircraftButton& button);
    /// Gives the aircraft under the cursor to AffectedWingman.
    void ForceSelect();
    /// Moves the cursor to the aircraft that AffectedWingman flies.
    void BackToLockedPosition();

    void ShowFrame(float scale);
    /// Cursors on the same button share its corners. Returns the corners for this player's cursor, as bits in m_Frame's order.
    /// `players` has a bit for each player with a cursor on the button, the lowest for player 1.
    static unsigned CornersOf(int playerNumber, unsigned players);

private:
    void ShowChoice();

    Ref<AircraftScreenManager> m_AircraftManager;
    Ref<MenuAircraftButton> m_CurSelectedButton;
    int number = 1;
    WINGMAN_NAME m_AffectedWingman = WINGMAN_NAME::_MAX;
    bool m_Npc = false;
    HeldInput held;
};

} // namespace Vask
