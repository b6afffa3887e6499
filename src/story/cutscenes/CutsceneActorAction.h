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

/// On an anchor of a cutscene: it looks after who hangs there, and does what the clip asks for by raising a flag.
class CutsceneActorAction : public Component {
public:
    // ---- what clips raise
    bool actionRelease = false;             // the actor leaves its anchor, and stays where it is
    bool actionShoot = false;
    bool actionMakeEnemy = false;           // its part is over before the clip is; once
    bool actionRemove = false;              // does nothing
    bool actionSorting = false;             // its drawing orders are turned over as long as this is up
    bool actionColorizing = false;
    bool actionTriggerAnimation = false;    // once
    Color actionColoringColor{1, 1, 1, 1};
    float colorizingDuration = 1;           // seconds
    std::string animationTriggerID;         // of the actor's own animator

    // ---- who plays
    Ref<CutsceneHandler> myCutsceneHandler;
    int myActorID = 0;                      // from 1
    Ref<SceneObject> myActorTransform;
    Ref<VaskModularUnit> myModularUnit;
    bool specialActor = false;              // a unit of the level
    bool willMorphBack = false;             // it fights afterwards

    /// With what hangs below the anchor.
    void InitializeActor();
    /// A unit of the level leaves the fight and comes here.
    void TakeIn(VaskModularUnit& unit, const EventData_Cutscene& data, bool teleport);
    void HangOnAnchor();
    /// Back to its own life, or into the fight as an enemy. Only the first call counts.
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
    engine::Blocks onStage;                 // what the unit is not free to do meanwhile
    Ref<engine::Animator> mySubAnimator;
    std::vector<Ref<engine::Renderer>> myRenderers;     // whose orders it turns over, wherever they go
    RoutineHandle tint;
    // As the flags were last.
    bool triggerRelease = false, triggerShoot = false, triggerEnemy = false, triggerSorting = false, triggerSubAnimation = false;
};

} // namespace Vask
