#include "story/cutscenes/CinematicBarsController.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "story/cutscenes/SkipHandler.h"

namespace Vask {

FIELDS(CinematicBarsController, Component, upperBar, lowerBar, canvasGroup)

bool CinematicBarsController::CurrentlyCovering() const {
    using enum CinematicBarState;
    return currentBarState == MOVING_IN || currentBarState == MOVING_OUT || currentBarState == COVERING;
}

void CinematicBarsController::InitializeController() {
    currentBarState = CinematicBarState::INACTIVE;
    if (lowerBar) barHeight = lowerBar->Height();
    SetHeight(0);
}

// Half of what they hang in, and a little more so that no gap is left.
static float CoveringHeight(const Ref<engine::RectTransform>& bar) {
    const engine::RectTransform* screen = bar ? bar->Parent() : nullptr;
    return screen ? screen->Height() / 2 + 10 : 0;
}

void CinematicBarsController::HideScreen() { SetHeight(CoveringHeight(lowerBar)); }
void CinematicBarsController::ShowScreen() { SetHeight(0); }

void CinematicBarsController::SetHeight(float newHeight) {
    height = newHeight;
    for (const Ref<engine::RectTransform>& bar : {upperBar, lowerBar}) {
        if (!bar) continue;
        bar->object->SetActive(height > 0);
        bar->SetHeight(height);
    }
}

void CinematicBarsController::ShowBars(bool skippingAllowed) {
    if (Ref skip = SkipHandler::Instance(); skip && skippingAllowed) skip->m_skippingAllowed = true;
    currentBarState = CinematicBarState::SHOWN;
}

void CinematicBarsController::CoverScreen(bool uncover, bool) {
    uncoverAfterwards = uncover;
    MoveTo(CinematicBarState::MOVING_IN, CoveringHeight(lowerBar));
}

void CinematicBarsController::HideBars(bool, bool endSkipping, int delayedFrames) {
    MoveTo(CinematicBarState::MOVING_OUT, 0);
    barStateTimer = -VaskTime::generalUINoSkipTimeInfo.deltaTime * float(delayedFrames);
    Ref skip = SkipHandler::Instance();
    if (!skip) return;
    if (endSkipping) skip->EndSkipping();
    skip->m_skippingAllowed = false;
}

void CinematicBarsController::MoveTo(CinematicBarState movement, float newHeight) {
    currentBarState = movement;
    barStateTimer = 0;
    startHeight = height;
    targetHeight = newHeight;
}

void CinematicBarsController::Tick() {
    using enum CinematicBarState;
    if (currentBarState == HIDDEN) currentBarState = INACTIVE;
    if (currentBarState == COVERING && uncoverAfterwards) HideBars(false, false, 1);
    if (currentBarState != MOVING_IN && currentBarState != MOVING_OUT) return;
    SetHeight(VaskMath::Lerp(startHeight, targetHeight, barStateTimer));
    if (barStateTimer >= 1) currentBarState = currentBarState == MOVING_IN ? COVERING : HIDDEN;
    barStateTimer += VaskTime::generalUINoSkipTimeInfo.deltaTime;
}

} // namespace Vask
