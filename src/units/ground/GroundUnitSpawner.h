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
    int specificID = 0;                         // the number by which events find the unit
    SpawnUnitData::Modifiers modifiers;

    // ---- how it looks
    std::string sortingLayer = "MapObjects";
    int sortingModifier = 0;
    bool mirrored = false;
    bool ghostbuster = false;                   // muzzle flashes are drawn in the battle, not on the map
    bool configShowHealth = false;
    Vec3 configHealthBarOffset;

    // ---- how it moves
    Vec3 movementTargetPosition;                // where the unit moves, relative to its home; zero: it stands still
    float motionSpeed = 1;                      // tenths of that distance in a second
    float animationSpeedStanding = 1;
    float animationSpeedMoving = 1;
    bool stayAtPosition = false;                // the unit never returns to its home

    // ---- how the unit behaves while it is switched off
    /// Keeps the wreck of a destroyed unit; that of a NORMAL unit only if configResetHealth is not set. Also lets a living unit
    /// be hit for as long as it is visible, but does not keep it visible: configStayVisible does that.
    bool stayVisible = false;
    bool forcedRespawn = false;
    bool configEnableAtStart = false;           // the unit is visible before a level activates it
    bool configResetHealth = false;
    bool configStayDestroyed = false;
    bool configStayVisible = false;             // the unit stays visible, can be hit and, unless it is NORMAL, goes on shooting
    bool configAlwaysShoot = false;

    // ---- notes of the map's author, which the game does not read
    std::string groundUnitDBID;
    bool asAircraft = false;
    ALTITUDE_ENUM altitudeAsAircraft = ALTITUDE_ENUM::HIGH;
};

/// A place for a ground unit on the map. Makes the unit and its visible mirror, switches them on and off, moves them, and
/// leaves a wreck in their place.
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
    bool noUnit = true;                         // no unit is alive; Activate makes a new one
    bool isActive = false;

    /// Shows the unit that will stand here. Called when a developer places it on a map.
    void InitializeSpawner(const GroundUnitSpawnerConfiguration& config);
    /// Makes the unit, switched off. Only the first call in a level counts.
    void Init();
    void SpawnGroundUnit();
    GroundUnitData* SpawnedGroundUnitData() const;

    void Activate() override;
    void Deactivate(bool disableGraphic) override;
    void RemoveMissionProperty(bool) override {}
    /// Moves the unit back to its home. If the level's DelayedGuMotionReset is set, waits while the home is in view.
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
    Vec3 groundUnitDefaultPosition;             // the unit's home: where the unit stands as the level starts
    float movementDelta = 0;                    // how far the unit has moved, in tenths of the whole distance
    bool moveToTarget = false;
    bool isGoingHome = false;
    bool isAwake = false;
    bool initialized = false;
    bool isUsedForDestructionMission = false;
};

} // namespace Vask
