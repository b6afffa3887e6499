/*
 * Requests the data of all clips that are not loaded yet, then polls them once per frame and
 * publishes the progress.
 */
#include "audio/SfxBackgroundLoader.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

namespace Vask {

using engine::AudioClip;

FIELDS(SfxBackgroundLoader, Component)

// A clip that cannot be loaded counts as done.
static bool IsDone(const Ref<AudioClip>& clip) {
    return !clip || clip->State() == AudioClip::LoadState::Loaded || clip->State() == AudioClip::LoadState::Failed;
}

int SfxBackgroundLoader::StartCounting() {
    AllClipsLoaded = false;
    Progress = 0;
    std::vector<Ref<AudioClip>> clips;
    const auto sources = object->GetAllInChildren<engine::AudioSource>(engine::WithInactive);
    for (const engine::AudioSource* source : sources) {
        // Clips that are done are left out of the progress, though their sources still count in
        // the returned number.
        if (IsDone(source->clip)) continue;
        source->clip->LoadData();
        clips.push_back(source->clip);
    }
    Start(LoadAllSounds(std::move(clips)));
    return int(sources.size());
}

Routine SfxBackgroundLoader::LoadAllSounds(std::vector<Ref<AudioClip>> clips) {
    // With no clips the loop is never entered, which also avoids dividing by zero. With one of
    // four clips left, Progress is 0.75.
    for (const std::size_t total = clips.size(); !clips.empty(); co_await NextFrame()) {
        std::erase_if(clips, IsDone);
        Progress = float(total - clips.size()) / float(total);
    }
    Progress = 1;
    AllClipsLoaded = true;
}

} // namespace Vask
