/*
 * Redirects sounds to the groups of `realAudioMixer` by looking up the name of each current
 * output. `ChangeMixerChannel` walks through the outputs, and `GetNewAudioMixerGroup` finds the
 * replacement.
 */
#include "audio/AudioMixerGroupSwapper.h"

#include "audio/SnippetsHandler.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlaylistController.h"
#include "flow/game/GlobalController.h"

namespace Vask {

FIELDS(AudioMixerGroupSwapper, Component)

engine::MixerGroup* AudioMixerGroupSwapper::GetNewAudioMixerGroup(const engine::MixerGroup* mixerGroup) {
    Ref global = GlobalController::Instance();
    return mixerGroup && global && global->realAudioMixer ? global->realAudioMixer->FindGroup(mixerGroup->Name()) : nullptr;
}

void AudioMixerGroupSwapper::ChangeMixerChannel() const {
    const auto swap = [](Ref<engine::MixerGroup>& output) {
        // Without a match the output stays as it is, so a sound never loses its group here.
        if (engine::MixerGroup* real = GetNewAudioMixerGroup(output.Get())) output = real;
    };
    for (auto* playlist : object->GetAllInChildren<engine::PlaylistController>(engine::WithInactive)) swap(playlist->output);
    for (auto* source : object->GetAllInChildren<engine::AudioSource>(engine::WithInactive)) swap(source->output);
    // Unlike the two above, this looks only at the object itself, not at its children.
    if (auto* snippets = object->Get<SnippetsHandler>()) swap(snippets->snippetsMixer);
}

} // namespace Vask
