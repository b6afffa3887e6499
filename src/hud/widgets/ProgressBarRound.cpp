/*
 * Scales a gauge in and out by means of a small state machine. Activate places it and starts
 * INCREASING, Tick changes the size until ACTIVE is reached, and HideBar leads back to INACTIVE,
 * at once or by shrinking. The filling is separate from this and may be updated in each state.
 */
#include "hud/widgets/ProgressBarRound.h"

#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(ProgressBarRound, Component, progressBar, barMarker, anchorComponent, scaling, isHalfRound)

void ProgressBarRound::Activate(SceneObject* anchor, Vec3 anchorOffset, float initialValue, float seconds, bool isBackgroundObject) {
    anchorComponent->anchor = anchor;
    anchorComponent->offset = anchorOffset;
    anchorComponent->backgroundObject = isBackgroundObject;
    UpdateFillAmount(initialValue);
    // Lets a gauge that is used again grow from nothing. It must come before the next line, since
    // HideBar sets the state to INACTIVE.
    HideBar(true);
    state = ProgressBarRoundState::INCREASING;
    rescaleDuration = seconds;
    if (Ref effects = ScreenEffects::Instance()) {
        object->SetParent(effects->object, engine::KeepLocal);
        object->SetAsFirstSibling();        // is drawn below bars, fades and titles
    }
}

void ProgressBarRound::UpdateFillAmount(float newFillAmount) {
    const float fill = engine::Clamp01(newFillAmount);
    progressBar->fillAmount = isHalfRound ? fill / 2 : fill;        // 1 would be a whole circle
    if (!barMarker) return;
    // The marker turns from 90 degrees when empty, through 0 at half, to -90 when full.
    if (isHalfRound) barMarker->object->SetLocalAngles({0, 0, 90 - 180 * fill});
    else barMarker->SetAnchoredPosition({(fill - 0.5f) * progressBar->Rectangle().Width(), barMarker->AnchoredPosition().y});
}

void ProgressBarRound::HideBar(bool instant) {
    if (instant) object->SetLocalScale(size = 0);
    // A gauge of size zero has nothing to shrink, so it skips DECREASING.
    state = size > 0 ? ProgressBarRoundState::DECREASING : ProgressBarRoundState::INACTIVE;
}

void ProgressBarRound::Tick() {
    using enum ProgressBarRoundState;
    const GameState game = GlobalController::Instance()->InternalCurrentGameState;
    if ((state == INCREASING || state == ACTIVE) && (game == GameState::GAME_OVER_SCREEN || game == GameState::RESULTS_SCREEN)) HideBar(true);
    if (state != INCREASING && state != DECREASING) return;
    // A duration of zero finishes the change in one tick and avoids a division by zero.
    const float step = rescaleDuration > 0 ? timeRef->deltaTime / rescaleDuration : 1;
    size = engine::Clamp01(state == INCREASING ? size + step : size - step);
    object->SetLocalScale(scaling * size);
    if (state == INCREASING && size >= 1) state = ACTIVE;
    if (state == DECREASING && size <= 0) state = INACTIVE;
}

} // namespace Vask
