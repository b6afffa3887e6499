#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"
#include "input/HeldInput.h"

namespace Vask {

class LevelScreenManager;
class MenuLevelButton;

/// The frame around the chosen level's button. Keys and pads move it from button to button. With it, the pin on the map moves to
/// the level's place, and the text about the level changes.
class MenuLevelSelector : public Component {
public:
    engine::Event<const std::string&> OnSelectedLevelChange;        // with the level's GUID

    void Initialize(LevelScreenManager* screen);
    MenuLevelButton* CurSelectedButton() const { return m_CurSelectedButton.Get(); }
    /// Selects a button. `force` is needed if the button is selected already, but stands for another level now.
    void SetLevelButton(MenuLevelButton* button, bool force);
    /// Selects a button for the player, with a sound.
    void MoveTo(MenuLevelButton* button);
    void StartSelectedLevel();
    void StartUpdate() { m_Update = true; }
    void StopUpdate() { m_Update = false; }
    /// Shows the frame and starts its input, or hides it and stops its input.
    void SetVisibility(bool visible);

    void Tick() override;

private:
    Routine StartLevelLoading();

    Ref<LevelScreenManager> m_ScreenManager;
    Ref<MenuLevelButton> m_CurSelectedButton;
    bool m_Update = false;
    HeldInput sideways;
    RoutineHandle starting;
};

} // namespace Vask
