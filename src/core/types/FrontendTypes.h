#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Whether a skill of the skill tree is out of reach, can be learned, or is learned.
ENUM(SkillState, LOCKED = -1, UNLOCKED, UPGRADED)

ENUM(MenuClickButtonType,
     BACK, SKILL_RESET, START_LEVEL, SKILL_UPGRADE, MOBILE_ACHIEVEMENTS, DOWNLOAD_CLOUD, UPLOAD_CLOUD, CLOUD_POPUP_YES,
     CLOUD_POPUP_NO, SPLASH_BACK, PRIVACY_POLICY)

ENUM(HighscoreType, NONE, GLOBAL, LOCAL, FRIENDS)

} // namespace Vask
