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

/// All shots of a level. They are made before the level starts, rest here until they are fired, and come back after every
/// flight. Shots of a kind have the same template, and the hash of the template's name identifies the kind.
class ProjectilePool : public Singleton<ProjectilePool> {
public:
    static constexpr int MAX_POOLING_AMOUNT = 300;          // while so many of a kind rest, no more are made
    static constexpr int EXPLOSION_POOL_AMOUNT = 60;
    static constexpr std::string_view explosionPrefabPath = "Projectiles/";
    static constexpr std::string_view explosionPrefabName = "SHOT_Explosion";

    using Projectiles = std::vector<Ref<Projectile>>;
    using Classes = std::span<const std::type_info* const>;

    int ActiveEnemyBullets = 0;                 // shots in flight, without those of the players' side

    /// Reads the records. Later calls do nothing.
    void Initialize();

    /// Returns an active shot for the caller to place and launch, or null if the kind is unknown.
    Projectile* Get(int nameHash);
    /// Return the hash and the name of a record's template.
    static int HashOf(const ProjectileData& projectileData);
    static std::string_view TemplateNameOf(const ProjectileData& projectileData);
    /// Returns the record for a template's name, or null.
    ProjectileData* GetProjectileData(std::string_view prefabName) const;
    /// Returns a copy of the shot's record for one owner, such as a gun, whose name is `whose`. The copy has its own supply of
    /// shots, because several owners could use up a common one.
    ProjectileData* KindFor(std::string_view whose, const ProjectileData& shot);
    /// Returns the shots that have been handed out and are not back yet.
    Projectiles projectilesInUse() const { return inUse; }
    /// Returns the number of shots at rest, of all kinds.
    int RestingCount() const;

    // ---- making shots in advance. With `addAll` the pool makes `count` shots. Otherwise it fills up those at rest to `count`,
    // or makes `count` more if so many rest already. `activeAbilityShot` marks the shots of a pilot's skill.
    void GenerateNewPoolObject(ProjectileData& projectileData, int count, bool addAll, bool activeAbilityShot = false);
    Routine GenerateNewPoolObjectAsync(Ref<ProjectileData> projectileData, int count, bool addAll,
                                       bool activeAbilityShot = false);
    void GenerateProjectilesForSpecificAircraft(const AircraftData& aircraftData, int count);
    void GenerateBossProjectiles(const std::vector<BossData::BossPhaseData>& bossPhaseDatas);
    void InitializeGroundUnits(const std::vector<GroundUnitData*>& levelGroundUnits);
    void InitializeGroundWeapons(const std::vector<Ref<WeaponData>>& levelGroundWeapons);

    /// How many aircraft of a record were made for the whole level, not how many fly at the same time.
    struct AircraftStock {
        Ref<AircraftData> aircraftData;
        int count = 0;
    };
    Routine InitialPoolGenerationAsync(std::vector<AircraftStock> aircraftPool);
    /// Make the shots for the weapons of the players and of the computer pilots.
    Routine GeneratePlayerProjectilesAsync();
    Routine GenerateWingmanProjectilesAsync();

    // ---- making the shots of a side burst where they are: all of them, or only those of exactly the given classes
    void ClearScreenOfProjectiles(FACTION faction, Classes projectileTypes = {});
    /// The same for all sides but the players'.
    void ClearScreenOfOtherProjectiles(Classes projectileTypes = {});

    void OnCreate() override;
    void LateTick() override;
    void OnTeardown() override;

private:
    friend class Projectile;
    friend class Trail;

    /// The resting shots of a kind. The one that has rested longest goes first, so that code which still refers to a shot has
    /// time to let go of it.
    class Queue {
    public:
        void Reserve(int count) { items.reserve(std::size_t(count)); }
        void Add(Projectile* projectile);
        /// Returns null if the queue is empty, or if the next shot was destroyed.
        Ref<Projectile> Take();
        int Count() const { return int(items.size() - first); }
        std::span<const Ref<Projectile>> All() const { return std::span(items).subspan(first); }

    private:
        Projectiles items;
        std::size_t first = 0;
    };
    struct Kind {
        Ref<ProjectileData> data;
        Ref<SceneObject> source;                // new shots are copied from it; null until the first is made
        Queue idle;
    };

    // Called by projectiles: BackToPool after a flight, Forget if they leave the pool for good, such as when they are destroyed.
    void BackToPool(Projectile& projectile);
    void Forget(Projectile& projectile);

    void FindParent();
    void ReadProjectiles();
    void CopyWeapons();
    Kind& KindOf(ProjectileData& projectileData);
    /// Returns the object from which new shots are copied. Returns null, and logs it, if there is no template.
    SceneObject* SourceOf(Kind& kind);
    static int MissingOf(const Kind& kind, int count, bool addAll);
    static int PlayerCount();
    /// Makes a shot. Returns false if no more can be made.
    bool GenerateProjectile(Kind& kind, bool activeAbilityShot);
    void GenerateFor(const std::vector<WeaponSlotData>& slots, int times, int extra);
    bool IsShortage() const;

    void SwitchOn(Projectile& projectile, bool on);
    template<class Condition>
    void SimulateImpacts(const Condition& condition);

    bool m_IsInitialized = false;
    engine::BlockCount generating;              // blocked while shots are made in advance; IsShortage is then false
    Ref<SceneObject> m_ProjectilePoolParent;
    Ref<SceneObject> prefabPool;                // the parent of all `source` objects
    std::unordered_map<int, Kind> kinds;        // by the hash of the template's name
    Projectiles inUse;
    Projectiles stranded;                       // switched off with their parent; they return to the pool at the end of the frame
    std::vector<std::shared_ptr<WeaponData>> weaponDataList;    // copies of the records, which skills change during the level
    std::shared_ptr<ProjectileData> explosionData;
    std::vector<std::shared_ptr<ProjectileData>> furtherKinds;
    TimeLimiter limiter{0};
};

} // namespace Vask
