/*
 * Plays a short slot-machine show in place of a power-up's picture. Activate gathers the icons and
 * starts Spin as a routine if there are enough of them. Spin hides the real picture, sends two
 * images upwards one behind the other, brings the real picture's sprite to rest in the first, and
 * then swaps the real picture back in. Both images draw from one list and one index, so they take
 * the icons in turn.
 */
#include "missions/drops/PowerupSlotMachine.h"

#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "weapons/guns/WeaponHandler.h"

namespace Vask {

FIELDS(PowerupSlotMachine, Component, powerupDisplayAnimator, fxSlotMachineObject, fxSlotImage1, fxSlotImage2, imageOffPosBottom, imageOffPosTop,
       image1StartPos, image2StartPos)

void PowerupSlotMachine::Activate(engine::Image& powerupDisplay, const WeaponHandler& weaponHandler, PowerupType powerupType) {
    currentSprites.clear();
    // A WINGMAN power-up collects nothing, so no reel starts for it. Levels without an icon are
    // skipped: three levels, one of them without an icon, still give the two sprites that a spin
    // needs.
    for (int level = 0; level < weaponHandler.maxUpgradeStateWeapon && powerupType != PowerupType::WINGMAN; ++level)
        if (Ref icon = powerupType == PowerupType::TURRET ? weaponHandler.GetUpgradeTurretIcon(level) : weaponHandler.GetUpgradeWeaponIcon(level))
            currentSprites.push_back(icon);
    StopAll();
    isSpinning = currentSprites.size() >= 2;
    fxSlotMachineObject->SetActive(isSpinning);
    if (isSpinning) Start(Spin(&powerupDisplay));
}

void PowerupSlotMachine::SetSlotSprite(engine::Image& image) {
    image.sprite = currentSprites[spriteIndex];
    // The remainder needs a list that is not empty, which holds because Activate starts Spin with
    // two sprites or more.
    spriteIndex = (spriteIndex + 1) % currentSprites.size();
}

static Vec3 ReelStep() { return {0, 2500 * VaskTime::generalUITimeInfo.deltaTime, 0}; }

bool PowerupSlotMachine::MoveUp(const engine::Image& image) const {
    const Vec3 place = image.object->LocalPosition() + ReelStep();
    const bool hasLeft = place.y > imageOffPosTop.y;
    image.object->SetLocalPosition(hasLeft ? imageOffPosBottom : place);
    return hasLeft;
}

Routine PowerupSlotMachine::Spin(Ref<engine::Image> powerupDisplayImage) {
    constexpr float holdTime = 2;
    SceneObject &first = *fxSlotImage1->object, &second = *fxSlotImage2->object;
    const auto secondLeaves = [&] { second.SetLocalPosition(glm::min(second.LocalPosition() + ReelStep(), imageOffPosTop)); };
    powerupDisplayImage->SetEnabled(false);
    spriteIndex = 0;
    SetSlotSprite(*fxSlotImage1);
    SetSlotSprite(*fxSlotImage2);
    first.SetLocalPosition(image1StartPos);
    second.SetLocalPosition(image2StartPos);

    // With the default places, a pass from bottom to top is 500 units, or 0.2 s at 2500 units per
    // second.
    for (int turns = 0; turns < SLOT_COUNT_MAX; co_await NextFrame()) {
        if (MoveUp(*fxSlotImage1)) {
            SetSlotSprite(*fxSlotImage1);
            ++turns;
        }
        if (MoveUp(*fxSlotImage2)) SetSlotSprite(*fxSlotImage2);
    }
    // From here on the second image is held at the top instead of going round, so that the first
    // comes back alone.
    for (; !MoveUp(*fxSlotImage1); co_await NextFrame()) secondLeaves();
    fxSlotImage1->sprite = powerupDisplayImage->sprite;
    for (; first.LocalPosition().y < image1StartPos.y; co_await NextFrame()) {
        first.SetLocalPosition(glm::min(first.LocalPosition() + ReelStep(), image1StartPos));
        secondLeaves();
    }

    powerupDisplayImage->SetEnabled(true);
    fxSlotMachineObject->SetActive(false);
    co_await WaitOn(VaskTime::generalUITimeInfo, holdTime);
    isSpinning = false;
    powerupDisplayAnimator->speed = 1;
}

} // namespace Vask
