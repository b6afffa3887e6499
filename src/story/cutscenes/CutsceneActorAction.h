#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
class Renderer;
}

namespace Vask {

class CutsceneHandler;
class VaskModularUnit;
struct ALTITUDE;
struct EventData_Cutscene;

/// Controls the actor on an anchor of a cutscene. The clip asks for actions by setting flags.
class CutsceneActorAction : public Component {
public:
    // ---- flags that clips set
    bool actionRelease = false;             // the actor leaves its anchor, and stays where it is
    bool actionShoot = false;
    bool actionMakeEnemy = false;           // calls MorphBack before the clip is over; works once
    bool actionRemove = false;              // does nothing
    bool actionSorting = false;             // its drawing orders are reversed as long as this is set
    bool actionColorizing = false;
    bool actionTriggerAnimation = false;    // works once
    Color actionColoringColor{1, 1, 1, 1};
    float colorizingDuration = 1;           // seconds
    std::string animationTriggerID;         // of the actor's own animator

    // ---- the actor
    Ref<CutsceneHandler> myCutsceneHandler;
    int myActorID = 0;                      // from 1
    Ref<SceneObject> myActorTransform;
    Ref<VaskModularUnit> myModularUnit;
    bool specialActor = false;              // a unit of the level
    bool willMorphBack = false;             // it fights afterwards

    /// Finds the aircraft and the animator below the anchor.
    void InitializeActor();
    /// Takes a unit of the level out of the fight. It flies to the anchor, or with `teleport` is there at once.
    void TakeIn(VaskModularUnit& unit, const EventData_Cutscene& data, bool teleport);
    void HangOnAnchor();
    /// Sends the actor back to its own life, or into the fight as an enemy. Only the first call counts.
    void MorphBack();

    void ReleaseMe();
    void Shoot();
    void UpdateSorting();

    void Tick() override;

private:
    void ConvertToPrevious();
    void ConvertToEnemy();
    Routine UpdateColors();
    SceneObject* Actor();

    Ref<SceneObject> previousAnchor;
    ALTITUDE* previousAltitude = nullptr;
    engine::Blocks onStage;                 // what a unit of the level may not do during the cutscene
    Ref<engine::Animator> mySubAnimator;
    std::vector<Ref<engine::Renderer>> myRenderers;     // whose orders actionSorting reverses, also when the actor has left the anchor
    RoutineHandle tint;
    // The flags as they were last, to notice when they change.
    bool triggerRelease = false, triggerShoot = false, triggerEnemy = false, triggerSorting = false, triggerSubAnimation = false;
};

} // namespace Vask
