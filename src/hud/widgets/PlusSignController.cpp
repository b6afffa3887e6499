/*
 * Plays a single animation and then removes its object. Initialize attaches the object to the HUD,
 * lets it follow the leader and starts Play, which fades, waits and destroys in turn.
 */
#include "hud/widgets/PlusSignController.h"

#include "core/time/Waits.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(PlusSignController, Component, sign)

void PlusSignController::Initialize(Ref<engine::Sprite> typeIcon) {
    if (!object->Parent()) object->SetParent(GameController::Instance()->hudManager->activeHUDRect->object, engine::KeepLocal);
    if (Ref leader = WingmanManager::Instance()->leader) object->GetOrAdd<AnchorUIToGameObject>()->anchor = leader->object;
    object->FindInChildren("TypeIcon", engine::WithInactive)->Get<engine::Image>()->sprite = typeIcon;
    object->SetActive(true);
    // Ends a Play that still runs; otherwise two routines would set the same alpha, and the older
    // would destroy the object too early.
    StopAll();
    Start(Play());
}

Routine PlusSignController::Play() {
    Ref group = object->GetOrAdd<engine::CanvasGroup>();
    engine::LogInfo("Start Fade In");
    for (Tween rise(VaskTime::gameplayAndFX, FADE_IN); rise; co_await rise.Next()) {
        group->alpha = rise.Part();
        // Only the child moves, because AnchorUIToGameObject sets the position of the object
        // itself on each late tick. At part 0.5 the sign is 20 units up.
        sign->SetLocalPosition(Vec3(TRAVEL_VECTOR * rise.Part(), 0));
    }
    engine::LogInfo("Start Stay");
    co_await WaitOn(VaskTime::gameplayAndFX, STAY_VISIBLE);
    engine::LogInfo("Start Fade Out");
    for (Tween fade(VaskTime::gameplayAndFX, FADE_OUT); fade; co_await fade.Next()) group->alpha = 1 - fade.Part();
    engine::LogInfo("Destroy now");
    engine::Destroy(object);
}

} // namespace Vask
