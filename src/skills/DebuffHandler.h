#pragma once

#include "database/DebuffData.h"
#include "database/FXOffsetData.h"
#include "engine/base/Static.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// What weakens a unit for a while.
class DebuffHandler : public VaskModularUnitModule {
public:
    /// Whether several of a kind add up; they do in the campaign of the axis.
    static inline engine::Static<bool> s_MultipleDebuffHandling = false;

    bool PauseDebuffs = false;                          // time stands still for all of them
    std::vector<FXOffsetData> m_DebuffOffsetArray;      // the unit's spots for effects
    Ref<SceneObject> m_DebuffOffsetAnchor;              // where effects hang

    void Initialize(const std::vector<FXOffsetData>& offsets, IHasDebuffHandler* carrier, const ImmunityData& immunity,
                    bool isWeakspot, bool startUpdate);

    /// `weakspotPos` is where a weak spot lies on its unit, else zero. `forced` reaches immortal units too.
    void ApplyDebuff(const DebuffData& debuff, Vec2 knockbackDirection, VaskModularUnit* shooter, Vec3 weakspotPos, bool forced);
    bool CheckForDebuff(DebuffEffectType type) const;
    void CleanUpDebuffs(bool keepVisuals);

private:
    Ref<IHasDebuffHandler> m_DebuffHandler;
    ImmunityData m_Immunities;
};

} // namespace Vask
