/*
 * Keeps a small health bar at a unit's place on the screen. Make creates it, and SetupDisplay ties
 * it to a unit and to the events of its health, which restart the time for which it shows. In each
 * frame LateTick decides whether the bar is visible, advances the trail of lost health and, if
 * visible, moves the bar to the unit.
 */
#include "hud/player/NPCAircraftInfoHUD.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "units/health/HealthHandler.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(NPCAircraftInfoHUD, Component, healthBar, damageBar, canvasGroup)

NPCAircraftInfoHUD* NPCAircraftInfoHUD::Make() {
    // The new bar has no unit yet, so ShowsNow keeps it invisible until SetupDisplay is called.
    const HUDManager& hud = *GameController::Instance()->hudManager;
    return engine::Instantiate(hud.healthBoxTemplate->Root(), hud.activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
}

void NPCAircraftInfoHUD::SetupDisplay(VaskModularUnit& vaskUnit, Vec2 barOffset, float sizeFactor, float tempShowDur,
                                      SceneObject* visibleReference) {
    unitReference = &vaskUnit;
    unitHealthHandler = vaskUnit.healthHandler;
    visibleTransform = visibleReference ? visibleReference : vaskUnit.object;
    offset = barOffset;
    scaleFactor = sizeFactor;
    tempShowDuration = tempShowDur;
    for (engine::Event<>* change : {&unitHealthHandler->OnDamagedUnit, &unitHealthHandler->OnHealUnit, &unitHealthHandler->OnRespawn})
        change->Add(this, &NPCAircraftInfoHUD::UpdateHealth);
    UpdateHealth();
    // Starts the trail at the present health, so that the bar does not open with a loss.
    damage.shown = damage.before = damage.after;
}

void NPCAircraftInfoHUD::UpdateHealth() {
    if (!unitHealthHandler) return;
    tempShow = true;
    tempShowTimer = 0;
    healthBar->fillAmount = HealthShareOf(*unitHealthHandler);
    damage.Follow(healthBar->fillAmount);
}

void NPCAircraftInfoHUD::LateTick() {
    const bool isShown = ShowsNow();
    // Only the alpha changes. The object stays active, so LateTick goes on running and can show
    // the bar again.
    canvasGroup->alpha = isShown ? 1 : 0;
    damage.Advance();
    damageBar->fillAmount = damage.shown;
    if (!isShown) {
        // A hidden bar starts its time anew, so after an interruption it shows for the full
        // duration.
        tempShowTimer = 0;
        return;
    }
    FollowUnit();
    if (tempShowDuration <= 0 || !tempShow) return;
    tempShowTimer += VaskTime::gameUITimeInfo.deltaTime;
    tempShow = tempShowTimer <= tempShowDuration;
}

bool NPCAircraftInfoHUD::ShowsNow() {
    const Ref<GameController> game = GameController::Instance();
    if (!unitReference || !unitHealthHandler || !game) return false;
    const float health = unitHealthHandler->hp;
    // On death a count of 2 becomes 0, while -1 stays -1, so calls that hide the bar still count.
    if (health <= 0) forcedVisibility = std::min(forcedVisibility, 0);

    const GameState state = game->currentGameState();
    if (state == GameState::CONTINUE_SCREEN || state == GameState::GAME_OVER_SCREEN) return false;
    if (unitHealthHandler->IsDead() || !unitReference->object->IsActive() || forcedInvisibility || forcedVisibility < 0) return false;
    if (forcedVisibility > 0) return true;
    return state == GameState::GAMEPLAY && tempShow && health > 0 && health < unitHealthHandler->currentMaxHp;
}

void NPCAircraftInfoHUD::FollowUnit() {
    const Ref<CameraSystem> camera = CameraSystem::Instance();
    if (!visibleTransform || !camera) return;
    const ALTITUDE* altitude = unitReference->altitude ? unitReference->altitude : camera->currentAltitude;
    const engine::Canvas* canvas = engine::RectTransform::Of(*object).Canvas();
    // The offset is in canvas units and the position in pixels: at a canvas scale of 2, an offset
    // of 10 becomes 20 pixels.
    const Vec2 pixel = Vec2(VaskUtil::WorldToScreenPoint(visibleTransform->Position())) + offset * (canvas ? canvas->ScaleFactor() : 1);
    object->SetPosition(Vec3(pixel, 0));
    object->SetLocalScale(scaleFactor * float(altitude->scaleFactor));
}

} // namespace Vask
