#pragma once

#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "motion/motions/BaseMotionBehaviour.h"
#include "units/VaskModularUnit.h"

#include <memory>
#include <optional>
#include <typeinfo>
#include <vector>

namespace Vask {

/// Moves a unit, late in every frame. The first of its base motions sets place and heading; all its relative motions sway
/// it about that place.
class MotionHandler : public VaskModularUnitModule {
public:
    using Motion = std::shared_ptr<BaseMotionBehaviour>;
    using RelativeMotion = std::shared_ptr<IRelativeMotionBehaviour>;

    Ref<IHasMotion> objectMoved;
    Ref<SceneObject> myTransform;               // the object that is moved: the unit's own, or another that the unit's class sets
    float baseSpeed = 0;                        // units a second at the highest altitude
    float speedModifier = 1;
    float accelerationModifier = 1;
    float parallaxModifier = 1;                 // speed at which the unit drifts, as a fraction of the map's speed
    bool useHover = false;                      // the unit drifts with the map once it is dead
    bool hover = false;                         // the unit drifts down with the map now
    bool useRelativeMotion = true;
    // The last motion in the queue has ended, or the queue is empty. For an aircraft in a formation, its row's queue counts.
    bool motionHasEnded = false;
    Vec3 realPosition;                          // the unit's position in the world, without the swaying

    void Initialize(IHasMotion* unit, float speed, float speedMod, std::optional<Vec2> maxTilt, bool baseMotion,
                    bool relativeMotion, bool startUpdating);

    // ---- base motions: a queue
    void RegisterBehaviour(Motion motion) { baseMotionBehaviours.push_back(std::move(motion)); }
    /// Puts a motion first in the queue, so that it takes over at once.
    void ImmediateBehaviourChange(Motion motion);
    void UnregisterSpecificMotion(const BaseMotionBehaviour* motion);
    void UnregisterCurrentBaseMotion();
    /// Removes the motions of exactly this class.
    void UnregisterAllBaseMotionOfType(const std::type_info& type);
    void UnregisterAllBaseMotions() { baseMotionBehaviours.clear(); }
    /// Returns null if there is none.
    Motion GetCurrentBaseMotion() const { return baseMotionBehaviours.empty() ? nullptr : baseMotionBehaviours.front(); }
    bool Has(const BaseMotionBehaviour* motion) const;
    template<class T>
    std::vector<T*> GetAllSpecifiedBaseMotion() const {
        std::vector<T*> found;
        for (const Motion& motion : baseMotionBehaviours)
            if (auto* wanted = dynamic_cast<T*>(motion.get())) found.push_back(wanted);
        return found;
    }

    /// Stops the unit, or lets it fly on. Only for the unit's own class and the code that launches or flies it. All others stop a
    /// unit with `Hold(Freedom::MOVE)`.
    void StandStill(bool still) { standstill = still ? engine::Block(baseMotionBlocked) : engine::Block(); }
    bool useBaseMotion() const { return !baseMotionBlocked.Blocked(); }
    /// False adds a request to stop the unit, true takes one back.
    void SetUseBaseMotion(bool value);

    engine::BlockCount baseMotionBlocked;       // by `Hold(Freedom::MOVE)`, StandStill and SetUseBaseMotion
    engine::BlockCount steeringBlocked;         // by `Hold(Freedom::STEER)`

    // ---- relative motions
    void RegisterBehaviour(RelativeMotion motion) { relativeMotionBehaviours.push_back(std::move(motion)); }
    void UnregisterRelativeMotion(const IRelativeMotionBehaviour* motion);
    /// Removes the motions of exactly this class.
    void UnregisterAllRelativeMotionOfType(const std::type_info& type);
    void RemoveAllRelativeMotions() { relativeMotionBehaviours.clear(); }
    /// Returns the first motion of exactly this class, or null.
    template<class T>
    T* GetSpecificRelativeMotion() const {
        for (const RelativeMotion& motion : relativeMotionBehaviours)
            if (typeid(*motion) == typeid(T)) return static_cast<T*>(motion.get());
        return nullptr;
    }

    /// Starts all swaying anew: with `resetCurrentDeviation` from the unit's place, otherwise from where the unit has swayed to.
    void ResetRelativeMotion(bool resetCurrentDeviation);
    // Swaying fades out or in within 1 / `speed` seconds.
    void FadeOutRelativeMotion(float speed);
    void FadeInRelativeMotion(float speed);
    /// Fades swaying in at the speed of the last fade. With `resetRotation` all angles are set to zero first.
    void ActivateRelativeMotion(bool resetRotation);
    // These set how far the unit may sway, as a part (0 to 1) of its strongest swaying.
    void SetMaxTargetValues(float newValue);            // in all ways
    void SetMaxHoverAmplitude(float newValue);          // in all ways but tilting
    void SetMaxYAmplitudeTarget(float newValue) { yAmplitude.target = newValue; }       // only up and down
    /// How far the unit may tilt to the sides: 0 while it changes its altitude, otherwise 1.
    float layerchangeYModifierTarget = 1;
    /// Sets all angles to zero in the next frame.
    void ResetState() { resetState = true; }

    Vec3 GetMaxTilt() const { return maxTiltAmplitude; }
    Vec3 GetCurrentMaxTilt() const { return currentMaxTiltAmplitude; }
    /// Reduces a tilt that is to be added to the unit's own, so that both together are not above GetCurrentMaxTilt.
    Vec3 ClampRotationToMaxTilt(Vec3 tilt) const;
    static float ClampSingleRotationValue(float tilt, float current, float max);
    Vec3 ClampDeviationToMaxAmplitude(Vec3 deviation) const;

    // ---- speed
    float GetSpeed() const;
    void ResetModifiers(float newSpeedModifier, float newAccelerationModifier, float newParallaxModifier);
    /// Sets `speedModifier`, and the value to which Renew resets it.
    void ModifySpeed(float newModifier) { speedModifier = initialSpeedModifier = newModifier; }
    /// Called before a new life: resets the speed modifiers and all swaying, and ends StandStill. The motions, `baseSpeed` and
    /// other stops stay.
    void Renew();

    // ---- the motion of all units that are not on the players' side. Every BlockRestMotion needs an UnBlockRestMotion.
    static void BlockRestMotion() { blockRestMotion->Add(); }
    static void UnBlockRestMotion() { blockRestMotion->Release(); }
    static bool IsMotionForRestAllowed() { return !blockRestMotion->Blocked(); }
    static inline engine::LevelStatic<engine::BlockCount> blockRestMotion;

    void LateUpdateMe() override;

private:
    /// How far one kind of swaying may go, from 0 to 1. `current` moves towards `target`.
    struct Strength {
        float current = 1;
        float target = 1;
        void Approach(float step);
    };

    bool globalMotionControl() const;
    void UpdateMaxRelativeDeviations(float deltaTime);
    void TakeBackDeviation();
    void ApplyDeviation();
    void UpdateMotion();
    void UpdateQueue();
    void UpdateRelativeMotions();

    std::vector<Motion> baseMotionBehaviours;                   // only the first one moves the unit
    std::vector<RelativeMotion> relativeMotionBehaviours;
    engine::Block standstill;

    float initialSpeedModifier = 1;

    // What the relative motions added to the unit's position, angles and scale in the last frame.
    Vec3 deltaPosition;
    Vec3 deltaRotation;
    float deltaScale = 1;

    Vec3 maxTiltAmplitude{40, 40, 360};                         // degrees
    Vec3 currentMaxTiltAmplitude{40, 40, 360};
    static constexpr Vec3 maxAmplitude{1, 1, 0};                // units
    Vec3 currentMaxAmplitude = maxAmplitude;
    Strength xTilt, yTilt, xAmplitude, yAmplitude;
    float layerchangeY = 1;
    bool fadeOutRelativeMotion = false;
    float fadingSpeed = 1;                                      // how much a strength changes in a second
    bool resetState = false;
};

} // namespace Vask
