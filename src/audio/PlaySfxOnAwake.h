#pragma once

#include "core/types/ComponentTypes.h"

#include <string>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Makes itself heard when it appears, and felt if it wants to.
class PlaySfxOnAwake : public Component {
public:
    SoundFxLabel soundFx{};
    Ref<SceneObject> soundAnchor;           // none: this object
    bool playVibration = false;
    std::string levelVibrationName;         // of the vibrations for levels in the global data

    void OnCreate() override;
};

} // namespace Vask
