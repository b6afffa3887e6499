#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class MixerGroup;
}

namespace Vask {

/// For objects whose bundle brings mixer groups of its own: what sounds at it and below it goes through the game's groups
/// of the same names instead.
class AudioMixerGroupSwapper : public Component {
public:
    void ChangeMixerChannel() const;
    /// Null when the game's mixer has none of this name.
    static engine::MixerGroup* GetNewAudioMixerGroup(const engine::MixerGroup* mixerGroup);

    void OnCreate() override { ChangeMixerChannel(); }
};

} // namespace Vask
