/*
 * Turns the templates set in the fields into keys and fills m_PoolingAmount, from which DropPool
 * learns what to make and how many.
 */
#include "missions/drops/PoolDict.h"

#include "engine/object/Fields.h"
#include "missions/drops/Drop.h"

namespace Vask {

using DropsDictionary = PoolDict::DropsDictionary;
FIELDS(DropsDictionary, void, LootMedalAllies, LootMedalAlliesBig, LootMedalAxis, LootMedalAxisBig, LootParachute, LootQualityCrate, SkillCrate,
       PoolingAmountLootMedalAllies, PoolingAmountLootMedalAlliesBig, PoolingAmountLootMedalAxis, PoolingAmountLootMedalAxisBig,
       PoolingAmountLootParachute, PoolingAmountLootQualityCrate, PoolingAmountSkillCrate)
FIELDS(PoolDict, UpdateBaseMono, DropsDict)

void DropsDictionary::Initialize() {
    // Lets Initialize run again without keeping entries of replaced templates.
    m_PoolingAmount.Clear();
    const auto list = [this](const Ref<Drop>& prefab, int amount) {
        // A template that is not set gets the key 0 and no entry, so DropPool makes none of it.
        if (!prefab) return 0;
        const int key = engine::Hash(prefab->object->name.Text());
        // Two templates of the same name share a key, and the later one replaces the earlier.
        m_PoolingAmount[key] = {prefab, amount};
        return key;
    };
    LOOT_MEDAL_ALLIES = list(LootMedalAllies, PoolingAmountLootMedalAllies);
    LOOT_MEDAL_ALLIES_BIG = list(LootMedalAlliesBig, PoolingAmountLootMedalAlliesBig);
    LOOT_MEDAL_AXIS = list(LootMedalAxis, PoolingAmountLootMedalAxis);
    LOOT_MEDAL_AXIS_BIG = list(LootMedalAxisBig, PoolingAmountLootMedalAxisBig);
    LOOT_PARACHUTE = list(LootParachute, PoolingAmountLootParachute);
    LOOT_QUALITY_CRATE = list(LootQualityCrate, PoolingAmountLootQualityCrate);
    SKILL_CRATE = list(SkillCrate, PoolingAmountSkillCrate);
}

} // namespace Vask
