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

/// Activates ground units and mission objects on the map. A level chooses them; each becomes active just above the top of the
/// view, and inactive when the view has passed it. Destroyed ones are not chosen again.
class BackgroundObjectsManager : public Component {
public:
    struct BackgroundItem {
        Ref<SceneObject> gameRepresentation;
        Ref<IToggled> obj;
        Vec2 referencePosition;                 // on the map
        bool stayVisible = false;               // once chosen, the object becomes active again each time that the map repeats
        bool willBecomeActive = false;          // the object is chosen
        bool firstActivation = false;           // the object was chosen at least once
        bool hasBeenActivated = false;          // the object is active
        bool enteredBattleArea = false;         // since the object became active

        // The object is active while the camera is between these heights.
        float lowerActivationDistance() const;
        float upperActivationDistance() const;
        GroundUnitSpawner* Spawner() const;
        /// Null for a dead unit, and for a mission object.
        GroundUnit* Unit() const;
    };
    /// What to activate: `activationCount` objects at random out of the next `inNext`. These begin a little above the view's
    /// upper edge, or `offsetY` units further up.
    struct Choice {
        int activationCount = 0;
        int inNext = 0;
        float offsetY = 0;
        std::optional<float> activationPosition = {};   // height on the map that counts as the camera's
        bool instantActivation = false;

        // ---- for ground units only
        FACTION wantedfaction = FACTION::AXIS;
        /// With `false` the next objects begin half a view further up. Even with `true` they begin above the view.
        bool spawnInCam = true;
        std::vector<int> specificIDs = {};              // empty for any
        // These two also change units that are not chosen: all inactive ones of `wantedfaction` up to the last of the `inNext`.
        std::optional<Vec3> groundUnitModifiers = {};   // see GroundUnit::ModifyModifiers
        std::optional<Vec2> randomStartDelays = {};     // seconds added before a unit first fires, from and to
    };

    bool forcedSpawn = false;                   // chosen objects become active even while spawning is disabled
    bool cameraIndependent = false;             // nothing reads it

    /// Called once per level. Nothing reads the parameter.
    void Initialize(float maxOrthographicSize);
    void InitializeMissionObjects();

    // ---- choosing
    void ActivateNextGroundUnits(const Choice& choice);
    void ActivateNextMissionObjectives(const Choice& choice);
    /// Chooses `amount` + 1 units with this id, beginning with the lowest on the map. Activates them at once, even without
    /// `instantActivation`.
    void ActivateSpecificGroundUnits(int specificID, int amount, bool instantActivation);
    /// Activates a mission object at once.
    void ActivateSpecificBackgroundObject(const SpecialInterestObject& backgroundObject);
    void ForceGroundUnitActivation(GroundUnitSpawner* gus);
    void IgnoreCamera(bool ignore) { cameraIndependent = ignore; }

    // ---- switching off
    /// Ends the spawning of a type. What is in sight stays visible, unless `instantFullRemoval` is set. `onlyMissionProperty`
    /// also takes mission objects out of the mission and, with `includeFx`, stops their particle effects.
    void DisableSpawn(BackgroundObjectsType type, bool instantFullRemoval, bool onlyMissionProperty, bool includeFx);
    /// Kills all ground units.
    void DisableMissionObjectGroundUnits();
    bool RemoveMapObject(const IToggled* toRemove);
    /// Calls ShootingHandler::ToggleShooting for every ground unit.
    void ToggleGroundUnitShooting(bool enabled, bool forced);

    // ---- finding. Pointers are null if nothing is found.
    SceneObject* GetNextActivatedMissionObject() const;
    /// Returns a chosen unit by its number: 0 is the lowest one on the map, and a number that is too high means the highest. A
    /// negative number means the highest ahead of the camera. With `permanent`, the units with `stayVisible` count instead.
    GroundUnitSpawner* GetNextActivatedGroundUnit(bool permanent, int unitNumber) const;
    std::vector<GroundUnit*> GetGroundUnits() const;
    std::vector<Ref<GroundUnitSpawner>> GetGroundUnitSpawners() const;

    /// What an editor draws: where each ground unit is active, and the chosen mission objects.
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
    float visibilityCheckTimer = 0;             // seconds since the last check
};

} // namespace Vask
