#pragma once

#include "database/units/DebuffData.h"
#include "database/units/FXOffsetData.h"
#include "engine/base/Static.h"
#include "units/VaskModularUnit.h"
#include "units/health/DamageInfo.h"

#include <vector>

namespace Vask {

class Aircraft;
class Boss;
class EffectPoolItem;
class IHaveRenderer;
enum class DebuffEffectType : std::int32_t;

/// The debuffs of a unit, such as fire, ice and poison. Each hurts the unit at intervals, hinders it through IHasDebuffHandler,
/// and shows effects on it. A new debuff ends a former one of the same record, unless the record is stackable.
class DebuffHandler : public VaskModularUnitModule {
public:
    /// True in the campaign of the axis. Nothing reads it: in both campaigns, the records say which debuffs are stackable.
    static inline engine::Static<bool> s_MultipleDebuffHandling = false;

    bool PauseDebuffs = false;                          // true: no debuff runs out or does damage
    std::vector<FXOffsetData> m_DebuffOffsetArray;      // the spots on the unit where effects may show
    Ref<SceneObject> m_DebuffOffsetAnchor;              // parent of the effects, except at spots with a `customAnchor`

    /// `carrier` is the unit or weak spot that debuffs weaken; for a weak spot, `unitOfWeakspot` is its unit. `immunities` points
    /// to the unit's own record, which may change while the unit lives; null if it has none.
    void Initialize(const std::vector<FXOffsetData>& offsets, IHasDebuffHandler* carrier, const ImmunityData* immunities,
                    bool isWeakspot, bool startUpdate, VaskModularUnit* unitOfWeakspot = nullptr);

    /// `weakspotPos` is the place of a weak spot on its unit, otherwise zero. `forced` debuffs reach immortal units, too.
    void ApplyDebuff(const DebuffData& debuff, Vec2 knockbackDirection, VaskModularUnit* shooter, Vec3 weakspotPos, bool forced);
    bool CheckForDebuff(DebuffEffectType type) const;
    void RemoveDebuff(DebuffEffectType typeToRemove);
    void CleanUpDebuffs(bool keepVisuals);
    void CleanUpDebuffsExcept(DebuffEffectType exception);
    bool IsImmune(DebuffEffectType type) const;

    void UpdateMe() override;
    void OnDeactivated() override;
    void OnTeardown() override { CleanUpDebuffs(false); }

private:
    using Visuals = std::vector<Ref<EffectPoolItem>>;

    struct DebuffSystemData {
        DebuffData data;                // the record without effects to which the unit is immune
        std::int32_t hash = 0;          // identifies the record; computed before Filter changes `data`
        Ref<VaskModularUnit> shooter;
        float damagePerSec = 0;
        float runTime = 0;              // seconds that the debuff has lasted so far
        float timeSinceLastInterval = 0;
        Visuals visuals;
        bool hasEnded = false;          // removed by the next update
    };

    void Filter(DebuffData& data) const;
    bool TakeOver(DebuffSystemData& successor);
    void TakeVisuals(DebuffSystemData& debuff);
    void ChooseSlots();
    int ChooseSpot() const;
    void PlaceVisuals(const DebuffSystemData& debuff) const;
    void PlaceVisual(EffectPoolItem& visual, const FXOffsetData& spot) const;
    static void ReturnVisuals(const Visuals& visuals);
    void ShowGhostCounter() const;
    IHaveRenderer* RendererObject() const;

    void SetDebuffEffect(const DebuffData& data, bool activate, Vec2 direction, VaskModularUnit* shooter);
    void ApplyDebuffDamage(std::size_t index, float step);
    void End(DebuffSystemData& debuff, bool keepVisuals);
    template<class Condition>
    void EndAll(bool keepVisuals, Condition condition);
    void OnUnitDeath(int) { CleanUpDebuffs(false); }
    static Routine CleanUpAfterAFrame(Ref<DebuffHandler> handler);

    Ref<IHasDebuffHandler> m_DebuffHandler;
    Ref<Aircraft> m_Aircraft;           // the carrier, or the unit of a weak spot; null if that is no aircraft
    Ref<Boss> m_Boss;
    const ImmunityData* m_Immunities = nullptr;
    bool m_IsWeakspot = false;
    DamageInfo m_DmgInfo;
    std::vector<DebuffSystemData> m_CurActiveDebuff;    // in the order in which they came
    std::vector<bool> m_BlockedOffsets;
    std::vector<std::size_t> m_VisualItemPos;           // indices of the spots where debuffs show, chosen once for each unit
    Visuals m_LeftOverVisuals;                          // of the debuff that is being replaced
};

} // namespace Vask
