/*
 * Base for missions with targets on the map, with helpers that dress up those targets. Initialize
 * runs before the map can be searched, so it waits for the level-loaded event, and MapSetup of the
 * derived mission follows from there. Inside MapSetup, a mission can fetch its objects with
 * MissionObjects and give them arrows with Prepare or PointAt.
 */
#include "missions/kinds/MapMission.h"

#include "content/ResourceUtil.h"
#include "core/constants/Missions.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "world/background/LevelBackgroundManager.h"

namespace Vask {

FIELDS(MapMission, Mission)

void MapMission::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    GameController::Instance()->onLevelLoaded.Add(this, &MapMission::OnLevelLoaded);
}

void MapMission::OnLevelLoaded() {
    // Unsubscribes first, so that a later load event cannot run MapSetup a second time.
    GameController::Instance()->onLevelLoaded.Remove(this, &MapMission::OnLevelLoaded);
    MapSetup();
}

std::vector<SpecialInterestObject*> MapMission::MissionObjects() {
    return GameController::Instance()->levelBackgroundManager->GetAllMissionObjects();
}

ProgressBarController* MapMission::MakeProgressBar(Ref<engine::Sprite> icon, Ref<engine::Sprite> color) {
    auto* bar = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/Missions/ProgressBar"))->Get<ProgressBarController>();
    bar->Initialize(icon, GameConstants::Missions::ICON_OFFSET, color);
    return bar;
}

std::optional<MapMission::Place> MapMission::Prepare(SceneObject& missionObject, engine::Search pictures, float margin, float arrowSize) {
    const auto* picture = missionObject.GetInChildren<engine::SpriteRenderer>(pictures);
    if (!picture) return {};
    // A renderer without a sprite counts as one unit wide and high. The longer half side sets the
    // radius: extents of 2 by 1 and a margin of 0.5 give 2.5.
    const Vec3 extents = picture->sprite ? picture->sprite->GetBounds().extents : Vec3(0.5f);
    PointingArrowsController* arrows = PointAt(missionObject, std::max(extents.x, extents.y) + margin, arrowSize);
    return Place{SceneObject::Make("LogicObject", &missionObject), arrows};
}

PointingArrowsController* MapMission::PointAt(SceneObject& target, float radius, float arrowSize) {
    PointingArrowsController* arrows = PointingArrowsController::Make(&target, radius, arrowSize);
    // Needs a target with at least one child. The arrows take over that child's offset, because
    // the picture may not sit at the object's origin.
    arrows->object->SetLocalPosition(target.Child(0)->LocalPosition());
    return arrows;
}

} // namespace Vask
