#pragma once

#include "core/types/ComponentTypes.h"

#include <optional>
#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

enum class SkillLabel : std::int32_t;

ENUM(CombatSpriteID,
     NONE, FIRE_AFFECTION, ELECTRO_AFFECTION, WIND_AFFECTION, ICE_AFFECTION, POISON_AFFECTION, SHOCK_AFFECTION, KNOCKBACK_AFFECTION,
     SLOWDOWN_AFFECTION, SHOOTINGRATE_AFFECTION)

/// The signs with which labels in the battle name what afflicts a unit, or a skill.
class CombatInfoSpriteCollection : public Component {
public:
    using SpriteID = CombatSpriteID;
    struct SpriteCollection {
        SpriteID spriteID = SpriteID::NONE;
        std::optional<SkillLabel> skillID;
        Ref<engine::Sprite> sprite;
    };

    std::vector<SpriteCollection> spriteCollections;

    // None for what has no sign.
    Ref<engine::Sprite> GetSprite(SpriteID spriteID) const;
    Ref<engine::Sprite> GetSprite(SkillLabel skillID) const;
    /// A skill keeps the sign that it has.
    void AddSkillSpriteCollection(SkillLabel skillID, Ref<engine::Sprite> skillSprite);
};

} // namespace Vask
