#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// A short sequence of changes to how something looks: a gun bursts and gives way to its wreck. Each step starts its effects
/// and sounds, waits, and then exchanges objects.
class Switcher : public Component {
public:
    struct SwitchItem {
        std::vector<Ref<engine::ParticleSystem>> effectObjects;
        bool useScreenEffects = false;              // they fill the screen
        float switchDelay = 0;                      // seconds
        std::vector<Ref<SceneObject>> objectsToHide;
        std::vector<Ref<SceneObject>> objectsToShow;
        std::vector<SoundFxLabel> soundeffects;
    };

    std::string name;
    std::vector<SwitchItem> switchItems;
    bool testActivation = false;                    // for its author: it begins anew in every frame
    engine::Event<> onSwitchStart, onSwitchEnd;

    /// From the first step, whatever is running. The first step begins at once. Effects may stay behind with the ground.
    void Activate(bool lockEffectsToGround = false);
    /// For a health handler's OnDeath.
    void ActivateOnDeath(int /*forcedDeathType*/) { Activate(); }
    /// Ends it, and everything looks as it did before it was first activated.
    void Undo();
    bool active() const { return isActive; }
    /// The wait of the step that runs begins anew.
    void ResetSwitchTimer() { timer = 0; }

    void Tick() override;

private:
    const SwitchItem& Current() const { return switchItems[switchID]; }
    void Begin(std::size_t step);
    void ActivateEffects();
    void MoveEffectsWithGround() const;
    void SwitchObjects();
    void Switch(SceneObject& switched, bool on);

    bool isActive = false;
    std::size_t switchID = 0;
    bool currentSwitchFinished = false;
    float timer = 0;                                // seconds of the step
    bool lockedToGround = false;
    std::vector<std::pair<Ref<SceneObject>, bool>> formerStates;    // of what it has switched
};

} // namespace Vask
