#pragma once

#include "audio/HeldSound.h"
#include "missions/mapobjects/HoverMapObject.h"

#include <optional>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Somebody or something that waits to be picked up, may call for help meanwhile, and at last flies into the aircraft.
/// A hidden one is seen only while a player is over it.
class PickUpMapObject : public HoverMapObject {
public:
    enum class PICK_UP_STATE : std::uint8_t { INACTIVE, COLLECT, MOVE };
    enum class VisibilityState : std::uint8_t { VISIBLE, INVISIBLE, FADING_IN, FADING_OUT };

    static constexpr float PLAY_SIGNAL_SOUND_RATE_MAX = 5;      // the most seconds between two calls
    static constexpr float FADING_DURATION = 1;

    PICK_UP_STATE state = PICK_UP_STATE::INACTIVE;
    VisibilityState visibility = VisibilityState::VISIBLE;

    using HoverMapObject::Initialize;
    /// `call` is the sound of a call for help. With `callsAgain` it is repeated now and then.
    void Initialize(SceneObject* graphic, ProgressBarController* bar, PointingArrowsController* pointingArrows, float colliderSizeOverwrite,
                    bool hidden, std::optional<SoundFxLabel> call, bool callsAgain);

    void Activate() override;
    void Deactivate(bool disableGraphic) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void UpdateMe() override;

private:
    void CollectProgress();
    void Collect();
    void LiftOffMap();
    void CollectPickUpMotion();

    void UpdateCall();
    void Call();
    void StopCall(bool fadeOut);

    void FadingToggle(bool fadeIn);
    Routine FadingControl();
    /// Fades the graphic in or out by one frame's step, or with `instant` completely. Returns whether the fading is over.
    bool ChangeVisibility(bool makeVisible, bool instant);
    void DeactivateFx();
    void FinishFadeOut();

    Ref<PlayerAircraft> finalCollectingPlayer;
    float pickUpTimer = 0;                      // seconds since it began to fly into the aircraft

    std::optional<SoundFxLabel> signalSoundLabel;
    HeldSound signalSound;
    float playSoundTimer = 0;                   // seconds until the next call
    bool swimming = false;
    bool randomSfxStart = true;
    bool sfxHasBeenStarted = false;

    float visibilityTimer = 1;                  // 0 unseen, 1 seen
    bool isHidden = false;
    bool fadeInSignal = false;                  // a player has touched it since the last frame
    bool disableOnDeactivate = false;           // deactivates the graphic once it has faded
};

} // namespace Vask
