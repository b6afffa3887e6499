#pragma once

#include "content/TimeLimiter.h"
#include "core/Singleton.h"
#include "core/types/FXPoolDict.h"
#include "core/types/WorldTypes.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"
#include "world/layers/IHaveRenderer.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// An effect that EffectsPool lends out.
class EffectPoolItem final : public engine::Living, public IHaveRenderer {
public:
    FXPoolDict effectNameHash{};
    std::string effectName;
    Ref<SceneObject> effectObject;
    std::vector<Ref<engine::ParticleSystem>> effectParticleSystems;
    Ref<Component> effectComponent;     // its IEffectPoolDisplay, or null
    bool itemInPool = true;
    bool activationAllowed = true;      // false for effects that switch themselves on and off

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

    /// Attaches the effect to an object, so that LayerManager sorts both together.
    void SetReferences(IHaveRenderer* newParent);
    void RemoveReferences();

    /// Returns how many seconds the effect lasts at most, from its start to its last particle, not counting any `startDelay`.
    float Duration() const;

private:
    friend class EffectsPool;
    ALTITUDE* altitude = nullptr;
    Ref<IHaveRenderer> formerParent;    // the object that SetReferences got
    float returnToPoolTimer = -1;       // seconds; counts only while the effect is in `delayedBackToPool`
    bool isFading = false;
};
using EffectPoolItemRef = Ref<EffectPoolItem>;

/// A component of a pooled effect that needs the effect's EffectPoolItem, for example to give the effect back to the pool.
class IEffectPoolDisplay {
public:
    virtual ~IEffectPoolDisplay() = default;
    virtual void SetPoolItem(EffectPoolItem* item) = 0;
    /// Whether the component activates and deactivates the effect's object itself.
    virtual bool ActivatesItself() const = 0;
};

/// Effects that are used again and again: explosions, muzzle flashes, trails, labels. They are all made while a level
/// loads, as many of each kind as the tables of the base game and the DLCs say. The pool stays from level to level.
class EffectsPool : public Singleton<EffectsPool> {
public:
    // Templates that other classes copy.
    Ref<engine::ParticleSystem> wingmanOutlineEffect;
    Ref<engine::ParticleSystem> wingmanDodgeEffect;
    Ref<engine::ParticleSystem> hallucination;      // null without the Axis DLC

    bool IsInitialized = false;
    float InitializeProgress = 0;                   // 0 to 1

    /// Fills the pool, unless it is full already.
    Routine InitializeAsync();
    /// Brings the pool back to its normal size, between two levels.
    Routine ShrinkPoolSizeToNormal();
    /// Adds the effects that are needed for this number of players.
    Routine FillFor(int players);

    /// Takes an effect from the pool and plays it. Returns null for an effect that is in no table. With `automaticReturn` the
    /// effect goes back to the pool when its particles are gone.
    EffectPoolItemRef Get(FXPoolDict type, SceneObject* parent, bool automaticReturn);
    /// Also attaches the effect to `referencingObj`, as SetReferences does.
    EffectPoolItemRef Get(FXPoolDict type, IHaveRenderer* referencingObj, SceneObject* parent, bool automaticReturn);
    /// The same, and draws the effect over or under that object: `relative` sets its sorting order, `layerAdjustment` its
    /// sorting layer.
    EffectPoolItemRef Get(FXPoolDict type, IHaveRenderer* referencingObj, RelativeHeight relative, SceneObject* parent,
                          bool automaticReturn, RelativeHeight layerAdjustment);

    /// Puts the effect back at once, or with `afterDuration` when its particles are gone.
    void BackToPool(const EffectPoolItemRef& item, bool afterDuration);
    /// Puts the effect back after `delayTime` seconds of game time.
    void BackToPool(const EffectPoolItemRef& item, float delayTime);
    /// Stops emitting, and returns the effect to the pool when the last particle is gone, or earlier if Get finds no other of its
    /// kind. Set `carrierGoes` if the effect's parent is about to vanish: the particles then stay where they are.
    void LetFade(const EffectPoolItemRef& item, bool carrierGoes);

    void UpdateMe() override;

private:
    struct Kind {
        std::string name;
        Ref<SceneObject> source;                            // the template's object
        int normalAmount = 0;                               // for one player
        int amountPerPlayer = 0;                            // for each further player
        std::vector<std::unique_ptr<EffectPoolItem>> items; // those in use, too
        std::vector<EffectPoolItem*> idle;                  // the last one is taken first
    };

    void ReadTables();
    int AmountOf(const Kind& kind) const { return kind.normalAmount + kind.amountPerPlayer * (playerCount - 1); }
    Routine Fill(FXPoolDict type);
    void AddCopy(FXPoolDict type, Kind& kind);
    static void Drop(Kind& kind, EffectPoolItem* item);
    void Return(EffectPoolItem& item);

    engine::OrderedMap<FXPoolDict, Kind> kinds;             // in the order of the tables
    std::vector<EffectPoolItemRef> delayedBackToPool;
    int playerCount = 1;
    Ref<SceneObject> poolParent;
    TimeLimiter limiter{0};
};

} // namespace Vask
