#pragma once

#include "content/TimeLimiter.h"
#include "core/Singleton.h"
#include "database/units/BossData.h"
#include "engine/base/BlockCount.h"

#include <memory>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Vask {

class AircraftData;
class GroundUnitData;
class Projectile;

/// All shots of a level. They are made before it starts, rest here, and come back after every flight. The hash of its
/// template's name says of which kind a shot is.
class ProjectilePool : public Singleton<ProjectilePool> {
public:
    static constexpr int MAX_POOLING_AMOUNT = 300;          // resting ones of a kind, as far as they are made ahead
    static constexpr int EXPLOSION_POOL_AMOUNT = 60;
    static constexpr std::string_view explosionPrefabPath = "Projectiles/";
    static constexpr std::string_view explosionPrefabName = "SHOT_Explosion";

    using Projectiles = std::vector<Ref<Projectile>>;
    using Classes = std::span<const std::type_info* const>;

    int ActiveEnemyBullets = 0;                 // in flight, of all but the player's side

    /// Reads the records. Does nothing when that is done.
    void Initialize();

    /// One that is switched on, to be placed and launched. Null for a kind that nobody knows.
    Projectile* Get(int nameHash);
    /// Of a record's template.
    static int HashOf(const ProjectileData& projectileData);
    static std::string_view TemplateNameOf(const ProjectileData& projectileData);
    /// Null for a name that nobody knows.
    ProjectileData* GetProjectileData(std::string_view prefabName) const;
    /// A kind that looks and flies like this one, for somebody who fires the same as others: no kind is stocked for many.
    ProjectileData* KindFor(std::string_view whose, const ProjectileData& shot);
    /// Handed out and not back yet.
    Projectiles projectilesInUse() const { return inUse; }
    /// Of all kinds.
    int RestingCount() const;

    // ---- making them ahead. With `addAll` as many come on top, else only up to `count`; `activeAbilityShot` for those of
    // a pilot's skill.
    void GenerateNewPoolObject(ProjectileData& projectileData, int count, bool addAll, bool activeAbilityShot = false);
    Routine GenerateNewPoolObjectAsync(Ref<ProjectileData> projectileData, int count, bool addAll,
                                       bool activeAbilityShot = false);
    void GenerateProjectilesForSpecificAircraft(const AircraftData& aircraftData, int count);
    void GenerateBossProjectiles(const std::vector<BossData::BossPhaseData>& bossPhaseDatas);
    void InitializeGroundUnits(const std::vector<GroundUnitData*>& levelGroundUnits);
    void InitializeGroundWeapons(const std::vector<Ref<WeaponData>>& levelGroundWeapons);

    /// So many aircraft of a record will be in the level.
    struct AircraftStock {
        Ref<AircraftData> aircraftData;
        int count = 0;
    };
    Routine InitialPoolGenerationAsync(std::vector<AircraftStock> aircraftPool);
    /// For the weapons that the players and the computer pilots have.
    Routine GeneratePlayerProjectilesAsync();
    Routine GenerateWingmanProjectilesAsync();

    // ---- everything of a side strikes at once; of some classes only, without those that derive from them
    void ClearScreenOfProjectiles(FACTION faction, Classes projectileTypes = {});
    /// Of all but the player's side.
    void ClearScreenOfOtherProjectiles(Classes projectileTypes = {});

    void OnCreate() override;
    void LateTick() override;
    void OnTeardown() override;

private:
    friend class Projectile;
    friend class Trail;

    /// The resting ones of a kind: who came first goes first, so that whoever still knows one has time to forget it.
    class Queue {
    public:
        void Reserve(int count) { items.reserve(std::size_t(count)); }
        void Add(Projectile* projectile);
        /// None when it is empty, or when this one was destroyed.
        Ref<Projectile> Take();
        int Count() const { return int(items.size() - first); }
        std::span<const Ref<Projectile>> All() const { return std::span(items).subspan(first); }

    private:
        Projectiles items;
        std::size_t first = 0;
    };
    struct Kind {
        Ref<ProjectileData> data;
        Ref<SceneObject> source;                // what new ones are copied from; made with the first of them
        Queue idle;
    };

    // For projectiles.
    void BackToPool(Projectile& projectile);
    void Forget(Projectile& projectile);

    void FindParent();
    void ReadProjectiles();
    void CopyWeapons();
    Kind& KindOf(ProjectileData& projectileData);
    /// Null, with a message, when there is no template.
    SceneObject* SourceOf(Kind& kind);
    static int MissingOf(const Kind& kind, int count, bool addAll);
    /// False when there is no use in going on.
    static int PlayerCount();
    bool GenerateProjectile(Kind& kind, bool activeAbilityShot);
    void GenerateFor(const std::vector<WeaponSlotData>& slots, int times, int extra);
    bool IsShortage() const;

    void SwitchOn(Projectile& projectile, bool on);
    template<class Condition>
    void SimulateImpacts(const Condition& condition);

    bool m_IsInitialized = false;
    engine::BlockCount generating;              // the level is being prepared
    Ref<SceneObject> m_ProjectilePoolParent;
    Ref<SceneObject> prefabPool;                // where the sources are
    std::unordered_map<int, Kind> kinds;        // by the hash of the template's name
    Projectiles inUse;
    Projectiles stranded;                       // switched off in this frame with what they hang on
    std::vector<std::shared_ptr<WeaponData>> weaponDataList;    // copies, for this level to change
    std::shared_ptr<ProjectileData> explosionData;
    std::vector<std::shared_ptr<ProjectileData>> furtherKinds;
    TimeLimiter limiter{0};
};

} // namespace Vask
