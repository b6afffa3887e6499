/*
 * Connects a label's sound names with the loaded sound groups, and plays them through instances
 * from SoundFxHandler's pool. Initialize has to run again when banks have changed, and Reset
 * notices groups that are gone. A played instance stays in `instances` until the handler collects
 * it or StopAllInstances drops it.
 */
#include "audio/SoundFx.h"

#include "audio/SoundFxHandler.h"
#include "core/types/SoundFxLabel.h"
#include "engine/content/Data.h"
#include "engine/object/Fields.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"

namespace Vask {

FIELDS(SoundFx, void, startFxName, loopFxName, endFxName, volumePercentage)
FIELDS(SoundFxEntry, void, soundFxLabel, soundFx)

const SoundFx::Phase SoundFx::phases[] = {
    {&SoundFx::startFxName, &SoundFx::startSoundGroup},
    {&SoundFx::loopFxName, &SoundFx::loopSoundGroup},
    {&SoundFx::endFxName, &SoundFx::endSoundGroup},
};

// Expands the short form of a row: the text "Boom" becomes a row with the label "Boom" and a sound
// whose `startFxName` is "Boom". Rows that are written out stay as they are.
void SoundFxEntry::PrepareSource(engine::Data& source, engine::FieldReader&) {
    if (!source.IsText()) return;
    engine::Data sound = engine::Data::Map{{"startFxName", source}};
    source = engine::Data::Map{{"soundFxLabel", source}, {"soundFx", std::move(sound)}};
}

// Looks up groups that were found before, too, because a level's bank may replace a sound that all levels share.
bool SoundFx::Initialize() {
    bool allFound = true;
    for (const Phase& phase : phases) {
        const std::string& name = this->*phase.name;
        if (name.empty()) continue;
        const Ref<engine::SoundGroup> newest = engine::Sound::FindGroup(name);
        // A replaced group counts as a new start, so the instances made for the old one are
        // dropped below.
        if (std::exchange(this->*phase.group, newest) != newest) isInitialized = false;
        // The loop goes on after a missing group, so that the other groups are still brought up to
        // date.
        allFound = allFound && newest;
    }
    if (allFound && !isInitialized) instances.clear();
    return isInitialized = allFound;
}

void SoundFx::Reset() {
    for (const Phase& phase : phases)
        if (!(this->*phase.name).empty() && !(this->*phase.group)) isInitialized = false;
}

SoundInstanceRef SoundFx::ForcePlay(SceneObject* source, bool follow, bool alwaysHearable) {
    if (!engine::Sound::IsReady()) return nullptr;
    instances.push_back(SoundFxHandler::GetEmptySoundInstance());
    instances.back()->Setup(*this, source, follow, alwaysHearable);
    return instances.back().get();
}

SoundInstanceRef SoundFx::ForcePlayWithAnchor(Vec3 position, bool alwaysHearable) {
    if (!engine::Sound::IsReady()) return nullptr;
    instances.push_back(SoundFxHandler::GetEmptySoundInstance());
    SoundInstance& instance = *instances.back();
    // The anchor has to be in place before Setup, which gets it as the source of the sound.
    instance.soundAnchor->SetPosition(position);
    instance.Setup(*this, instance.soundAnchor.Get(), false, alwaysHearable);
    return &instance;
}

void SoundFx::StopAllInstances() {
    for (const std::shared_ptr<SoundInstance>& instance : instances) instance->StopSoundNow();
    instances.clear();
}

} // namespace Vask
