/*
 * Fits objects to the device once, on creation or in the first tick: their scale by
 * GlobalController's tablet flag, their activity by operating system, their position by the
 * display's safe area.
 */
#include "hud/devices/DeviceScalers.h"

#include "engine/app/Display.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"

namespace Vask {

FIELDS(TabletScaler, Component, mobileScale, tabletScale)
FIELDS(MobileScaler, Component, TabletScale, PhoneScale)
FIELDS(MobileOsSpecific, Component, m_OS)
FIELDS(NotchMover, Component)

static bool IsTablet() {
    const Ref<GlobalController> global = GlobalController::Instance();
    // Without a GlobalController the device counts as a phone.
    return global && global->isTabletVersion;
}

void TabletScaler::OnCreate() { object->SetLocalScale(IsTablet() ? tabletScale : mobileScale); }
void MobileScaler::OnFirstTick() { object->SetLocalScale(IsTablet() ? TabletScale : PhoneScale); }

void MobileOsSpecific::OnCreate() {
    if (m_OS != MobileOS::ANDROID) object->SetActive(false);
}

float NotchMover::Inset(const SceneObject& widget) {
    const auto* rectangle = widget.Get<engine::RectTransform>();
    const engine::Canvas* canvas = rectangle ? rectangle->Canvas() : nullptr;
    // A safe area that starts at 90, with a scale factor of 1.5, gives 60 canvas units. Without a
    // canvas the 90 stays as it is.
    return engine::Display::SafeArea().x / (canvas ? canvas->ScaleFactor() : 1);
}

void NotchMover::OnCreate() { object->SetLocalPosition(object->LocalPosition() + Vec3(Inset(*object), 0, 0)); }

} // namespace Vask
