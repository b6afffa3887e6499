#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(ButtonID, BUTTON_PAUSE, BUTTON_PLAY, BUTTON_SKILL, BUTTON_SKIP, BUTTON_RESTART, BUTTON_MAINMENU)

ENUM(ButtonGroup, GAMEPLAY, GENERAL, MENU, ALL, SPECIAL)

ENUM(TopDisplayGroup,
     NONE, ALL, INGAMEHUD, SCORE, MISSION, BOSS, TOTALSCORE, CURRENCY, MEDALS, PLAYER_HUD, LEVELPROGRESS, PLAYERLIVES,
     CONTROLTEXTS, RESULTSSCREEN, GAMEOVERSCREEN, CONTINUESCREEN, WINGMANRESPAWN)

/// Hints, each of which is shown until the player has had time to read it once. HOW_TO_… are shown until the player has done
/// what they explain. The profile remembers which hints are no longer needed.
ENUM(GameplayInfoLabelType,
     POWERUP_DROP, MEDAL_DROP, BIG_MEDAL_DROP, QUALITY_CRATE_DROP, UI_ACTIVE_SKILL, UI_TURRET, UI_WEAPON, UI_MISSION,
     UI_PROGRESS, UI_MEDALS, UI_RESPAWN, UI_LIVES, UI_SECOND_ACTIVE_SKILL, UI_HEALTH, UI_COMBO, CRITICAL_HIT, HOW_TO_STEER,
     HOW_TO_FIRE, HOW_TO_DASH)

/// Tutorial boxes, each of which is shown only once. The profile remembers which the player has seen.
ENUM(TutorialType, POWER_UP, STELMAR_LEVEL, HINDRANCES)

/// What a label with a line points at: something on one of the HUD's canvases, or in the battle (GAMECAM).
ENUM(CanvasType, UIFX, OVERLAY, GAMECAM)

/// Where a label's line goes from the object that the label explains. AUTO: towards the middle of the screen.
ENUM(LineDrawDirection, AUTO, LEFT_TOP, LEFT_BOTTOM, RIGHT_TOP, RIGHT_BOTTOM)

} // namespace Vask
