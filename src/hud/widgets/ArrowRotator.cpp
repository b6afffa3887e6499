/*
 * Turns an arrow towards its target each tick, slides it to and fro along that direction, and
 * fades one sprite in and out. Initialize has to come before PauseArrow, which recolours the
 * sprites that Initialize gathers.
 */
#include "hud/widgets/ArrowRotator.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(ArrowRotator, Component, targetTransform, myRenderer, blink, invisibleColor, visibleColor, offLocalPos)

void ArrowRotator::Initialize() {
    const std::vector<engine::SpriteRenderer*> parts = object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
    objectSpriteRenderers.assign(parts.begin(), parts.end());
}

void ArrowRotator::Restart() {
    if (Ref wingmen = WingmanManager::Instance(); wingmen && wingmen->leader) targetTransform = wingmen->leader->object;
    blinkingTimer = arrowMovementTimer = 0;
    blinkingRate = START_BLINKING_RATE;
    fadeIn = blink = arrowIsMoving = true;
    isPaused = false;
    object->SetLocalPosition(offLocalPos);
    object->SetLocalAngles(Vec3(0));
}

// The rate is seconds per fade, so smaller is faster: 0.5 gives 0.25 s, and from 0.8 upwards it
// stays at 0.1 s.
void ArrowRotator::IncreaseBlinkingRate(float percentageValue) { blinkingRate = std::clamp(START_BLINKING_RATE * (1 - percentageValue), 0.1f, 1.0f); }

void ArrowRotator::PauseArrow(bool pause) {
    isPaused = pause;
    blink = arrowIsMoving = !pause;
    for (const Ref<engine::SpriteRenderer>& part : objectSpriteRenderers)
        if (part) part->color = pause ? invisibleColor : visibleColor;
}

void ArrowRotator::Tick() {
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    if (blink && myRenderer) Blink(step);
    const Vec2 way = targetTransform ? Vec2(targetTransform->Position() - object->Position()) : Vec2(0);
    // A zero vector has no direction, and normalizing it below would give NaN.
    if (way == Vec2(0)) return;
    // The 90 degrees make up for a picture that points down: a target to the right gives atan2 =
    // 0, and turning "down" by 90 gives "right".
    object->SetAngles({0, 0, glm::degrees(std::atan2(way.y, way.x)) + 90});
    if (!arrowIsMoving) return;
    // The distance from the parent swings between 0.3 and 1.3.
    object->SetLocalPosition(Vec3(glm::normalize(way) * (0.8f + 0.5f * std::sin(arrowMovementTimer)), 0));
    arrowMovementTimer += 5 * step;
}

void ArrowRotator::Blink(float step) {
    if (blinkingTimer >= blinkingRate) {
        blinkingTimer = 0;
        fadeIn = !fadeIn;
    }
    blinkingTimer += step;
    const float part = std::min(blinkingTimer / blinkingRate, 1.0f);
    myRenderer->color = engine::Lerp(invisibleColor, visibleColor, fadeIn ? part : 1 - part);
}

} // namespace Vask
