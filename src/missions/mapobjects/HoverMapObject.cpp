/*
 * Keeps the hovering time of a place and shows it on a bar, for derived classes that decide when
 * somebody hovers. They call SetupHovering once, then Gather in a frame with hovering and
 * CheckReset in one without, and Retire when the place is done.
 */
#include "missions/mapobjects/HoverMapObject.h"

#include "core/time/VaskTime.h"
#include "database/GlobalVibrationData.h"
#include "engine/object/Fields.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "hud/widgets/ProgressBarController.h"
#include "input/vibration/VibrationManager.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "units/contacts/ColliderHandler.h"

namespace Vask {

FIELDS(HoverMapObject, InteractiveMapObject)

void HoverMapObject::SetupHovering(ProgressBarController* bar, PointingArrowsController* pointingArrows, float seconds) {
    timeRef = &VaskTime::gameUITimeInfo;
    // The value must be above 0, because Gather divides by it.
    finishedProgressValue = seconds;
    currentProgress = 0;
    arrows = pointingArrows;
    progressBar = bar;
    bar->anchorComponent->anchor = object;
    bar->anchorComponent->backgroundObject = false;
}

bool HoverMapObject::Gather() {
    // Without the limit, a long frame could carry the progress past the goal, and the comparison
    // below would fail.
    currentProgress = std::min(currentProgress + timeRef->deltaTime, finishedProgressValue);
    if (progressBar) progressBar->SetProgress(currentProgress / finishedProgressValue);
    return engine::Approximately(currentProgress, finishedProgressValue);
}

void HoverMapObject::CheckReset() {
    HideProgressBar();
    // After 1 second of hovering, 0.4 seconds away leave 0.6. The hidden bar gets its new value
    // from the next Gather, or when the progress reaches 0.
    currentProgress -= timeRef->deltaTime;
    if (currentProgress <= 0) ResetProgressBar();
}

void HoverMapObject::ResetProgressBar() {
    currentProgress = 0;
    if (progressBar) progressBar->SetProgress(0);
}

void HoverMapObject::HideProgressBar() const {
    if (progressBar) progressBar->Show(false, true);
}

void HoverMapObject::Retire() {
    DestroyArrows();
    colliderHandler->DisableAllColliders(false);
    if (progressBar) progressBar->DestroyMe();
}

void HoverMapObject::RumbleForSuccess() {
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, VibrationManager::Curves().eventData.pickupOrDropSuccess, VibrationManager::ALL_PLAYERS);
}

} // namespace Vask
