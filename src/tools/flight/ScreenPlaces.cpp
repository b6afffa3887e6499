/*
 * Turns widgets, places in the world and stick directions into pixels, through the root canvas for
 * widgets and the game camera for the world.
 */
#include "tools/flight/ScreenPlaces.h"

#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/buttons/FireTriggerButton.h"
#include "input/PlayerInputManager.h"
#include "input/touch/VirtualJoystick.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

std::optional<Vec2> ScreenPlaces::Of(const SceneObject& widget) {
    const auto* area = widget.Get<engine::RectTransform>();
    if (!area || !area->Canvas()) return std::nullopt;
    return area->Canvas()->Root().WorldToScreen(area->WorldArea().Center());
}

std::optional<Vec2> ScreenPlaces::OfTrigger() {
    const auto* button = engine::FindAnywhere<FireTriggerButton>();
    return button ? Of(*button->object) : std::nullopt;
}

Vec2 ScreenPlaces::ToSteerTo(Vec2 place) {
    // With an offset of 2, a place at height 5 is steered to by touching height 3.
    const Vec3 finger(place.x, place.y - GameController::Instance()->inputManager->PlayerOffset(), 0);
    return Vec2(CameraSystem::Instance()->gameCamera->WorldToScreen(finger));
}

Vec2 ScreenPlaces::OnStick(const VirtualJoystick& stick, Vec2 way) {
    const engine::Canvas& canvas = stick.MyRectTransform->Canvas()->Root();
    const auto area = stick.MyRectTransform->WorldArea();
    const Vec2 middle = canvas.WorldToScreen(area.Center()), reach = canvas.WorldToScreen(area.Max()) - middle;
    // Only directions longer than 1 are shortened: (3, 4) becomes (0.6, 0.8), while (0.3, 0) stays
    // and pushes the stick 30 percent of the way to its edge.
    return middle + way / std::max(glm::length(way), 1.0f) * reach;
}

} // namespace Vask
