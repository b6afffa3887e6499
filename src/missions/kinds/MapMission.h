#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/SceneObject.h"
#include "missions/Mission.h"

namespace Vask {

class PointingArrowsController;
class ProgressBarController;
class SpecialInterestObject;

/// A mission that is played against things on the map. It is lost when the level ends before it is won.
class MapMission : public Mission {
public:
    void Initialize(const MissionData& missionData) override;

    /// Empty and hidden.
    static ProgressBarController* MakeProgressBar(Ref<engine::Sprite> icon, Ref<engine::Sprite> color);

protected:
    /// What a mission object gets.
    struct Place {
        SceneObject* logicObject;               // for its InteractiveMapObject
        PointingArrowsController* arrows;
    };

    /// Once, when the level is loaded.
    virtual void MapSetup() = 0;
    void OnLevelFinish() { Fail(); }

    /// From the lowest to the highest.
    static std::vector<SpecialInterestObject*> MissionObjects();
    /// None for one without a picture. The arrows stand `margin` units off its first one.
    static std::optional<Place> Prepare(SceneObject& missionObject, engine::Search pictures, float margin, float arrowSize);
    /// At the place of the object's first child.
    static PointingArrowsController* PointAt(SceneObject& target, float radius, float arrowSize);

private:
    void OnLevelLoaded();
};

} // namespace Vask
