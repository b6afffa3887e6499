#include "frontend/popups/Popup.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"

namespace Vask {

FIELDS(Popup, Component)

void Popup::Initalize() {
    Show(0, false);
    InitializeSpecificPopup();
}

void Popup::Show(float alpha, bool isReady) {
    auto* group = object->GetOrAdd<engine::CanvasGroup>();
    group->alpha = alpha;
    group->blocksRays = alpha > 0;
    group->interactable = isReady;
}

void Popup::StartTransition(float duration, bool opening) {
    popupIsActive = true;
    if (!transitionActive) transitionTimer = 0;
    transitionActive = true;
    isOpening = opening;
    globalDelay = duration;
}

void Popup::ShowPopup(ShowType, float transitionDuration) {
    StartTransition(transitionDuration, true);
    OnBeginOpen();
}

void Popup::HidePopup(ShowType, float transitionDuration) { StartTransition(transitionDuration, false); }

void Popup::Tick() {
    if (!transitionActive) return;
    if (transitionTimer < globalDelay) {
        const float part = transitionTimer / globalDelay;
        Show(isOpening ? part : 1 - part, false);
        transitionTimer += VaskTime::generalUITimeInfo.deltaTime;
        return;
    }
    transitionActive = false;
    Show(isOpening ? 1.0f : 0.0f, isOpening);
    popupIsActive = isOpening;
    if (isOpening) OnFullyOpened();
    else OnFullyClosed();
}

} // namespace Vask
