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

/// The cursor of one place in the formation, and the tag that stays on the aircraft which its pilot flies. Its own player
/// steers it; for a computer pilot, and while the player's pad is asleep, the first player does in that pilot's tab.
class MenuAircraftSelector : public Component {
public:
    Ref<SceneObject> m_Frame;                       // of four corners: upper left, upper right, lower left, lower right
    Ref<SceneObject> m_Tags;
    Ref<AircraftLabelDisplay> m_PlayerTag, m_NpcTag;

    void Initialize(AircraftScreenManager& screen, int playerNumber, WINGMAN_NAME pilot, bool npc);
    int PlayerNumber() const { return number; }
    WINGMAN_NAME AffectedWingman() const { return m_AffectedWingman; }
    /// The number of who steers it.
    int Steerer() const;
    MenuAircraftButton* CurSelectedButton() const { return m_CurSelectedButton.Get(); }
    /// Somebody steers it now.
    bool DoUpdate() const;

    void ReadInput();
    void ForceNewPosition(MenuAircraftButton& button);
    /// Takes the aircraft under it.
    void ForceSelect();
    void BackToLockedPosition();

    void ShowFrame(float scale);
    /// Cursors on one button share the corners, which are bits here; `players` has a bit for each of them, the first player's lowest.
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
