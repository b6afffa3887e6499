#pragma once

#include "core/types/EngineTypes.h"

namespace Vask::GameConstants::PilotSkills {

inline constexpr Color METEOR_BACKGROUND_COLOR{0.6911765f, 0.06098618f, 0.06098618f, 0.484f};
inline constexpr float ACTIVE_SKILL_COOLDOWN = 60;
inline constexpr float DASH_DISTANCE = 8;
inline constexpr float TORNADO_IMMUNITY_VALUE = 50;
inline constexpr float SLOW_DOWN_MOD_FOR_FX = 0.25f;
inline constexpr float TIME_TO_EXPLOSION = 3.5f;
inline constexpr float TIME_TO_EFFECT_END = 1;
inline constexpr float CHANCE_FOR_HEALING_LOWEST_HEALTH = 0.75f;
inline constexpr float AUTO_TRIGGER_GENERAL_DELAY = 2;
inline constexpr float AUTO_TRIGGER_REACTION_TIME = 1;
inline constexpr float TIME_TO_ELECTRO_EXPLOSION = 0.75f;
/// Under this key, the preferences keep which kind of skill the first player chose last: offensive or defensive. Under the key
/// followed by a space and a pilot's name, they keep the skill that was chosen last for that pilot.
inline constexpr char STORED_ACTIVE_SKILL[] = "storedActiveSkill";

// Nothing in the game reads the constants below.
inline constexpr int INITIAL_SKILL_POINTS = 3;
inline constexpr float WOBBLING_FREQUENCY = 1;
inline constexpr float WOBBLING_AMPLITUDE = 12;
inline constexpr float TIME_FOR_COMBO = 1.1f;
inline constexpr float SLOW_DOWN_MOD = 0.4f;
inline constexpr float PLAYER_DODGE_CHANCE = 0.15f;
inline constexpr float AUTO_TRIGGER_GENERAL_START_DELAY = 10;
inline constexpr float AUTO_TRIGGER_SPECIFIC_COOLDOWN = 10;
inline constexpr float SLOW_DOWN_MOD_FOR_ELECTRO = 0.25f;

} // namespace Vask::GameConstants::PilotSkills
