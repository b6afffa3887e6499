#pragma once

#include "core/types/HudTypes.h"
#include "missions/drops/DropPool.h"
#include "units/VaskModularUnit.h"
#include "world/layers/IHaveRenderer.h"

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class MoveWithScrollSpeed;
class Wingman;

/// Something to pick up. It bursts out of its source, moves down the screen with the map, and flies to players who come near.
class Drop : public VaskModularUnit, public IHasColliderHandler, public IHaveRenderer {
public:
    enum class DropState : std::uint8_t { EMISION, RESIZE, COLLECTABLE, INACTIVE };

    float collisionRadius = 0.1f;
    float dropMovementMinSpeed = 1;             // least speed at which the drop moves down the screen, in units a second
    int glints = 0;                             // how many sparks fly where it is collected

    DropState state = DropState::INACTIVE;
    DropPool::DropPoolItem* dropPoolItem = nullptr;

    /// Sets the new drop up. Called once, by the pool.
    void InitializeDrop();
    /// Throws the drop to the target, where it is `emissionHighlightFactor` times its final size. Then it gets its final size and
    /// bounces back by `rebounceFactor`, a fraction of the way. Times are seconds. With `manuallyEnableCollecability`, touching
    /// does not pick it up, and it does not vanish below the screen: the caller has to call CollectPreparation.
    void Emit(Vec3 emissionTarget, float emissionDuration, float resizeDuration, Vec3 emissionInitialScale, float emissionHighlightFactor,
              float rebounceFactor, bool manuallyEnableCollecability);
    bool IsReadyToBeCollected() const { return state == DropState::COLLECTABLE; }
    /// Makes the drop fly to this aircraft, unless it is already on its way to one that is still alive.
    virtual void CollectPreparation(Wingman* newCollector);
    /// Gives the collector what the drop contains, such as medals or a skill, and returns the drop to its pool.
    virtual void Collect(Wingman* /*collectedBy*/) { ReturnToPool(); }
    virtual void ReturnToPool();
    /// `factor` is 0 for fully visible, 1 for invisible.
    void FadeOut(float factor);
    bool IsOutsideBattleArea() const;

    void CollisionDetected(Collider&, Collider&) override {}
    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return SortingKind::DROP; }

    void OnActivated() override;
    void OnDeactivated() override;
    void Tick() override;

protected:
    /// Explains the drop to players who see its kind for the first time.
    virtual void Explain() {}
    void PointOut(GameplayInfoLabelType label) const;
    virtual void PlayArrival() const {}

private:
    /// One of the two moves of an emission.
    struct Leg {
        Vec3 from, to, fromScale, toScale;
        float duration = 0;
    };

    /// Moves the drop for a frame. Returns whether it has got to the end.
    bool Follow(const Leg& leg);
    void FlyToCollector();
    void FadeWhenLost();

    Ref<MoveWithScrollSpeed> motion;
    std::vector<std::pair<Ref<engine::SpriteRenderer>, float>> alphas;      // sprites, with the alpha of the template
    Vec3 finalSize{1};
    Leg emission, resize;
    float timer = 0;                            // seconds since the current leg began
    bool manuallyEnableCollecability = false;

    Ref<Wingman> collector;
    Vec3 collectPosition{0};                    // where the collector was last seen alive
    float currentCollectSpeed = 0;

    bool fadingOut = false;
    float fadeTimer = 0;
};

} // namespace Vask
