/*
 * Copies templates to the hiding place, below the object that skills share as a parent. The
 * version that takes a path loads the template and passes it on, so a null template ends in the
 * same logged error.
 */
#include "skills/tools/ParkedRing.h"

#include "content/ResourceUtil.h"
#include "engine/base/Log.h"
#include "world/camera/BattleArea.h"

namespace Vask {

SceneObject* SkillObjectParent() {
    Ref battleArea = BattleArea::Instance();
    return battleArea ? battleArea->PilotSystemEffects.Get() : nullptr;
}

SceneObject* MakeParked(const SceneObject* prefab) {
    if (prefab) return engine::Instantiate(prefab, SkillObjectParent(), hidingPlace);
    engine::LogError("A skill lacks the template of its objects");
    return nullptr;
}

SceneObject* MakeParked(std::string_view resourcePath) { return MakeParked(ResourceUtil::LoadResourcePrefab(resourcePath)); }

} // namespace Vask
