#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(SkillType, ACTIVE, PASSIVE, PROCC, AURA)

/// What a line of the skill menu shows.
ENUM(SkillAttributeType, NONE, TRIGGERCHANCE, DURATION, COOLDOWN, MODIFIER)

ENUM(ActiveSkillType, OFFENSIVE, DEFENSIVE)

ENUM(BuffBarSorting, PASSIVE, AURA, TEMP)

ENUM(DebuffEffectType,
     NONE, FIRE, ELECTRO, WIND, ICE, EXPLOSIONS, POISON, SHOCK, EARTH, LASER_SHOCK, DARKNESS, GHOST, FREEZE, FEAR,
     FIRE_BLUE, ELECTRO_RED, ELECTRO_ORANGE)

/// Which effects a spot on a unit shows.
ENUM(FxOffsetType,
     ALL_FX, ALL_WITHOUT_SMOKE, DEBUFF_FX, HEALTHSTATE_FX, HEALTHSTATE_SMOKE_FX, HEALTHSTATE_FIRE_FX,
     GROUNDUNIT_EXPLOSION_FX)

} // namespace Vask
