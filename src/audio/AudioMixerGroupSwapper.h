#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class MixerGroup;
}

namespace Vask {

/// Sends all sounds of its object and the object's children through the game's own mixer groups. This is for objects from asset
/// bundles that contain copies of these groups. Each copy is replaced by the group of the same name.
class AudioMixerGroupSwapper : public Component {
public:
    void ChangeMixerChannel() const;
    /// Returns the game's own group with the name of `mixerGroup`, or null if there is none.
    static engine::MixerGroup* GetNewAudioMixerGroup(const engine::MixerGroup* mixerGroup);

    void OnCreate() override { ChangeMixerChannel(); }
};

} // namespace Vask
