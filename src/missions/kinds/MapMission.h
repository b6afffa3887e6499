#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/SceneObject.h"
#include "missions/Mission.h"

namespace Vask {

class PointingArrowsController;
class ProgressBarController;
class SpecialInterestObject;

/// A mission whose targets are on the map: ground units, or the mission objects, which are the map's objects with
/// `isMissionObject`. It is lost when the level ends before it is won.
class MapMission : public Mission {
public:
    void Initialize(const MissionData& missionData) override;

    /// Makes an empty, hidden bar.
    static ProgressBarController* MakeProgressBar(Ref<engine::Sprite> icon, Ref<engine::Sprite> color);

protected:
    /// What Prepare adds to a mission object.
    struct Place {
        SceneObject* logicObject;               // new child, to which the caller adds an InteractiveMapObject
        PointingArrowsController* arrows;
    };

    /// Prepares the targets on the map. Called once, when the level is loaded.
    virtual void MapSetup() = 0;
    void OnLevelFinish() { Fail(); }

    /// Returns the mission objects of the map, from its bottom to its top.
    static std::vector<SpecialInterestObject*> MissionObjects();
    /// Adds a logic object and arrows to a mission object. The arrows are `margin` units away from the edge of its first picture;
    /// `pictures` tells whether inactive ones count. Returns nothing if there is no picture.
    static std::optional<Place> Prepare(SceneObject& missionObject, engine::Search pictures, float margin, float arrowSize);
    /// Puts arrows around the object's first child.
    static PointingArrowsController* PointAt(SceneObject& target, float radius, float arrowSize);

private:
    void OnLevelLoaded();
};

} // namespace Vask
