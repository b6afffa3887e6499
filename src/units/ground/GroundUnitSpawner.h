#pragma once

#include "core/types/WorldTypes.h"
#include "units/ground/GroundUnit.h"
#include "world/background/IToggled.h"

#include <optional>

namespace engine {
class Animator;
}

namespace Vask {

class EffectPoolItem;
class GhostGameObject;
class NPCAircraftInfoHUD;
enum class SoundFxLabel : std::int32_t;

struct GroundUnitSpawnerConfiguration {
    Ref<GroundUnitData> unitData;
    FACTION faction = FACTION::AXIS;
    GroundUnitType unitType = GroundUnitType::NORMAL;
    int specificID = 0;                         // by which events find it
    SpawnUnitData::Modifiers modifiers;

    // ---- how it looks
    std::string sortingLayer = "MapObjects";
    int sortingModifier = 0;
    bool mirrored = false;
    bool ghostbuster = false;                   // its muzzles flash in the battle, not on the map
    bool configShowHealth = false;
    Vec3 configHealthBarOffset;

    // ---- how it moves
    Vec3 movementTargetPosition;                // the end of its way, relative to its home; zero if it stands still
    float motionSpeed = 1;                      // tenths of its way in a second
    float animationSpeedStanding = 1;
    float animationSpeedMoving = 1;
    bool stayAtPosition = false;                // it never goes home

    // ---- what is left of it while it is switched off
    bool stayVisible = false;                   // it can be hit, and its wreck stays
    bool forcedRespawn = false;
    bool configEnableAtStart = false;           // it is seen before it is chosen
    bool configResetHealth = false;
    bool configStayDestroyed = false;
    bool configStayVisible = false;             // it is seen, can be hit and shoots
    bool configAlwaysShoot = false;

    // ---- notes of the map's author, which the game does not read
    std::string groundUnitDBID;
    bool asAircraft = false;
    ALTITUDE_ENUM altitudeAsAircraft = ALTITUDE_ENUM::HIGH;
};

/// Where a ground unit stands on the map. It makes the unit and its visible mirror, switches them on and off, drives them
/// along their way, and leaves a wreck in their place.
///
/// The mirror's animator gets the trigger "Wake" when the unit comes onto the battle area, and "ClipIndex" 1 while it moves.
class GroundUnitSpawner : public UpdateBaseMono, public IToggled {
public:
    GroundUnitSpawnerConfiguration spawnerConfiguration;
    std::optional<SoundFxLabel> wakeSound;

    GroundUnitType unitType = GroundUnitType::NORMAL;
    Ref<SceneObject> groundUnitContainer;       // the parent of the unit, its mirror and its wreck
    Ref<GroundUnit> logicalGroundUnit;
    Ref<GhostGameObject> visualGroundUnit;
    bool noUnit = true;                         // there is none alive; Activate makes a new one
    bool isActive = false;

    /// While a map is painted: shows what will stand here.
    void InitializeSpawner(const GroundUnitSpawnerConfiguration& config);
    /// Once a level: puts the unit there, switched off.
    void Init();
    void SpawnGroundUnit();
    GroundUnitData* SpawnedGroundUnitData() const;

    void Activate() override;
    void Deactivate(bool disableGraphic) override;
    void RemoveMissionProperty(bool) override {}
    /// Moves it back home as soon as nobody can see that.
    void ResetAnimation();
    void MarkAsDestructionMissionObject();
    void UpdateActiveBattleParticipants(bool unitIsActive);

    void OnCreate() override;
    void UpdateMe() override;

private:
    void SetupGroundUnitContainer();
    GroundUnit* InstantiateUnit();
    void ShowMirror();
    void HideLogicalUnit();
    void ShowHealthBar();

    void StartShooting();
    void StopShooting();
    Routine SwitchOffNextFrame();

    void Wake();
    void Move();
    void ToggleMovement(bool moveMe);
    void GoHome();
    static Routine GoHomeUnseen(Ref<GroundUnitSpawner> spawner);

    void OnGroundUnitDeath(int forcedDeathType);
    Routine Explode(Vec2 place);
    Routine LeaveWreck();
    void ReturnDeathEffect();

    Ref<engine::Animator> myAnimator;
    int animationClipsAmount = 0;
    Ref<SceneObject> soundAnchor;               // follows the unit, and outlasts it
    Ref<EffectPoolItem> deathEffect;
    Ref<NPCAircraftInfoHUD> groundUnitHealthBar;
    Vec3 groundUnitDefaultPosition;             // its home
    float movementDelta = 0;                    // tenths of its way
    bool moveToTarget = false;
    bool isGoingHome = false;
    bool isAwake = false;
    bool initialized = false;
    bool isUsedForDestructionMission = false;
};

} // namespace Vask
