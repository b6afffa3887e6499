#pragma once

#include "core/types/InputTypes.h"
#include "input/vibration/VibrationSourceNode.h"

namespace Vask {

class Collider;
struct GlobalVibrationData;

/// Makes pads rumble. What plays is weighted by its type, added up, and scaled by the player's setting.
///
///     VibrationManager::PlayVibration(VibrationType::Misc_Death, VibrationManager::Curves().misc.death, PadSlots::Of(player));
class VibrationManager {
public:
    static constexpr PadSlots ALL_PLAYERS{0, 1, 2, 3};

    /// The vibrations of the global record; empty while there is none.
    static const GlobalVibrationData& Curves();

    // ---- starting. While vibration is disabled only what is forced starts.
    static void PlayVibration(VibrationType type, const VibrationCurve& curve, PadSlots players);
    static void PlayVibration(VibrationType type, const VibrationCurve& left, const VibrationCurve& right, PadSlots players = ALL_PLAYERS);
    /// Plays a source, from its beginning, or a step that changes or mixes sources.
    static void PlayVibration(VibrationType type, VibrationNode node, bool force = false);
    /// Plays a collision of a player, who feels on which side it is.
    static void PlayCollisionVibration(const Collider& player, const Collider& other);
    /// Plays the hit of a shot, which the player feels in the same way.
    static void PlayProjectileVibration(Vec3 projectilePosition, const Collider& projectile, const Collider& player);
    /// Gives vibrations of this type their full weight for two seconds, and then lowers the weight to 0 within a second.
    static void PlayWeaponUpgradeMix(VibrationType type);

    // ---- all vibrations
    /// Pauses all vibrations that play now, or continues them. Those that start later are not paused.
    static void TogglePaused(bool paused);
    static void StopAllVibration();
    static void EnableVibration();
    static void DisableVibration();
    /// 0 turns vibration off, 1 is full strength.
    static void SetVibrationStrength(float value);
    static float VibrationStrength();

    // ---- called in every frame, in this order
    static void Update();
    /// Returns how the pad in this slot has to rumble.
    static VibrationKey GetValue(int playerIndex);
    /// Removes vibrations that have ended. Called after all pads have asked for their values, because a loop starts
    /// again only when its pad asks.
    static void CleanupGraph();
};

} // namespace Vask
