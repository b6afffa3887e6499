#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/MissionTypes.h"
#include "world/effects/EffectsPool.h"

namespace engine {
class Animator;
class CanvasGroup;
class Image;
class RectTransform;
class Sprite;
}

namespace Vask {

class PowerupSlotMachine;
class WeaponHandler;

/// Pops up over an aircraft with the weapon that a power-up has brought, or the pilot whom it has brought back.
class DisplayPowerupOrganizer : public Component, public IEffectPoolDisplay {
public:
    struct PowerUpWingmanInfo {
        WINGMAN_NAME wingmanName{};
        Ref<engine::Sprite> wingmanTextSprite;
    };

    Ref<engine::Image> portraitDisplay, weaponDisplay, powerupTextImage;
    Ref<engine::Sprite> powerUpTextSprite;
    std::vector<PowerUpWingmanInfo> powerUpWingmanSprites;
    Ref<engine::RectTransform> myRectTransform;
    Ref<engine::CanvasGroup> myCanvasGroup;         // hides the display, which always stays active
    Ref<PowerupSlotMachine> slotMachine;
    Ref<engine::Animator> displayAnimator;

    void SetDisplayWingmanSprite(WINGMAN_NAME wingmanName);
    void SetDisplayPowerupSprite(PowerupType powerupType, Ref<engine::Sprite> powerupSprite, const WeaponHandler& weaponHandler);
    void MoveBackToPool();

    // ---- called by the animation clip
    void CheckForSlotMachine();
    void BackToPool();
    void DelayedBackToPool() { Start(LeaveLater()); }

    void SetPoolItem(EffectPoolItem* item) override;
    bool ActivatesItself() const override { return true; }

private:
    void ShowPictures(bool ofPilot, Ref<engine::Sprite> words) const;
    /// Shows the display above or below all other power-up displays, on the side towards the middle of the screen.
    void SetOffsetPosition();
    void Hide();
    Routine LeaveLater();

    EffectPoolItemRef poolItem;
    bool showSlotMachine = false;
};

/// Puts an effect back into its pool when its animation clip calls ReturnPowerUpFXtoPool.
class FXPowerUpToPoolReturner : public Component, public IEffectPoolDisplay {
public:
    void ReturnPowerUpFXtoPool();

    void SetPoolItem(EffectPoolItem* item) override { poolItem = item; }
    bool ActivatesItself() const override { return false; }

private:
    EffectPoolItemRef poolItem;
};

/// Marks an effect as that of a power-up. Nothing in the game looks for the mark.
class Upgrade_FX : public Component {};

} // namespace Vask
