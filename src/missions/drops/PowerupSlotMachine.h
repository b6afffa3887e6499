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

/// For aircraft whose power-ups bring a random weapon level: a reel with the icons of all levels spins, and stops at the new one.
class PowerupSlotMachine : public Component {
public:
    static constexpr int SLOT_COUNT_MAX = 4;        // full turns of the reel before it stops

    Ref<engine::Animator> powerupDisplayAnimator;   // pauses until 2 s after the reel has stopped
    Ref<SceneObject> fxSlotMachineObject;
    Ref<engine::Image> fxSlotImage1, fxSlotImage2;
    // The reel is two pictures that move upwards. These are the places where they enter, leave and start, in canvas units.
    Vec3 imageOffPosBottom{0, -250, 0}, imageOffPosTop{0, 250, 0};
    Vec3 image1StartPos{0, -20, 0}, image2StartPos{0, -250, 0};

    /// Spins the reel in place of the image, and stops at the image's sprite. Does nothing if fewer than two levels have icons.
    void Activate(engine::Image& powerupDisplay, const WeaponHandler& weaponHandler, PowerupType powerupType);
    bool isActivated() const { return isSpinning; }

    void OnCreate() override { fxSlotMachineObject->SetActive(false); }

private:
    Routine Spin(Ref<engine::Image> powerupDisplayImage);
    /// Moves a picture of the reel up by one frame's step. If it leaves at the top, puts it back to the bottom and returns true.
    bool MoveUp(const engine::Image& image) const;
    void SetSlotSprite(engine::Image& image);

    bool isSpinning = false;
    std::vector<Ref<engine::Sprite>> currentSprites;
    std::size_t spriteIndex = 0;                    // the sprite that comes next
};

} // namespace Vask
