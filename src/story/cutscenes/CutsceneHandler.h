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

/// A slot for an actor: an anchor, which the cutscene's clip moves, and the object or aircraft that hangs on it. The timeline
/// event that plays the cutscene may put a wingman or the boss there instead.
struct CutsceneActor {
    Ref<SceneObject> actorAnchorTransform;
    Ref<SceneObject> actorObject;               // a template, or the wingman or boss that the event has put here
    Guid<AircraftData> actorAircraftID = "None";
    ActorType actorType = ActorType::GAMEOBJECT;
    float actorScaleFactor = 1;                 // of the object; aircraft keep their own scale
    /// Players notice no difference: the cutscene's aircraft become enemies even without this. It only makes EventDataPreloader
    /// create the slot's aircraft just before it calls Preload, which would otherwise create the aircraft itself.
    bool willBeEnemy = false;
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
    std::vector<Ref<CutsceneHandler>> cutsceneCutscenes;        // other cutscenes that play as actors in this one
    CampaignFaction cutsceneCampaign{};
    float clipDuration = 1;                     // seconds
    float playbackSpeed = 1;
    bool isActive = false;
    Ref<SceneObject> lastFocusActor;

    // ---- the steps of a cutscene, in this order
    /// While the level loads: hangs objects and aircraft on their anchors.
    void Preload(const EventData_Cutscene& data);
    /// Takes the wingmen and bosses that the event uses as actors out of the fight, and lets them fly to their anchors.
    Cast InitializeCutscene(const EventData_Cutscene& data);
    /// Makes this the level's current cutscene. The clip still stands at its first moment.
    void StartCutscene();
    /// Starts the clip. All actors hang on their anchors from now on.
    void PlayClip();
    /// Ends the actors' parts: wingmen and bosses fight on as before, and the cutscene's own aircraft become enemies.
    void EndClip();
    /// The last step, after EndClip. Called without EndClip, it breaks the cutscene off: wingmen and bosses fight on, but the
    /// cutscene's own aircraft do not become enemies.
    void StopCutscene();
    void Reset();

    /// The event can replace actors, and describes this in its lists. Returns the index of this slot's entry in these lists, or
    /// -1 if the slot keeps its actor.
    static int GetModificationNr(int actorId, const EventData_Cutscene& data);
    /// Returns the anchor of the slot with this index, and keeps it as lastFocusActor. Null when there is none.
    SceneObject* FocusActor(int actorId);

    // ---- for those who edit content. The anchors are children of the object "ActorSlots", and slots are counted from 1 here.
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
