#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/MissionTypes.h"

#include <vector>

namespace engine {
class Animator;
class Image;
class Sprite;
}

namespace Vask {

class WeaponHandler;

/// For aircraft whose power-ups bring a random level: a reel with the icons of all levels spins, and stops at the new one.
class PowerupSlotMachine : public Component {
public:
    static constexpr int SLOT_COUNT_MAX = 4;        // turns of the reel before the last one

    Ref<engine::Animator> powerupDisplayAnimator;   // pauses until 2 s after the reel has stopped
    Ref<SceneObject> fxSlotMachineObject;
    Ref<engine::Image> fxSlotImage1, fxSlotImage2;
    // The reel runs upwards. Canvas units.
    Vec3 imageOffPosBottom{0, -250, 0}, imageOffPosTop{0, 250, 0};
    Vec3 image1StartPos{0, -20, 0}, image2StartPos{0, -250, 0};

    /// Spins the reel in place of the image, and stops at the image's sprite. Does nothing with fewer than two icons.
    void Activate(engine::Image& powerupDisplay, const WeaponHandler& weaponHandler, PowerupType powerupType);
    bool isActivated() const { return isSpinning; }

    void OnCreate() override { fxSlotMachineObject->SetActive(false); }

private:
    Routine Spin(Ref<engine::Image> powerupDisplayImage);
    /// Moves a picture up for a frame. Returns whether it has left at the top, and comes in again from below.
    bool MoveUp(const engine::Image& image) const;
    void SetSlotSprite(engine::Image& image);

    bool isSpinning = false;
    std::vector<Ref<engine::Sprite>> currentSprites;
    std::size_t spriteIndex = 0;                    // the sprite that comes next
};

} // namespace Vask
