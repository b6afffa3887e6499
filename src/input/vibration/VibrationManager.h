#pragma once

#include "core/types/InputTypes.h"
#include "input/vibration/VibrationSourceNode.h"

namespace Vask {

class Collider;
struct GlobalVibrationData;

/// Makes pads rumble. Vibrations that play at the same time are added up, some types with less weight than others. The sum is
/// multiplied by VibrationStrength.
///
///     VibrationManager::PlayVibration(VibrationType::Misc_Death, VibrationManager::Curves().misc.death, PadSlots::Of(player));
class VibrationManager {
public:
    static constexpr PadSlots ALL_PLAYERS{0, 1, 2, 3};

    /// Returns the vibration curves of the GlobalData record. They are empty if there is no such record.
    static const GlobalVibrationData& Curves();

    // ---- starting vibrations. After DisableVibration, only those with `force` start.
    static void PlayVibration(VibrationType type, const VibrationCurve& curve, PadSlots players);
    static void PlayVibration(VibrationType type, const VibrationCurve& left, const VibrationCurve& right, PadSlots players = ALL_PLAYERS);
    /// Plays what `node` gives. The node is a source, whose curves then start from their beginning, or a step that changes or
    /// mixes what sources give.
    static void PlayVibration(VibrationType type, VibrationNode node, bool force = false);
    /// Lets a player feel a collision, more strongly on the side of the pad where the other unit is.
    static void PlayCollisionVibration(const Collider& player, const Collider& other);
    /// Lets a player feel the hit of a shot, more strongly on the side of the pad to which the shot was flying.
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
    /// Removes vibrations that have ended. Called after GetValue for all pads, because GetValue starts looping vibrations again.
    /// Otherwise they would be removed, too.
    static void CleanupGraph();
};

} // namespace Vask
