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
        bool useScreenEffects = false;              // the effects fill the screen
        float switchDelay = 0;                      // seconds
        std::vector<Ref<SceneObject>> objectsToHide;
        std::vector<Ref<SceneObject>> objectsToShow;
        std::vector<SoundFxLabel> soundeffects;
    };

    std::string name;
    std::vector<SwitchItem> switchItems;
    bool testActivation = false;                    // restarts the sequence in every frame while true, to try out a template
    engine::Event<> onSwitchStart, onSwitchEnd;

    /// Starts with the first step at once, even if the sequence is running. Effects that are locked to the ground scroll with it.
    void Activate(bool lockEffectsToGround = false);
    /// A listener for HealthHandler::OnDeath.
    void ActivateOnDeath(int /*forcedDeathType*/) { Activate(); }
    /// Ends the sequence, and makes everything look as before it was first activated.
    void Undo();
    bool active() const { return isActive; }
    /// Begins the wait of the current step again.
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
    float timer = 0;                                // seconds that the current step has waited
    bool lockedToGround = false;
    std::vector<std::pair<Ref<SceneObject>, bool>> formerStates;    // of all switched objects: whether they were on
};

} // namespace Vask
