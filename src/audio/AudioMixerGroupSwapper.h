#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class MixerGroup;
}

namespace Vask {

/// For objects whose bundle brings copies of the mixer groups: sends all sounds of the object and its children through
/// the game's own groups of the same names.
class AudioMixerGroupSwapper : public Component {
public:
    void ChangeMixerChannel() const;
    /// Returns the game's own group of the same name, or null.
    static engine::MixerGroup* GetNewAudioMixerGroup(const engine::MixerGroup* mixerGroup);

    void OnCreate() override { ChangeMixerChannel(); }
};

} // namespace Vask
