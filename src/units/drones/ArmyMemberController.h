#pragma once

#include "core/Singleton.h"
#include "engine/draw/Layers.h"
#include "units/Capabilities.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Aircraft;
class Drone;
class TriggerShootingBehaviour;

/// A level's settings for the army.
struct ArmySettings {
    /// The number of recruits for whom there are places. Not every number fits the rows: in two rows, some recruits share a place
    /// if there are 5, 9, 13 and so on.
    int size = 0;
    int rows = 2;
    Vec2 spacing{0, 1};                     // between places, in units at the highest altitude
    float offsetY = -0.4f;                  // from the middle of the battle area, as a fraction of its height
    float shootingInterval = 3;             // seconds between two volleys
    float shootingChance = 0.3f;            // the fraction of the army that fires in a volley
};

/// Enemies who have come over to the players. Each flies to a place in a block of staggered rows, cannot be shot there, and
/// fires when a volley picks it.
class ArmyMemberController : public Singleton<ArmyMemberController> {
public:
    /// Lets the level move the whole army as it moves an aircraft.
    class ArmyMover : public engine::Living, public IHasMotion {
    public:
        ArmyMover(SceneObject& army, FACTION side);
        SceneObject* transform() const override { return army.Get(); }

    private:
        Ref<SceneObject> army;
    };

    std::shared_ptr<ArmyMover> armyMover;   // null until GenerateArmy

    void Initialize(const ArmySettings& armySettings);
    /// Makes the army's places. Does nothing while the squad has no leader.
    void GenerateArmy();
    /// Sets the layer in which all later recruits are drawn.
    void UseSpecificSorting(engine::SortingLayer layer) { ownSorting = layer; }

    void EnlistToArmy(Aircraft* aircraft, bool teleportToPosition);
    int armyCountCurrent() const { return int(recruits.size()); }
    // Recruits are numbered from 0, in the order in which they came. Nothing happens if the recruit is dead or missing.
    void Kill(int killId);
    /// Turns a recruit against the players.
    void ConvertToGhost(int conversionId);
    void FreezeArmy(bool isFrozen);

    /// Returns the places in the order in which they are taken, from the middle outwards, in multiples of ArmySettings::spacing.
    static std::vector<Vec2> SlotPlaces(int count, int rowCount);

    void UpdateMe() override;

private:
    void OnLayerChange(ALTITUDE* targetAltitude, float duration);
    void SendToSlot(Aircraft& aircraft, SceneObject& slot, bool teleport) const;
    Aircraft* LivingRecruit(int index) const;

    ArmySettings settings;
    std::optional<engine::SortingLayer> ownSorting;
    Ref<SceneObject> army;                  // the parent of the recruits
    Ref<SceneObject> armyAnchors;           // the parent of their places
    std::vector<Ref<SceneObject>> armyPositions;
    std::vector<std::shared_ptr<Drone>> armyDrones;
    std::vector<Ref<Aircraft>> recruits;
    std::vector<std::shared_ptr<TriggerShootingBehaviour>> shootingControl;
    std::vector<Ref<engine::ParticleSystem>> armyParticleEffects;
    float shootingTimer = 0;
    bool freeze = false;
};

} // namespace Vask
