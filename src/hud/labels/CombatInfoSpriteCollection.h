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

/// Icons for things that afflict units, such as fire, and for skills that add their own. Nothing shows these icons.
class CombatInfoSpriteCollection : public Component {
public:
    using SpriteID = CombatSpriteID;
    struct SpriteCollection {
        SpriteID spriteID = SpriteID::NONE;
        std::optional<SkillLabel> skillID;
        Ref<engine::Sprite> sprite;
    };

    std::vector<SpriteCollection> spriteCollections;

    // Null if there is no icon.
    Ref<engine::Sprite> GetSprite(SpriteID spriteID) const;
    Ref<engine::Sprite> GetSprite(SkillLabel skillID) const;
    /// Does nothing if the skill has an icon already.
    void AddSkillSpriteCollection(SkillLabel skillID, Ref<engine::Sprite> skillSprite);
};

} // namespace Vask
