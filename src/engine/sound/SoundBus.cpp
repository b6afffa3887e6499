#include "engine/sound/SoundBus.h"

#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundRegister.h"

namespace engine {

FIELDS(SoundBus, void, name, output, volume)
FIELDS(SoundDesk, Component, buses)

void SoundDesk::OnCreate() {
    for (SoundBus& bus : buses) SoundRegister::Get().buses.push_back(&bus);
}

void SoundDesk::OnTeardown() {
    std::erase_if(SoundRegister::Get().buses, [this](const SoundBus* bus) { return bus >= buses.data() && bus < buses.data() + buses.size(); });
}

} // namespace engine
