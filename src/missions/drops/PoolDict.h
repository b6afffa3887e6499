/*
 * Holds the hashes by which drops and projectiles are named in their pools. Drop keys are computed
 * at run time, because the names come from the templates; projectile keys are fixed at compile
 * time from literal names. Initialize has to run before DropPool::Initialize, which reads
 * m_PoolingAmount, and before the drop keys are used, because they are 0 until then.
 */
#pragma once

#include "core/Singleton.h"
#include "engine/base/Hash.h"
#include "engine/base/OrderedMap.h"

namespace Vask {

class Drop;

/// The keys of drops and projectiles in their pools. Each is the hash of a template's name.
class PoolDict : public Singleton<PoolDict> {
public:
    // One kind of drop to be made: its template and the number of copies DropPool starts with.
    struct PoolingItem {
        Ref<Drop> prefab;
        int poolingAmount = 0;
    };

    /// The templates of all drops, and how many of each DropPool makes. The words "Medal", "Big", "Allies" and "Axis" in a
    /// template's name tell DropPool the kind of drop.
    struct DropsDictionary {
        // A template may be left unset. Initialize then skips it, and its key is 0.
        Ref<Drop> LootMedalAllies, LootMedalAlliesBig, LootMedalAxis, LootMedalAxisBig, LootParachute, LootQualityCrate, SkillCrate;
        // Start sizes, not limits: when none of a kind is waiting, DropPool::Get makes one more.
        // With a single skill crate at the start, a second one in use at the same time is made on
        // demand.
        int PoolingAmountLootMedalAllies = 35, PoolingAmountLootMedalAlliesBig = 35;
        int PoolingAmountLootMedalAxis = 35, PoolingAmountLootMedalAxisBig = 35;
        int PoolingAmountLootParachute = 35, PoolingAmountLootQualityCrate = 5, PoolingAmountSkillCrate = 1;

        // The keys of the templates above, and what belongs to each key. Set by Initialize.
        int LOOT_MEDAL_ALLIES = 0, LOOT_MEDAL_ALLIES_BIG = 0, LOOT_MEDAL_AXIS = 0, LOOT_MEDAL_AXIS_BIG = 0;
        int LOOT_PARACHUTE = 0, LOOT_QUALITY_CRATE = 0, SKILL_CRATE = 0;
        engine::OrderedMap<int, PoolingItem> m_PoolingAmount;

        void Initialize();
    };

    // As constants, these can also serve as case labels. The text has to match the name of the
    // projectile's template exactly, and nothing here checks that a template of that name exists.
    struct Projectiles {
        static constexpr int SHOT_PREDICTIVEEXPLOSION = engine::Hash("SHOT_PredictiveExplosion");
        static constexpr int SHOT_PREDICTIVEEXPLOSION_WEAK = engine::Hash("SHOT_PredictiveExplosion_weak");
        static constexpr int ROCKET_NUCLEAR = engine::Hash("ROCKET_Nuclear");
        static constexpr int ROCKET_BASIC = engine::Hash("ROCKET_Basic");
        static constexpr int ROCKET_MISSILE = engine::Hash("ROCKET_Missile");
        static constexpr int SHOT_AIR = engine::Hash("SHOT_Air");
        static constexpr int SHOT_DARKMATTER = engine::Hash("SHOT_DarkMatter");
        static constexpr int SHOT_ELECTRO_GREEN = engine::Hash("SHOT_Electro_green");
        static constexpr int SHOT_ELECTRO = engine::Hash("SHOT_Electro");
        static constexpr int SHOT_ENEMY_DEFAULT = engine::Hash("SHOT_Enemy_default");
        static constexpr int SHOT_FIRE = engine::Hash("SHOT_Fire");
        static constexpr int SHOT_FIRETRAIL = engine::Hash("SHOT_Firetrail");
        static constexpr int SHOT_FLAMETHROWER = engine::Hash("SHOT_Flamethrower");
        static constexpr int SHOT_HEAVY_DEFAULT = engine::Hash("SHOT_Heavy_default");
        static constexpr int SHOT_ICE = engine::Hash("SHOT_Ice");
        static constexpr int SHOT_LASERBEAM_GREEN = engine::Hash("SHOT_Laserbeam_green");
        static constexpr int SHOT_LASERBEAM_RED = engine::Hash("SHOT_Laserbeam_red");
        static constexpr int SHOT_LASERBEAM_YELLOW = engine::Hash("SHOT_Laserbeam_yellow");
        static constexpr int SHOT_NAILBOMB = engine::Hash("SHOT_NailBomb");
        static constexpr int SHOT_PLAYER_DEFAULT = engine::Hash("SHOT_Player_default");
        static constexpr int SHOT_PLAYER_MINIGUN = engine::Hash("SHOT_Player_Minigun");
        static constexpr int SHOT_SONICWAVE = engine::Hash("SHOT_SonicWave");
        static constexpr int SHOT_WINGMAN_DEFAULT = engine::Hash("SHOT_Wingman_default");
        static constexpr int SHOT_WINGMAN_MINIGUN = engine::Hash("SHOT_Wingman_Minigun");
        static constexpr int ROCKET_BIG_UFO = engine::Hash("ROCKET_Big(UFO)");
        static constexpr int SHOT_LIGHTBOMB = engine::Hash("SHOT_LightBomb");
    };

    DropsDictionary DropsDict;

    // Only the drops need this step, because the projectile keys are constants.
    void Initialize() { DropsDict.Initialize(); }
};

} // namespace Vask
