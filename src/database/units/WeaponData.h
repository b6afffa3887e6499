#pragma once

#include "core/types/AudioTypes.h"
#include "core/types/FXPoolDict.h"
#include "core/types/InputTypes.h"
#include "core/types/WeaponTypes.h"
#include "database/DatabaseItem.h"
#include "database/DifficultyModule.h"
#include "database/VibrationCurve.h"
#include "database/units/ColliderData.h"
#include "database/units/DebuffData.h"
#include "engine/base/Static.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class AnimationClip;
class SceneObject;
class Sprite;
class Template;
}

namespace Vask {

/// What flies out of a weapon.
class ProjectileData : public DatabaseItem {
public:
    bool keepActive = false;
    std::string prefabPath;
    std::string prefabName;
    std::string lastPrefabName;
    float radius = 1;
    bool boundsInitialized = false;
    float previewScaleFactor = 1;
    std::optional<ColliderData> colliderData;
    float hitPoints = -1;               // above 0 it can be shot down
    bool isFlyingLow = false;
    bool rocketDelayAndShake = true;
};

/// What the weapon's projectiles do.
struct ProjectileWeaponData {
    Ref<ProjectileData> projectileData;
    float damageMin = 0;                // each projectile gets a random damage between these two when it is fired
    float damageMax = 0;
    float critChance = 0;
    float critMulti = 2;
    float flightSpeed = 0;
    int preloadAmount = 0;              // how many projectiles the pool makes in advance for each weapon of this kind
    float shootingAccuracy = 1;
    bool ignoreUnitSpeed = false;
    bool ignoreMinSpeed = false;
    bool notExchangeable = false;
    bool useSpawnVibration = false;     // the pad rumbles with every shot
    VibrationType spawnVibrationType{};
    bool useSpawnModifier = false;
    float spawnModifierLowAmp = 0;
    float spawnModifierHighAmp = 0;
    VibrationCurve spawnVibrationCurve;
};

/// The warning before a weapon fires.
struct PrewarmData {
    Ref<engine::AnimationClip> prewarmAnimationClip;
    float prewarmAnimationDelay = 0;    // no delay: any value but 0 sets the animator's trigger `Prewarm` as the warning begins
    PrewarmSounds prewarmSound = PrewarmSounds::None;
    Color prewarmColor;
    engine::Curve prewarmColorCurve;
    float prewarmColorizeDelay = 0;     // seconds that the colour shows before the shot
    Ref<engine::Template> prewarmObject;
    float prewarmObjectDelay = 0;       // seconds that the object shows before the shot
    Vec3 prewarmOffset;
};

/// How a weapon shoots, turns and sounds.
class WeaponData : public DatabaseItem {
public:
    struct ProjectileSpawnInfo {
        Vec3 pos;                       // relative to the weapon, in units
        float angle = 0;                // degrees
        Ref<engine::SceneObject> parentTransform;
    };

    Vec3 bulletOffset;                  // where bullets start, relative to the weapon
    std::string bulletParent;           // with useChildAsParent, the path of the weapon's child object that bullets start from
    bool useChildAsParent = false;
    bool isBackgroundWeapon = false;
    Ref<engine::Sprite> weaponIcon;
    Ref<engine::Sprite> weaponIconAlternative;
    std::string prefabPath;
    int numberOfBullets = 1;            // fired by each shot
    float volleyWidth = 0;              // units; the bullets start side by side over this width
    float spread = 0;                   // degrees; the bullets fan out over this angle
    float delayBetweenShots = 0.5f;     // seconds, as are the other times
    int shotsBeforeReload = 1;
    float timeToReload = 0;
    float reloadRandomExtraTime = 0;
    float firstShotDelay = 0;
    float waitingTimeWhileShooting = 0;
    WeaponRotationType turretType = WeaponRotationType::Fixed;
    bool restrictedTracking = true;
    bool turnClockwise = false;
    bool changeDirection = false;
    bool turnWeapon = false;
    bool randomStartAngle = false;
    float maxTargetAngleDiff = -1;
    float rotationSpeed = 100;
    bool instantRotation = false;
    float maxAngle = 0;
    float aimingPause = -1;             // seconds for which the weapon does not aim after a burst has begun; -1 for none
    std::optional<ProjectileWeaponData> projectileWeaponData;
    float explosionRadius = -1;
    float minExplosionDamage = 0.1f;
    float specialDuration = 0;          // how long beams and flames last, and missiles follow their target
    bool fixedDuration = false;
    SpecialWeaponUse specialWeaponUse = SpecialWeaponUse::NONE;
    DebuffData debuffData;              // what a hit does besides its damage
    PrewarmData prewarmData;
    Ref<engine::Template> weaponVisualHandler;
    bool alwaysHearable = false;
    WeaponSounds soundEffect = WeaponSounds::None;
    bool singleWeaponSound = false;
    bool extraImpactSound = false;
    WeaponSounds impactEffect = WeaponSounds::None;
    bool hasMuzzleFX = true;
    float muzzleFxSize = 3;
    FXPoolDict muzzleFX = FXPoolDict::MuzzleBasic;
    bool oneMuzzlePerBullet = false;
    DifficultyModule difficultyModule;

    /// Returns where the bullets of one shot start: side by side from the left, and fanned out evenly.
    std::vector<ProjectileSpawnInfo> GenerateWeaponShotPositions() const;

    /// The level's own copies of weapon records, by GUID. The projectile pool makes them, and units use them instead of the
    /// records.
    static inline engine::Static<std::map<std::string, Ref<WeaponData>, std::less<>>> preloaded;
};

/// A place for a weapon on a unit, and which weapon it holds at each upgrade level.
struct WeaponSlotData {
    std::vector<Guid<WeaponData>> weaponUpgradePath;
    bool isSpecialWeaponSlot = false;
    std::string weaponSlotRelativeAnchor;       // path or name of the unit's child object that carries the weapon
    Vec3 weaponSlotRelativeAnchorPosition;
    Vec3 weaponSlotPosition;
    int sortingModifier = 0;
    float initialAngle = 0;                     // degrees
    bool lockAnchors = false;
    bool useSound = false;
    int slotIndex = 0;                          // number of the slot, by which upgrades and bosses find it
    std::string slotIdentifier = "SlotName";
    float slotScaleFactor = 1;
    float weaponSyncModifier = 0;

    int UpgradePathLength() const { return int(weaponUpgradePath.size()); }
    /// Returns null if the level has no weapon. If the path has no such level, also logs an error.
    WeaponData* GetWeaponAtUpgradeLevel(int level) const;
    /// Returns the ID for this level, or for the nearest one on the path. Empty if the path is empty.
    Guid<WeaponData> GetWeaponIDAtUpgradeLevel(int level) const;
    void SetWeaponAtUpgradeLevel(int level, const Guid<WeaponData>& weapon);
    /// Returns the weapons of all levels, null where a level has none.
    std::vector<WeaponData*> IterateWeapons() const;
};

/// What carries weapon slots: aircraft, ground units, the phases of a boss.
class IHasWeaponSlotData {
public:
    virtual ~IHasWeaponSlotData() = default;
    virtual const std::vector<WeaponSlotData>& weaponsSlotData() const = 0;
    virtual int maxSlotWeapons() const = 0;     // how many upgrade levels each slot has
};

} // namespace Vask
