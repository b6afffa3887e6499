#pragma once

#include "engine/object/Ref.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

class AudioListener;
class PlaylistController;
class SoundBank;
class SoundBus;
class SoundGroup;

/// What the open scenes have for class Sound, the newest last. Of listeners, and of groups with one name, only the newest counts.
struct SoundRegister {
    std::vector<AudioListener*> listeners;
    std::vector<SoundBus*> buses;
    std::vector<Ref<PlaylistController>> controllers;
    std::vector<SoundBank*> banks;
    std::map<std::string, std::vector<SoundGroup*>, std::less<>> groups;

    static SoundRegister& Get();
};

} // namespace engine
