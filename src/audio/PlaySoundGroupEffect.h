#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/PlayedSound.h"

#include <string>

namespace Vask {

/// Lets animation clips play a sound group that has no label.
class PlaySoundGroupEffect : public Component {
public:
    std::string soundEffectGroup;
    engine::PlayedSound soundeffect;        // the sound played last

    void PlaySound3DFollow();
};

} // namespace Vask
