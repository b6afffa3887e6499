#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WingmanTypes.h"

#include <string>
#include <string_view>
#include <vector>

/// The fixed numbers that make the game feel as it does, by topic. Times are seconds.
namespace Vask::GameConstants {

inline constexpr char StoryBookOutroDirectory[] = "Storybook_Scenarios";

/// What a pilot suffers from when the computer flies.
constexpr HINDRANCE_TYPE WingmanToHindrance(WINGMAN_NAME pilot) { return HINDRANCE_TYPE(pilot); }

/// The place in the formation; -1 for the two leaders, who have none.
int GetWingmanDefaultPosition(WINGMAN_NAME pilot);
/// The leader first.
std::vector<WINGMAN_NAME> GetCampaignWingmanNames(CampaignFaction campaign, bool includeLeader);
WINGMAN_NAME GetFirstPlayerWingmanName(CampaignFaction campaign);
bool WingmanCampaignValid(WINGMAN_NAME pilot, CampaignFaction campaign);
CharacterIdentity WingmanNameToCharacterIdentity(WINGMAN_NAME pilot);
/// The text key of the name.
std::string GetWingmanTranslationMakro(WINGMAN_NAME pilot);
Color GetPlayerColor(int playerIndex);
FACTION GetCampaignFaction(CampaignFaction campaign);
FACTION GetCampaignEnemyFaction(CampaignFaction campaign);
/// Seconds.
float GetRespawnTime(GameDifficulty difficulty);
/// Throws for a campaign that is none.
std::string GetSceneNameByLevelPath(std::string_view levelPrefabPath, CampaignFaction campaign);
/// The aircraft's ghost, by the aircraft's GUID; empty when it has none.
std::string GetGhostVariantPrefabPath(std::string_view guid);

namespace GeneralIngame {
inline constexpr float CLOSE_RANGE_OFFSET = 2;
inline constexpr float MAX_ROTATION_ANGLE = 1;
inline constexpr float MAX_RANDOM_START = 2;
inline constexpr float MAX_RANDOM_IDLE_DIFF = 1.5f;
inline constexpr float VISIBILITY_CHECK_TIMESTEP = 0.25f;
inline constexpr float NPC_RESPAWN_TIME_NORMAL = 30;
inline constexpr float NPC_RESPAWN_TIME_HARD = 35;
inline constexpr float NPC_RESPAWN_TIME_EXTREME = 40;
inline constexpr int GHOST_CURSE_MAXIMUM = 10;
inline constexpr int GHOST_DEBUFF_COLLISION_VALUE = 5;
inline constexpr float GHOST_DEBUFF_DURATION = 10;
inline constexpr float GHOST_DURATION_MAX = 10;
}

namespace Player {
inline constexpr Color P1_COLOR{1, 233 / 255.0f, 1 / 255.0f, 1};
inline constexpr Color P2_COLOR{1 / 255.0f, 155 / 255.0f, 254 / 255.0f, 1};
inline constexpr Color P3_COLOR{1, 133 / 255.0f, 0, 1};
inline constexpr Color P4_COLOR{156 / 255.0f, 254 / 255.0f, 0, 1};
inline constexpr float PLAYER_TILT_FACTOR = 18;
inline constexpr float MINIMUM_POSITION_OFFSET = 0;
inline constexpr float MAXIMUM_POSITION_OFFSET = 2;
inline constexpr float MINIMUM_JOYSTICK_SENSITIVITY = 0.5f;
inline constexpr float MAXIMUM_JOYSTICK_SENSITIVITY = 2;
inline constexpr float ATTRACTOR_DISTANCE = 3;
inline constexpr float HALF_PLANE_WIDTH_IN_PIXELS = 30;
inline constexpr float PLAYER_DEATH_KILLING_TIME = 0.5f;
inline constexpr float PLAYER_DEATH_WAITING_TIME = 1;
inline constexpr float MULTIPLAYER_DEATH_WAITING_TIME = 1;
inline constexpr int LEVEL_UP_BASE_STEP = 50;
inline constexpr float LEVEL_UP_INCREASE_FACTOR = 1.34f;
inline constexpr float PLAYER_RESPAWN_BACK_TO_BATTLEAREA_TIME = 1;
inline constexpr float JOYSTICK_TOLERANCE = 0.03f;
inline constexpr float DEFAULT_FAKTOR = 0.5f;
inline constexpr float DEFAULT_DPI = 188.039f;
inline constexpr float DEFAULT_HEIGHT = 1280;
inline constexpr float DISTANCE_TO_BORDER = -0.8f;
}

namespace Wingmen {
inline constexpr float FLANK_WINGMAN_SCALE_FACTOR = 0.9f;
inline constexpr float MIDDLE_WINGMAN_SCALE_FACTOR = 0.8f;
inline constexpr float DEFAULT_DODGE_CHANCE = 0.4f;
inline constexpr float FORMATION_SPACING = 0.4f;
inline constexpr float FORMATION_LEFT_RIGHT_SPACE_MOD = 1.1f;
inline constexpr float FORMATION_BOTTOM_SPACE_MOD = 0.85f;
inline constexpr int MAX_DODGE_TRIES = 5;
inline constexpr float DODGE_TIME = 1;
inline constexpr float SCALING_TIME = 0.5f;
inline constexpr float SCALING_SIZE = 0.8f;
inline constexpr float MAX_REVIVE_TIME = 3;
inline constexpr float BLINK_INTERVAL = 0.1f;
}

namespace PlayerArmy {
inline constexpr int ARMY_SPACING_FACTOR = 1;
}

namespace Motions {
inline constexpr Vec2 STAND_STILL_HOVER_INCREASE{2, 2};
inline constexpr float SLOW_DOWN_DISTANCE = 2;
inline constexpr float POSITION_TOLERANCE = 0.1f;
inline constexpr float FOLLOW_DURATION = 10;
inline constexpr float DRAG_FACTOR = 2;
inline constexpr float DEACCELERATION_TOLERANCE = 4;
inline constexpr float MIN_SPEED = 0.2f;
inline constexpr float SLOW_TURN_FACTOR = 3;
inline constexpr float STRENGTH = 6;
inline constexpr float KNOCK_TIME = 0.2f;
inline constexpr float KNOCK_DELAY = 0.05f;
inline constexpr float STAND_STILL_BOUNDARY = 0.01f;
inline constexpr float IDLE_BOUNDARY = 2;
inline constexpr float TILT_AMPLITUDE = 10;
inline constexpr float MOVE_AMPLITUDE = 0.1f;
inline constexpr float SCALE_AMPLITUDE = 0.03f;
inline constexpr float JUMPER_VANISH_PAUSE = 2;
inline constexpr float JUMPER_REAPPEAR_PAUSE = 1;
inline constexpr float JUMP_FX_OVERLAP = 0.666f;
}

namespace Hindrances {
inline constexpr Color PALE_COLOR{1, 1, 1, 0.8f};
inline constexpr Vec2 SLEEPING_SPEED{3, 1};
inline constexpr Color POISON_COLOR{0, 1, 0, 1};
inline constexpr float MAX_RADIUS = 0.5f;     // below the minimum, and meant so
inline constexpr float MIN_RADIUS = 3;
inline constexpr float RADIUS_TRANSITION_DURATION = 1;
inline constexpr float MOVEMENT_RADIUS = 1.5f;
inline constexpr float MAX_WAITING_TIME = 0.75f;
inline constexpr float MAX_TUMBLING_AMPLITUDE = 3;
inline constexpr float POISONED_SHAKE_MOD = 5;
}

namespace PilotSkills {
inline constexpr Color METEOR_BACKGROUND_COLOR{0.6911765f, 0.06098618f, 0.06098618f, 0.484f};
inline constexpr char STORED_ACTIVE_SKILL[] = "storedActiveSkill";    // the preference with the skill chosen last
inline constexpr int INITIAL_SKILL_POINTS = 3;
inline constexpr float ACTIVE_SKILL_COOLDOWN = 60;
inline constexpr float WOBBLING_FREQUENCY = 1;
inline constexpr float WOBBLING_AMPLITUDE = 12;
inline constexpr float TIME_FOR_COMBO = 1.1f;
inline constexpr float SLOW_DOWN_MOD = 0.4f;
inline constexpr float DASH_DISTANCE = 8;
inline constexpr float TORNADO_IMMUNITY_VALUE = 50;
inline constexpr float SLOW_DOWN_MOD_FOR_FX = 0.25f;
inline constexpr float TIME_TO_EXPLOSION = 3.5f;
inline constexpr float TIME_TO_EFFECT_END = 1;
inline constexpr float CHANCE_FOR_HEALING_LOWEST_HEALTH = 0.75f;
inline constexpr float PLAYER_DODGE_CHANCE = 0.15f;
inline constexpr float AUTO_TRIGGER_GENERAL_START_DELAY = 10;
inline constexpr float AUTO_TRIGGER_GENERAL_DELAY = 2;
inline constexpr float AUTO_TRIGGER_SPECIFIC_COOLDOWN = 10;
inline constexpr float AUTO_TRIGGER_REACTION_TIME = 1;
inline constexpr float TIME_TO_ELECTRO_EXPLOSION = 0.75f;
inline constexpr float SLOW_DOWN_MOD_FOR_ELECTRO = 0.25f;
}

namespace Missions {
inline constexpr Vec3 ICON_OFFSET{0, 24, 0};
inline constexpr Vec3 POINTING_ARROW_DEFAULT_SIZE{1.25f, 1.25f, 1};
inline constexpr float BOMBING_RESET_TIME = 1;
inline constexpr float BOMB_EJECT_DURATION = 0.5f;
inline constexpr float BOMB_EJECT_SPEED = 2;
inline constexpr float BOMB_DROP_DURATION = 1.5f;
inline constexpr float DROP_FINAL_SIZE = 0.4f;
inline constexpr float MIN_COLLISION_RADIUS = 2.5f;
inline constexpr float PICK_UP_MOVEMENT_DURATION = 1;
inline constexpr float SLOW_BACK_MODIFIER = 0.25f;
inline constexpr float SLOW_BACK_MODIFIER_EVADING = 0.75f;
inline constexpr float SLOW_BACK_DURATION = 0.5f;
inline constexpr float SLOW_BACK_DEACCELERATION_TIME = 3;
inline constexpr float RESET_TIME = 3;
inline constexpr float RESET_TIME_HITS = 50;
inline constexpr int ALLOWED_TOTAL_HITS_EASY = 4;
inline constexpr int ALLOWED_TOTAL_HITS_MEDIUM = 3;
inline constexpr int ALLOWED_TOTAL_HITS_HARD = 3;
inline constexpr float MIN_TIME_BETWEEN_HITS = 1;
inline constexpr float DISTANCE_FACTOR = 25;
inline constexpr float REFUEL_TIME = 2;
inline constexpr int TARGET_POOLING_AMOUNT = 10;
inline constexpr int CANISTER_POOLING_AMOUNT = 20;
inline constexpr float CANISTER_THROWING_TIME = 0.5f;
inline constexpr float MAX_BLINKING_FREQUENCY = 10;
inline constexpr float HOVER_TIME = 2;
inline constexpr float HOVER_TIME_DROP = 2;
inline constexpr float PICK_UP_TIME = 2;
inline constexpr int ALARM_PAUSE = 3;
inline constexpr float SENSOR_RADIUS = 2;
inline constexpr float TOTAL_REFUEL_TIME = 3;
inline constexpr float DIVE_TIME = 2;
inline constexpr float SCALING_FACTOR = 2;
inline constexpr float TIME_FOR_CANISTER_THROW = 0.4f;
inline constexpr float TAKE_OVER_FACTOR = 3;
}

namespace Enemies {
inline constexpr float FADE_OUT_FACTOR = 0.85f;
inline constexpr float TIME_WHEN_SAVING_DIRECTION = 0.05f;
inline constexpr int DIRECTION_STORAGE_SIZE = 40;
inline constexpr int FRAME_POSITION_STORAGE_SIZE = 10;
inline constexpr float CLOSE_TO_SHOOT_MAX_TIME = 1;
inline constexpr float MAX_ENRAGE_RELOAD_MOD = 4;
}

namespace Drops {
inline constexpr int DROP_SCORE_THRESHOLD = 100;
inline constexpr float DROP_CHANCE_REDUCTION = 0.5f;
inline constexpr int BIG_MEDAL_COLLECT_VALUE = 10;
inline constexpr float COLLECT_ACCELERATION = 60;
inline constexpr float COLLECT_PICK_UP_DISTANCE = 0.3f;
inline constexpr float COLLECT_INITIAL_SPEED = 1;
inline constexpr float EMISSION_RADIUS_MAX = 1;
inline constexpr float EMISSION_RADIUS_MIN = 0.5f;
inline constexpr float EMISSION_RADIUS_INCREASE = 0.05f;
inline constexpr int MAX_QUALITY_DROP_CRATES_AT_ONCE = 1;
}

namespace Weapons {
inline constexpr int PROJECTILE_BUFFER = 10;
inline constexpr float EXPLOSION_EFFECT_SCALE_FACTOR = 0.75f;
inline constexpr float DISTANCE_TILL_MAX_SIZE = 1.2f;
inline constexpr float PROJECTILE_MAX_SCALE_FACTOR = 1;
inline constexpr float DAMAGE_TICK_FLAME = 0.1f;
inline constexpr float DRAG_FACTOR = 2;
inline constexpr float DAMAGE_TICK_LASER = 0.03f;
inline constexpr float START_WIDTH = 0.1f;
inline constexpr float EXTEND_DURATION = 0.5f;
inline constexpr float RETRACT_DURATION = 0.5f;
inline constexpr float WOBLLING_FACTOR = 0.3f;
inline constexpr float ARBITRARY_LARGE_NUMBER = 666;
inline constexpr float ARBITRARY_NOT_SO_LARGE_NUMBER = 30;
inline constexpr float EFFECT_SCALING_ADJUSTMENT_FACTOR = 1.2f;
inline constexpr float DAMGAE_TICK_TRAIL = 0.3f;
inline constexpr float MAX_SHOOTING_ANGLE = 8;
}

namespace BattleArea {
inline constexpr float BATTLE_AREA_XY_RATIO = 1.6f;
inline constexpr float PORTRAIT_MODE_HEIGHT_SCALING = 0.8f;
inline constexpr float EXTENSION_FACTOR = 1.2f;
inline constexpr float INNER_FACTOR = 0.9f;
}

namespace UI {
inline constexpr Vec3 ENLARGED_SIZE{1, 1, 1};
inline constexpr Color SPLASH_FADE_OVERLAY_COLOR{150 / 255.0f, 150 / 255.0f, 150 / 255.0f, 0.5f};
inline constexpr float CRACK_ANIMATION_TIME = 0.3f;
inline constexpr float CRACK_SHOW_START_HP_RATE = 0.75f;
inline constexpr int MIN_DAMAGE_FOR_SCREEN_FX = 20;
inline constexpr float SCREEN_FX_DURATION = 0.5f;
inline constexpr float SCREEN_TRANSITION_STAMP_TIME_1 = 0.25f;
inline constexpr float SCREEN_TRANSITION_STAMP_TIME_2 = 0.1f;
inline constexpr float SCREEN_TRANSITION_SCALEUP_TIME_SHORT = 0.2f;
inline constexpr float SCREEN_TRANSITION_SCALEUP_TIME_LONG = 0.4f;
inline constexpr int MAX_BUFFS_IN_ONE_COLOUMN = 8;
inline constexpr int MAX_BUFFS_IN_ONE_ROW = 5;
inline constexpr int MAX_BUFF_COLOUMN = 2;
inline constexpr int MAX_BUFF_ROW = 3;
inline constexpr float MAX_SCALE_UP_VALUE = 1.2f;
inline constexpr float TEXT_FIELD_OFFSET = 100;
inline constexpr float OFFSCREEN_OFFSET = 1000;
inline constexpr float DELAY_TILL_DESTRUCTION = 0.25f;
inline constexpr float SCALING_SPEED = 8;
inline constexpr float SKULL_SCALEUP_TIME = 0.5f;
inline constexpr float SKULL_FULL_SHOWTIME = 1;
inline constexpr float SKULL_FADEOUT_TIME = 1;
inline constexpr float CINEMATIC_COVER_TRANSITION_TIME = 1;
inline constexpr float CINEMATIC_SOUND_FADEOUT_TIME = 2;
inline constexpr float CONTINUE_BUTTON_MAX_SCALE = 1.2f;
inline constexpr float CONTINUE_BUTTON_MIN_SCALE = 0.8f;
inline constexpr float CONTINUE_BUTTON_SCALE_SPEED = 3;
inline constexpr float CONTINUE_BAR_TIME = 4;
inline constexpr float RESULTS_STATE_PAUSE = 0.5f;
inline constexpr float RESULTS_SCORE_SPEED = 10000;
inline constexpr float RESULTS_MEDAL_SPEED = 10;
inline constexpr float RESULTS_STATE_BONUS_PAUSE = 1.5f;
inline constexpr float LEVEL_XP_BAR_SPEED = 1;
inline constexpr float LEVEL_XP_BAR_FILLTIME_MAX = 2;
inline constexpr int LABEL_FONTSIZE_NORMAL = 180;
inline constexpr int LABEL_FONTSIZE_SMALL = 150;
inline constexpr float WARNING_BLINKING_RATE_MAX = 10;
inline constexpr float WARNING_BLINKING_RATE_MIN = 1;
inline constexpr float WARNING_BLINKING_FADE_IN = 0.25f;
inline constexpr float WARNING_BLINKING_FADE_OUT = 0.5f;
inline constexpr float PLAYER_UI_SMALL_SCALE = 0.75f;
inline constexpr float PLAYER_UI_DEFAULT_SCALE = 1;
inline constexpr float PLAYER_UI_LARGE_SCALE = 1.35f;
}

namespace Camera {
// How big things are at the three altitudes.
inline constexpr float HIGH = 1;
inline constexpr float MIDDLE = 0.7f;
inline constexpr float LOW = 0.5f;
inline constexpr float GAME_CAMERA_DISTANCE = -666;
inline constexpr float MAX_CAM_FOLLOW_SPEED = 3.5f;
inline constexpr float MOBILE_BACKGROUND_SHRINK_FACTOR = 0.8f;
inline constexpr float ALTITUDE_CHANGE_TRANSITION_IN_WINGMAN = 0.75f;
inline constexpr float ALTITUDE_CHANGE_TRANSITION_OUT_WINGMAN = 0.75f;
inline constexpr float GAME_CAMERA_MAX_SIZE = 16;
inline constexpr float BACKGROUND_CAMERA_MAX_SIZE = 11;
inline constexpr float BACKGROUND_CAMERA_PARALLAX_SPEED_MAX = 1;
inline constexpr float GAME_TO_BACKGROUND_RATIO = 0.7272727f;
inline constexpr float ACTION_CAM_TOTAL_ZOOM_TIME_MIN = 1;
inline constexpr float ACTION_CAM_TOTAL_ZOOM_TIME_MAX = 3;
inline constexpr float ACTION_CAM_ZOOM_IN_OUT_TIME_MIN = 0.3f;
inline constexpr float ACTION_CAM_ZOOM_IN_OUT_TIME_MAX = 0.5f;
inline constexpr float ACTION_CAM_ZOOM_BASE = 0.2f;
inline constexpr float ACTION_CAM_SHAKE_BASE_DURATION = 0.1f;
inline constexpr float ACTION_CAM_WOBBLING_FACTOR = 0.25f;
inline constexpr float BACKGROUND_SIZE_PORTRAIT_SCALE_FACTOR = 0.6f;
inline constexpr float BACKROUND_FRAME = 1;
inline constexpr float LAYER_CHANGE_CAMERA_SHORTENED_DURATION_FACTOR = 0.1f;
inline constexpr float BLUR_LIMIT_BEFORE_DISABLE = 0.15f;
inline constexpr float BLUR_MAX_VALUE = 1.5f;
}

namespace Sound {
inline constexpr float TIMING_TOLERANCE = 0.05f;
inline constexpr float IMPACT_SOUND_CHANCE = 0.25f;
}

namespace MainMenu {
inline constexpr float INPUT_DELAY = 0.35f;
inline constexpr float DEADZONE = 0.7f;
}

namespace Achievements {
inline constexpr float ACHIEVEMENT_POPUP_DURATION = 4;
inline constexpr float ACHIEVEMENT_POPUP_MOVE_TIME = 0.1f;
inline constexpr int SHOOT_DOWN_AIRCRAFT = 10000;
inline constexpr int REACH_STELMAR_LEVEL = 30;
inline constexpr int SHOOT_DOWN_ACTIVE_ABILITY = 700;
inline constexpr int ACCOMPLISH_EXTRA_MISSIONS = 20;
inline constexpr int DESTROY_GROUND_UNITS = 50;
inline constexpr int DIFFERENT_VASK_BEATEN = 5;
inline constexpr int DIFFERENT_AIRCRAFT_TYPE_KILLED = 20;
inline constexpr int UNLOCKED_AIRCRAFT_TYPES = 5;
inline constexpr int KILLS_WITH_FLAMETHROWER = 1500;
inline constexpr int KILLS_WITH_LASER = 200;
inline constexpr int KILLS_IN_TIME = 35;
inline constexpr float TIME_TO_KILL = 1;
inline constexpr int KILLS_BY_CRASHING = 125;
inline constexpr int HITPOINTS_REPAIRED = 30000;
inline constexpr int CROW_COUNT = 25;
inline constexpr int FEARS_COUNT = 50;
inline constexpr int KILLS_WITH_DARKNESS = 15;
inline constexpr int ACE_NIGHTMARE_COUNT = 12;
}

namespace Score {
inline constexpr float MULTIPLIER_LABEL_SCALE_UP_TIME = 0.25f;
inline constexpr float MULTIPLIER_LABEL_SCALE_DOWN_TIME = 0.1f;
inline constexpr float MULTIPLIER_LABEL_SCALE_MAX_VALUE = 1.5f;
inline constexpr float MULTIPLIER_LABEL_SHOWTIME = 20;
inline constexpr float MULTIPLIER_LABEL_MAX_ANGLE = 15;
inline constexpr float COMBO_MAX_TIME = 20;
inline constexpr int COMBO_STEP_VALUE = 50;
inline constexpr int MULTIPLIER_MAX_VALUE = 30;
inline constexpr float BONUS_SCORE_SHOWTIME = 2;
inline constexpr float BONUS_SCORE_BOSS_MAX_TIME = 100;
inline constexpr float BONUS_SCORE_BOSS_MAX_MOD = 2;
inline constexpr float BONUS_SCORE_PAUSE = 0.5f;
inline constexpr int BONUS_SCORE_MAX_HINDRANCE = 5000;
}

} // namespace Vask::GameConstants
