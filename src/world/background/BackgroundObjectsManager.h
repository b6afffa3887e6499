#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WorldTypes.h"
#include "world/background/IToggled.h"

#include <optional>
#include <vector>

namespace Vask {

class GroundUnit;
class GroundUnitSpawner;
class SpecialInterestObject;

/// Wakes what stands on the map. A level chooses ground units and mission objects; they come to life just beyond the top of
/// the picture, and are switched off when it has passed them. What is destroyed is forgotten.
class BackgroundObjectsManager : public Component {
public:
    struct BackgroundItem {
        Ref<SceneObject> gameRepresentation;
        Ref<IToggled> obj;
        Vec2 referencePosition;                 // on the map
        bool stayVisible = false;               // once chosen, it wakes on every round of the map
        bool willBecomeActive = false;          // it is chosen
        bool firstActivation = false;           // it ever was
        bool hasBeenActivated = false;          // it is on
        bool enteredBattleArea = false;         // since then

        // The heights of the camera between which it is on.
        float lowerActivationDistance() const;
        float upperActivationDistance() const;
        GroundUnitSpawner* Spawner() const;
        /// Null for a dead one.
        GroundUnit* Unit() const;
    };
    /// `activationCount` by chance out of the next `inNext`, from `offsetY` above the camera on.
    struct Choice {
        int activationCount = 0;
        int inNext = 0;
        float offsetY = 0;
        std::optional<float> activationPosition = {};   // in place of the camera's height
        bool instantActivation = false;

        // ---- of ground units
        FACTION wantedfaction = FACTION::AXIS;
        bool spawnInCam = true;                         // else they begin half a view further on
        std::vector<int> specificIDs = {};              // none for any
        std::optional<Vec3> groundUnitModifiers = {};   // see GroundUnit::ModifyModifiers
        std::optional<Vec2> randomStartDelays = {};     // seconds, from and to
    };

    bool forcedSpawn = false;                   // the chosen ones wake though spawning is off
    bool cameraIndependent = false;

    /// With half the height of a view that is as wide as the map.
    void Initialize(float maxOrthographicSize);
    void InitializeMissionObjects();

    // ---- choosing
    void ActivateNextGroundUnits(const Choice& choice);
    void ActivateNextMissionObjectives(const Choice& choice);
    /// One more than `amount`.
    void ActivateSpecificGroundUnits(int specificID, int amount, bool instantActivation);
    /// At once.
    void ActivateSpecificBackgroundObject(const SpecialInterestObject& backgroundObject);
    void ForceGroundUnitActivation(GroundUnitSpawner* gus);
    void IgnoreCamera(bool ignore) { cameraIndependent = ignore; }

    // ---- switching off
    void DisableSpawn(BackgroundObjectsType type, bool instantFullRemoval, bool onlyMissionProperty, bool includeFx);
    /// They all die.
    void DisableMissionObjectGroundUnits();
    bool RemoveMapObject(const IToggled* toRemove);
    /// Of every ground unit; `forced` also of those that were silenced one by one.
    void ToggleGroundUnitShooting(bool enabled, bool forced);

    // ---- null for what there is not
    SceneObject* GetNextActivatedMissionObject() const;
    /// Of the chosen ones, or the permanent ones. With a number below 0 the last one that lies ahead.
    GroundUnitSpawner* GetNextActivatedGroundUnit(bool permanent, int unitNumber) const;
    std::vector<GroundUnit*> GetGroundUnits() const;
    std::vector<Ref<GroundUnitSpawner>> GetGroundUnitSpawners() const;

    /// What an editor draws: where each ground unit is on, and the chosen mission objects.
    struct OverlayShape {
        Vec2 center, size;
        Color color;
        bool isRound;
    };
    std::vector<OverlayShape> DrawOverlay() const;

    void Tick() override;

private:
    struct List {
        std::vector<BackgroundItem> items;      // from the lowest to the highest
        SpawnState spawnState = SpawnState::DISABLED;
    };

    void ControlBackgroundObjects(List& list);
    void CheckVisibility();
    void ResetAnimationOnBackgroundLoop();
    static Routine DelayedGroundUnitAnimationReset(Ref<GroundUnitSpawner> spawner);

    List groundUnits, missionObjects;
    std::vector<Ref<SpecialInterestObject>> allSpecialInterestObjects;
    float visibilityCheckTimer = 0;             // seconds since the last look
};

} // namespace Vask
