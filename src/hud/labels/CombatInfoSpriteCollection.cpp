/*
 * Keeps a flat list of icons that can be looked up by affliction or by skill, and lets skills
 * append their own. Both lookups are linear and take the first match.
 */
#include "hud/labels/CombatInfoSpriteCollection.h"

#include "core/types/SkillLabel.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

using SpriteCollection = CombatInfoSpriteCollection::SpriteCollection;
FIELDS(SpriteCollection, void, spriteID, skillID, sprite)
FIELDS(CombatInfoSpriteCollection, Component, spriteCollections)

Ref<engine::Sprite> CombatInfoSpriteCollection::GetSprite(SpriteID spriteID) const {
    // Entries added for skills carry NONE, so asking for NONE can return a skill's icon.
    const auto found = std::ranges::find(spriteCollections, spriteID, &SpriteCollection::spriteID);
    return found == spriteCollections.end() ? nullptr : found->sprite;
}

Ref<engine::Sprite> CombatInfoSpriteCollection::GetSprite(SkillLabel skillID) const {
    // Entries without a picture are skipped, so one added with a null sprite does not block a
    // later, real icon for that skill.
    const auto found = std::ranges::find_if(spriteCollections, [&](const SpriteCollection& entry) { return entry.skillID == skillID && entry.sprite; });
    return found == spriteCollections.end() ? nullptr : found->sprite;
}

void CombatInfoSpriteCollection::AddSkillSpriteCollection(SkillLabel skillID, Ref<engine::Sprite> skillSprite) {
    if (!GetSprite(skillID)) spriteCollections.push_back({SpriteID::NONE, skillID, skillSprite});
}

} // namespace Vask
