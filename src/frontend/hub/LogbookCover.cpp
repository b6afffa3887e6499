/*
 * Moves a fade value towards shown or hidden at a constant rate, and updates the object only when
 * that value changes.
 */
#include "frontend/hub/LogbookCover.h"

#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "frontend/hub/MainMenuController.h"

namespace Vask {

FIELDS(LogbookCover, Component, seconds, rise)

void LogbookCover::Tick() {
    Ref hub = MainMenuController::Instance();
    const bool isWanted = hub && hub->m_CurrentMenuType == MenuType::HELP && hub->IsInSelection();
    const float step = engine::Time::step / seconds, before = part;
    part = engine::Clamp01(part + (isWanted ? step : -step));
    if (part != before) Show();
}

void LogbookCover::Show() const {
    // Eases both ends of the movement. With rise 40, part 0.25 gives 0.0625 * 2.5 = 0.156, so y is
    // 40 * (0.156 - 1), about -33.75.
    const float eased = part * part * (3 - 2 * part);
    object->GetOrAdd<engine::CanvasGroup>()->alpha = eased;
    object->SetLocalPosition(Vec3(object->LocalPosition().x, rise * (eased - 1), 0));
}

} // namespace Vask
