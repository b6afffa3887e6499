#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/PlayedSound.h"

#include <string>

namespace Vask {

/// Plays a sound group by its name, when an animation clip calls PlaySound3DFollow.
class PlaySoundGroupEffect : public Component {
public:
    std::string soundEffectGroup;
    engine::PlayedSound soundeffect;        // the sound played last

    void PlaySound3DFollow();
};

} // namespace Vask
