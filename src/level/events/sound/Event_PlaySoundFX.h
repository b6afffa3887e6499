#pragma once

#include "audio/SoundInstance.h"
#include "database/events/EventData_Sound.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Plays a sound at a unit or an object, now or after a delay. A second sound can play in the background, until the first one
/// has ended.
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
    float delay = 0;                    // seconds until the sound starts
};

} // namespace Vask
