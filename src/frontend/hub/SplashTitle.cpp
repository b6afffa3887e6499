#include "frontend/hub/SplashTitle.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/MainMenuController.h"

namespace Vask {

FIELDS(SplashTitle, Component, asidePosition, seconds)

void SplashTitle::Tick() {
    Ref hub = MainMenuController::Instance();
    if (part >= 1 || !hub || hub->m_PreSplash) return;
    part = std::min(part + engine::Time::step / seconds, 1.0f);
    const float eased = part * part * (3 - 2 * part);
    object->SetLocalPosition(Vec3(Vec2(asidePosition) * eased, object->LocalPosition().z));
}

// Disables the camera that shows the sea behind the title while the main menu's map covers the sea.
void SplashTitle::LateTick() {
    Ref background = BackgroundChanger::Instance();
    if (auto* camera = object->Get<engine::Camera>()) camera->SetEnabled(!background || !background->IsMapOpaque());
}

} // namespace Vask
