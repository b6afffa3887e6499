#pragma once

#include "core/time/VaskTime.h"
#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Slows the battle for some seconds. The record says whether that slows the squad, too.
class Event_SlowMotion : public LevelEventOf<EventData_SlowMotion> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine Play();
    void PlaySound(SoundFxLabel sound) const;

    TimeScaleChangeTask gameplayAndFXTimeChange, playerTimeChange;
};

} // namespace Vask
