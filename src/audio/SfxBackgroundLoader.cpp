#include "audio/SfxBackgroundLoader.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

namespace Vask {

using engine::AudioClip;

FIELDS(SfxBackgroundLoader, Component)

static std::vector<Ref<AudioClip>> ClipsBelow(const SceneObject& object) {
    std::vector<Ref<AudioClip>> clips;
    for (const engine::AudioSource* source : object.GetAllInChildren<engine::AudioSource>(engine::WithInactive))
        if (source->clip) clips.push_back(source->clip);
    return clips;
}

int SfxBackgroundLoader::StartCounting() {
    AllClipsLoaded = false;
    Progress = 0;
    Start(LoadClips());
    return int(ClipsBelow(*object).size());
}

Routine SfxBackgroundLoader::LoadClips() {
    const std::vector<Ref<AudioClip>> clips = ClipsBelow(*object);
    for (std::size_t i = 0; i < clips.size(); ++i) {
        if (clips[i]) clips[i]->LoadData();
        while (clips[i] && clips[i]->State() == AudioClip::LoadState::Loading) co_await NextFrame();
        Progress = float(i + 1) / float(clips.size());
    }
    AllClipsLoaded = true;
}

} // namespace Vask
