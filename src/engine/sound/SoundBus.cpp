/*
 * Enters the addresses of a desk's buses in the SoundRegister and removes them at teardown, so
 * `buses` must not grow or move in between.
 */
#include "engine/sound/SoundBus.h"

#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundRegister.h"

namespace engine {

FIELDS(SoundBus, void, name, output, volume, restTime)
FIELDS(SoundDesk, Component, buses)

void SoundDesk::OnCreate() {
    for (SoundBus& bus : buses) SoundRegister::Get().buses.push_back(&bus);
}

void SoundDesk::OnTeardown() {
    for (const SoundBus& bus : buses) std::erase(SoundRegister::Get().buses, &bus);
}

} // namespace engine
