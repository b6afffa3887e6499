/*
 * Copies the opacity of the title's canvas group to this object in each tick, so the picture fades
 * with the title and is invisible without one. While the title is active, the layers get the
 * current level's menu icon.
 */
#include "world/screen/LevelPicture.h"

#include "database/levels/LevelData.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"

namespace Vask {

FIELDS(LevelPicture, Component, title, layers)

void LevelPicture::Tick() {
    const auto* words = title && title->IsActiveSelf() ? title->Get<engine::CanvasGroup>() : nullptr;
    object->GetOrAdd<engine::CanvasGroup>()->alpha = words ? words->alpha : 0;
    Ref game = GameController::Instance();
    // Without a title or level data the layers keep their last sprite.
    if (!words || !game || !game->currentLevelData) return;
    for (const Ref<engine::Image>& layer : layers) {
        layer->sprite = game->currentLevelData->menuLevelIcon;
        layer->SetEnabled(bool(layer->sprite)); // levels for tests have none
    }
}

} // namespace Vask
