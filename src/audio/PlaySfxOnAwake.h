#pragma once

#include "core/types/ComponentTypes.h"

#include <string>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Plays a sound when its object appears, and lets pads vibrate if wanted.
class PlaySfxOnAwake : public Component {
public:
    SoundFxLabel soundFx{};
    Ref<SceneObject> soundAnchor;           // null: this object
    bool playVibration = false;
    std::string levelVibrationName;         // one of the vibrations for levels in the global data

    void OnCreate() override;
};

} // namespace Vask
