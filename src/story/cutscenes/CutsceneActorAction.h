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

/// Controls one actor of a cutscene. The actor hangs on an anchor, an object that the cutscene's clip moves, and this component
/// belongs to the anchor. The clip asks for actions by setting flags.
class CutsceneActorAction : public Component {
public:
    // ---- flags that clips set
    bool actionRelease = false;             // the actor leaves its anchor, and stays where it is
    bool actionShoot = false;
    // The actor joins the fight while the clip still plays: a unit of the level as before, any other aircraft as an enemy. Works
    // once, and only with willMorphBack.
    bool actionMakeEnemy = false;
    bool actionRemove = false;              // does nothing
    bool actionSorting = false;             // as long as it is set, the actor's pictures are drawn in reverse order
    bool actionColorizing = false;
    bool actionTriggerAnimation = false;    // works once
    Color actionColoringColor{1, 1, 1, 1};
    float colorizingDuration = 1;           // seconds
    std::string animationTriggerID;         // what actionTriggerAnimation triggers in the actor's own animator

    // ---- the actor
    Ref<CutsceneHandler> myCutsceneHandler;
    int myActorID = 0;                      // the number of the actor's slot in the cutscene, counted from 1
    Ref<SceneObject> myActorTransform;
    Ref<VaskModularUnit> myModularUnit;
    bool specialActor = false;              // the actor is a unit of the level: a wingman or the boss
    bool willMorphBack = false;             // the actor fights after the cutscene

    /// Finds the aircraft and the animator below the anchor.
    void InitializeActor();
    /// Takes a unit of the level out of the fight. It flies to the anchor, or with `teleport` is there at once.
    void TakeIn(VaskModularUnit& unit, const EventData_Cutscene& data, bool teleport);
    void HangOnAnchor();
    /// Ends the actor's part in the cutscene: a unit of the level fights on as before, and any other aircraft becomes an enemy.
    /// Only the first call counts.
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
    std::vector<Ref<engine::Renderer>> myRenderers;     // the actor's pictures, kept for when it has left the anchor
    RoutineHandle tint;
    // The flags' values in the frame before, to notice changes. For the two that work once: whether they have done so.
    bool triggerRelease = false, triggerShoot = false, triggerEnemy = false, triggerSorting = false, triggerSubAnimation = false;
};

} // namespace Vask
