#pragma once

#include "core/types/ComponentTypes.h"

#include <string>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Plays a sound when its object is first active. With `playVibration`, the players' pads vibrate, too.
class PlaySfxOnAwake : public Component {
public:
    SoundFxLabel soundFx{};
    Ref<SceneObject> soundAnchor;           // where the sound is heard; null: at this object
    bool playVibration = false;
    std::string levelVibrationName;         // which vibration: a key of GlobalVibrationData::levelSpecific

    void OnCreate() override;
};

} // namespace Vask
