#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(GamePadButton,
     kButtonA = 1, kButtonB = 2, kButtonX = 4, kButtonY = 8, kButtonLeftShoulderUpper = 16,
     kButtonRightShoulderUpper = 32, kButtonStart = 64, kButtonSelect = 128, kButtonPushAnalogRight = 256,
     kButtonPushAnalogLeft = 512, kButtonMenu = 1024, kNone = 8192)

ENUM(GamePadAxis,
     kAxisRightAnalogX = 2048, kAxisRightAnalogY = 4096, kAxisDPadX = 8192, kAxisDPadY = 16384,
     kAxisLeftAnalogX = 32768, kAxisLeftAnalogY = 65536, kAxisShoulderLeft = 131072, kAxisShoulderRight = 262144,
     kNone = 1048576)

/// The kind of device that the player used last.
ENUM(InputType, GAMEPAD, KEYBOARD)

/// Where a player's steering comes from.
ENUM(PlayerInputType, TOUCH, MOUSE, KEYBOARD, JOYSTICK, DPAD, NONE, VIRTUAL_JOYSTICK)

/// Ways to steer by touch.
ENUM(InputStyles, NONE = -1, DIRECT, JOYSTICK_NORMAL, JOYSTICK_BIG, RELATIVE)

ENUM(MenuVibrationType, SELECT, BACK, CHANGE_PAGE, MOVE)

/// Records without a type hold 0, which has no name here.
ENUM(VibrationType,
     Weapon_BasicShot = 1, Misc_Menu, Weapon_GatlingGun, Weapon_FlameThrower, Skill_AirBomb, Skill_Supply,
     Skill_ShockGrenade, Weapon_Enemy, Skill_StanceDance, Skill_Stealth, Skill_Meteor, Skill_AirMine, Skill_Rockets,
     Skill_HellRing, Skill_Sacrisfice, Skill_Tornado, Skill_IceShield, Skill_RepairAll, Skill_Proc, Skill_Aura,
     Misc_Death, Misc_LevelEnd, Misc_Cutscene, Hindrance, Weapon_Turret, Weapon_Laser, Powerup, Weapon_ElectroGun,
     Boss_Locomotive)

/// Which pads rumble: the acting player's, or all.
ENUM(VibrationTarget, Player, All)

ENUM(PlattformType, PS4, XBOX, SWITCH, PC)

ENUM(ControllerType, PS4, XBOX, PC, SWITCH_DUAL, SWITCH_LEFT, SWITCH_RIGHT, SWITCH_PRO)

/// Buttons that prompts show.
ENUM(ButtonType,
     NONE, DPAD, ACTION_A, ACTION_X, ACTION_Y, ACTION_B, LEFT_STICK, RIGHT_STICK, LEFT_SHOULDER_1, LEFT_SHOULDER_2,
     RIGHT_SHOULDER_1, RIGHT_SHOULDER_2, L3, R3, START_BUTTON_PLUS, MENU_SHARE_BUTTON_MINUS)

ENUM(PcButtonType, SPACE, ENTER, BACKSPACE, SHIFT)

} // namespace Vask
