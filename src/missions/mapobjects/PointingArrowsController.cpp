/*
 * Moves the arrows around a target in a repeating cycle of three phases: inwards, back outwards,
 * then a quarter turn of the whole group. Tick advances one phase per frame, and Move and Turn
 * choose the next one when their distance or angle is used up.
 */
#include "missions/mapobjects/PointingArrowsController.h"

#include "content/ResourceUtil.h"
#include "core/constants/Missions.h"
#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(PointingArrowsController, Component, arrow, renderer, speed)

PointingArrowsController* PointingArrowsController::Make(SceneObject* parent, float radius, float sizeMod) {
    // The prefab must carry this component itself, since it is used right away.
    SceneObject* made = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/UI/PointingArrows"), parent);
    made->SetLayerOfAll(parent->Layer());
    auto* arrows = made->Get<PointingArrowsController>();
    arrows->Initialize(radius, sizeMod);
    return arrows;
}

void PointingArrowsController::Initialize(float newRadius, float sizeMod) {
    static constexpr Vec2 corners[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    // The lower limit keeps the arrows from crowding together on a tiny target.
    radius = std::max(newRadius, 0.65f);
    state = POINTING_STATE::IN;
    rotationAngle = crossedDistance = 0;
    for (std::size_t i = 0; i < std::min(arrow.size(), std::size(corners)); ++i) {
        arrow[i]->SetLocalPosition(Vec3(corners[i] * radius, 0));
        arrow[i]->SetLocalScale(GameConstants::Missions::POINTING_ARROW_DEFAULT_SIZE * sizeMod);
    }
}

void PointingArrowsController::Toggle(bool isShown) {
    // Blocking also halts the cycle, which later goes on from where it stopped.
    blocked = !isShown;
    for (const Ref<engine::SpriteRenderer>& one : renderer)
        if (one) one->SetEnabled(isShown);
}

void PointingArrowsController::Tick() {
    if (blocked) return;
    if (state == POINTING_STATE::ROTATING) Turn(VaskTime::gameplayAndFX.deltaTime);
    else Move(VaskTime::gameplayAndFX.deltaTime);
}

void PointingArrowsController::Move(float seconds) {
    // The step is cut to what is left, so the way in and the way out are equally long and the
    // arrows don't drift. A radius of 2 gives 1.5 units, or 0.75 seconds at speed 2.
    const float left = 0.75f * radius - crossedDistance, step = std::min(speed * seconds, left);
    const bool closesIn = state == POINTING_STATE::IN;
    crossedDistance += step;
    for (const Ref<SceneObject>& one : arrow) one->SetLocalPosition(one->LocalPosition() + one->LocalRotation() * Vec3(0, closesIn ? step : -step, 0));
    if (step < left) return;
    crossedDistance = 0;
    state = closesIn ? POINTING_STATE::OUT : POINTING_STATE::ROTATING;
}

void PointingArrowsController::Turn(float seconds) {
    // Cut to the rest of 90 degrees, so the group stays aligned after any number of turns. Speed 2
    // means 180 degrees a second, half a second per turn.
    const float left = 90 - rotationAngle, step = std::min(seconds * speed * 90, left);
    rotationAngle += step;
    object->SetLocalAngles(object->LocalAngles() + Vec3(0, 0, step));
    if (step < left) return;
    rotationAngle = 0;
    state = POINTING_STATE::IN;
}

} // namespace Vask
