/*
 * Sets up a unit's debuff handler: stores the effect spots, the carrier and the immunities, makes
 * an anchor for effects, and registers for updates.
 */
#include "skills/DebuffHandler.h"

#include "core/UpdateManager.h"

namespace Vask {

FIELDS(DebuffHandler, VaskModularUnitModule)

void DebuffHandler::Initialize(const std::vector<FXOffsetData>& offsets, IHasDebuffHandler* carrier, const ImmunityData& immunity,
                               bool, bool startUpdate) {
    m_DebuffOffsetArray = offsets;
    m_DebuffHandler = carrier;
    m_Immunities = immunity;
    // Made only once, so a repeated call replaces the data above but keeps the anchor.
    if (!m_DebuffOffsetAnchor) {
        m_DebuffOffsetAnchor = SceneObject::Make("EffectBase", object);
        m_DebuffOffsetAnchor->SetLocalScale(object->LocalScale());
    }
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::ModularUnit, startUpdate);
}

void DebuffHandler::ApplyDebuff(const DebuffData&, Vec2, VaskModularUnit*, Vec3, bool) {}
bool DebuffHandler::CheckForDebuff(DebuffEffectType) const { return false; }
void DebuffHandler::CleanUpDebuffs(bool) {}

} // namespace Vask
