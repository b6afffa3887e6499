#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/FrontendTypes.h"
#include "core/types/InputTypes.h"

#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

class ButtonTemplate;
class CanvasManager;

ENUM(MenuType, SPLASH, GAME, HELP, DIFFICULTY, HIGHSCORE, CAMPAIGN)
ENUM(DemoMenuState, SPLASH, MENU, DIFFICULTY, PROMO)
ENUM(DemoElementType, DEMO, STORE, DIFFICULTY_EASY, DIFFICULTY_NORMAL, DIFFICULTY_HARD)

/// What a tag does in the main menu, and in the menu over a level.
ENUM(MenuTagType, NONE = -1, OPEN_CANVAS, CONTINUE, HELP, DIFFICULTY, BACK)
ENUM(PauseTagType, NONE = -1, RESTART, RESUME, BACK_TO_MENU, OPTIONS, DEBUG, HELP, OPEN_CANVAS, NEXT_LEVEL, SKILL_SCREEN, DIFFICULTY_SCREEN)

ENUM(BackgroundState, CLEAR, BLURRY)

/// Where the squad flies behind the menu.
ENUM(FlyPosition, NONE = -1, IDLE, LEVEL_SELECTION, OUTSIDE, AIRCRAFT_SELECTION)

/// A prompt of the navigation bar.
struct NavigationButton {
    bool m_SwitchOnly = false;              // for a handheld console; this build never shows it
    ButtonType m_Type = ButtonType::NONE;
    TextKey m_TextMacro;
    bool m_Horizontal = true;               // in the bar's row; if false, in a column that grows upwards from the corner
    Ref<ButtonTemplate> m_BtnTemplate;      // shows this prompt; set by the bar
};

struct NavigationButtonContainer {
    std::vector<NavigationButton> m_LeftButtons, m_RightButtons;
};

/// Describes a tag of the main menu. MainMenuController has a list of them for each of its menus.
struct MenuTagReference {
    using TagType = MenuTagType;

    TextKey m_LabelMacro;
    Ref<engine::Sprite> m_Icon;
    Ref<CanvasManager> m_AssociatedCanvasManager;
    TagType m_TagType = TagType::OPEN_CANVAS;
    GameDifficulty m_Difficulty = GameDifficulty::NONE;
    BackgroundState m_BackgroundState = BackgroundState::BLURRY;    // while its screen is open
    HighscoreType m_HighscoreType = HighscoreType::NONE;
    NavigationButtonContainer m_NavigationButtons;
    bool m_StaticBackground = false;        // while its screen is open, the sky covers the map and the squad
    bool m_WindowsOnly = false;             // this build leaves the tag out
};

} // namespace Vask
