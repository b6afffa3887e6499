#pragma once

#include "audio/HeldSound.h"
#include "missions/mapobjects/IBombingTarget.h"

#include <string_view>

namespace Vask {

class PlayerAircraft;
class ProgressBarController;

/// A player's bomb. A bar fills while the player hovers over a target, and empties at once when they leave it. When the bar is
/// full, the bomb falls; a second after the impact the bar can fill again. When the mission is over, there are no more bombs.
class DroppedBomb : public Component {
public:
    enum class BOMBING_STATE : std::uint8_t { INACTIVE, HOVERING, BOMB_EJECT, BOMB_DROP };

    Ref<SceneObject> bombTransform;             // the bomb that is seen falling
    Ref<SceneObject> gfxTransform;              // its child, which tips over as it falls

    Ref<PlayerAircraft> playerAircraft;
    BOMBING_STATE bombState = BOMBING_STATE::INACTIVE;
    float bombProgress = 0;                     // seconds of hovering
    int currentHitValue = 1;

    /// Makes a player's bomb from a template, with its bar.
    static DroppedBomb* MakeFor(PlayerAircraft* player, std::string_view templatePath, float hoverTime, bool parentToTarget);

    /// With `parentToTarget` the falling bomb follows a target that moves. Otherwise it keeps its x, and follows the target
    /// only up and down.
    void InitializeBomb(PlayerAircraft* playerReference, ProgressBarController* progressBar, float hoverTime, bool parentToTarget);
    /// Called in every frame in which the bomb's player touches the target.
    void StartDrop(IBombingTarget* bombingTarget);
    bool IsFalling() const { return bombState == BOMBING_STATE::BOMB_EJECT || bombState == BOMBING_STATE::BOMB_DROP; }

    void Tick() override;

private:
    void BombingProgress();
    void ProgressCompletedCheck();
    void ResetProgressBar();
    void Eject();
    void Fall(const SceneObject& target);
    void Land();
    void Explode(const IBombingTarget& target) const;
    void PutAway();
    void Retire();
    float DeltaTime() const;

    Ref<ProgressBarController> bombProgressController;
    Ref<IBombingTarget> currentBombingTarget;       // the target that the player hovers over
    Ref<IBombingTarget> currentHitBombingTarget;    // the target of the falling bomb
    HeldSound sfxProgress, sfxBombDrop;
    Vec3 ejectPosition;
    Vec3 defaultRotation;
    float finishedProgressValue = 0;                // seconds of hovering until the bomb falls
    float bombTimer = 0;                            // seconds since its fall began, or since it ended
    bool isColliding = false;                       // its player has touched a target since the last frame
    bool _parentToTarget = false;
};

} // namespace Vask
