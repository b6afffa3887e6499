#pragma once

#include "audio/SoundInstance.h"
#include "database/events/EventData_Sound.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Plays a sound at somebody or something, perhaps after a while and over a second sound that lasts as long.
class Event_PlaySoundFX : public LevelEventOf<EventData_PlaySoundFX> {
public:
    void UpdateMe() override;

private:
    void Begin() override;
    void GiveBack() override { EndBackground(); }
    void PlaySound();
    void EndBackground();

    Ref<SceneObject> sourceObj;
    SoundInstanceRef soundFx, bgSfx;
    float delay = 0;                    // seconds left
};

} // namespace Vask
