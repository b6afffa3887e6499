#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Animator;
class Sprite;
class SpriteRenderer;
}

namespace Vask {

class AircraftData;
class CutsceneActorAction;
class VaskModularUnit;
enum class CampaignFaction : std::int32_t;
struct EventData_Cutscene;
struct SpawnUnitData;

ENUM(ActorType, GAMEOBJECT, AIRCRAFT)

/// A slot in the cast: an anchor that the clip moves, and the actor that hangs on it unless the event casts a unit of the level.
struct CutsceneActor {
    Ref<SceneObject> actorAnchorTransform;
    Ref<SceneObject> actorObject;               // a template
    Guid<AircraftData> actorAircraftID = "None";
    ActorType actorType = ActorType::GAMEOBJECT;
    float actorScaleFactor = 1;                 // for a GAMEOBJECT
    bool willBeEnemy = false;                   // it attacks when the cutscene is over
    std::shared_ptr<SpawnUnitData> enemyData;
    Ref<CutsceneActorAction> actorActionReference;      // null while the slot has no actor

    // For those who edit content.
    std::string actorComment;
    Ref<engine::Sprite> actorPreviewSprite;
    Ref<engine::SpriteRenderer> actorPreviewRenderer;
    Color actorPreviewColor;

    bool IsAircraft() const { return !actorAircraftID.empty() && actorAircraftID != "None"; }
    bool BecomesEnemy() const { return actorType == ActorType::AIRCRAFT && willBeEnemy && IsAircraft() && enemyData; }
};

/// The stage of a cutscene: a clip that moves anchors, on which objects, aircraft, wingmen or the boss play their parts.
class CutsceneHandler : public Component {
public:
    /// A unit of the level, and where it has to be before the clip begins.
    struct Role {
        Ref<VaskModularUnit> unit;
        Ref<SceneObject> anchor;
    };
    using Cast = std::vector<Role>;

    Ref<engine::Animator> thisAnimator;         // if content names none, the one on this object
    std::vector<CutsceneActor> cutsceneActors;
    std::vector<Ref<CutsceneHandler>> cutsceneCutscenes;        // that play as actors of this one
    CampaignFaction cutsceneCampaign{};
    float clipDuration = 1;                     // seconds
    float playbackSpeed = 1;
    bool isActive = false;
    Ref<SceneObject> lastFocusActor;

    // ---- the steps of a cutscene, in this order
    /// While the level loads: objects and aircraft take their places.
    void Preload(const EventData_Cutscene& data);
    /// The units that the event casts leave the fight and fly to their anchors.
    Cast InitializeCutscene(const EventData_Cutscene& data);
    /// Makes this the level's current cutscene. The clip still stands at its first moment.
    void StartCutscene();
    /// Starts the clip. All actors hang on their anchors from now on.
    void PlayClip();
    /// Aircraft turn into enemies, and the level gets its units back.
    void EndClip();
    /// Ends the cutscene at any time. The level gets its units back, but the stage's own aircraft do not turn into enemies.
    void StopCutscene();
    void Reset();

    /// Returns the index in the event's lists at which the event replaces the actor of this slot, or -1 if it does not.
    static int GetModificationNr(int actorId, const EventData_Cutscene& data);
    /// Returns the anchor of the slot with this index, and keeps it as lastFocusActor. Null when there is none.
    SceneObject* FocusActor(int actorId);

    // ---- building a stage. Slots hang below "ActorSlots", and count from 1 here.
    Vec2 stageSizeMax{8, 12};
    Color stageColor;
    Ref<engine::SpriteRenderer> stageSpriteRenderer;
    Ref<engine::Sprite> dummySpriteDefault;
    int tempActorSlots = 0;

    /// Adds `tempActorSlots` new slots.
    void LockCurrentSlots();
    void FixLockedActors();
    void ReloadActors();
    void HireActor(SceneObject* actorObject, int slotNumber);
    static Color SetupRandomColor(int index);

    void OnCreate() override;
    void Tick() override;
    void OnTeardown() override { Reset(); }

private:
    CutsceneActorAction& ActionOf(std::size_t slot);
    void PreloadAircraft(std::size_t slot, const EventData_Cutscene& data);
    void PreloadObject(std::size_t slot, const EventData_Cutscene& data);
    VaskModularUnit* TurnToActor(std::size_t modificationNr, const EventData_Cutscene& data, std::size_t slot);
    void ReleaseNestedCutscenes();
    void AddSlot(SceneObject& anchor, int number, std::string comment);

    bool isPlaying = false;
    float clipTimer = 0;
};

} // namespace Vask
