#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/MissionTypes.h"
#include "engine/base/Gradient.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Image;
class Outline;
class Shadow;
class Sprite;
class Text;
}

namespace Vask {

class GradientMesh;

/// The stamp that says whether the mission was solved: a seal with the mission's icon slams onto the screen, then the words do.
class MissionResultsEffect : public Component {
public:
    Ref<SceneObject> headerObject, labelObject;
    Ref<engine::Image> stampImage;
    Ref<engine::Text> resultsLabel;
    Ref<engine::Outline> resultsLabelOutline;
    Ref<engine::Shadow> resultsLabelShadow;
    Color labelColorSolved, labelColorFailed, outlineColorSolved, outlineColorFailed, shadowColorSolved, shadowColorFailed;
    engine::Gradient solvedGradient{{0, 0, 0, 1}, {1, 1, 1, 1}}, failedGradient{{0, 0, 0, 1}, {1, 1, 1, 1}};
    std::vector<Ref<engine::Image>> missionIconImages;
    Ref<engine::Sprite> missionBoss, missionChase, missionRefuel, missionDefense, missionDestroy, missionCrate, missionCollect,
        missionStealth, missionSurvive, missionWar, missionTakeOver;
    Ref<engine::CanvasGroup> myCanvasGroup;

    /// Hides the stamp until the mission ends. Called once per level.
    void Initialize();
    /// Shows the stamp for some four seconds. `slowMo` slows the battle for the first three, `blockLevelExecution` holds the
    /// timeline until the stamp has gone. Only the first call of a level counts.
    void ShowResultsEffect(bool missionSolved, bool slowMo, bool blockLevelExecution);
    Ref<engine::Sprite> IconOf(MissionType kind) const;

private:
    void SetupMissionIcons();
    void Paint(bool missionSolved);
    Routine ResultsFxAnimation(bool missionSolved, bool slowMo, bool blockExecution);
    Routine Zoom(Ref<SceneObject> part, Vec3 from, Vec3 to, float seconds);
    Routine Stay(float seconds);
    Routine GiveWayToCards();

    bool hasBeenShown = false;
    Vec3 zoomedInScaleFinal{1};
    Ref<GradientMesh> gradientComponent;
};

} // namespace Vask
