/*
 * Finds the object that a sound should come from, then plays the sound there, at once or after a
 * countdown in UpdateMe. The source is looked up once, when the event begins, so a delayed sound
 * still uses the object chosen then. The event counts as finished as soon as the sound starts,
 * while UpdateMe goes on watching the main sound and ends the background sound after it.
 */
#include "level/events/sound/Event_PlaySoundFX.h"

#include "audio/SnippetsHandler.h"
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_AirRace.h"
#include "missions/kinds/Mission_Defense.h"
#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundManager.h"

namespace Vask {

FIELDS(Event_PlaySoundFX, LevelEvent)

namespace {

// Turns a null component into a null object, so that lookups can be passed on unchecked. PlaySound
// then plays nothing.
SceneObject* ObjectOf(const Component* component) { return component ? component->object : nullptr; }

SceneObject* BossObject() {
    Ref bosses = BossPreloader::Instance();
    return bosses ? bosses->GetBossForFocus() : nullptr;
}

SceneObject* MissionObject(const GameController& game) {
    const Mission* mission = game.missionManager ? game.missionManager->currentMission.Get() : nullptr;
    if (!mission) return nullptr;
    const Aircraft* fosterling = (*Mission_Defense::fosterling).Get();
    switch (mission->missionType) {
        case MissionType::AceFight: return BossObject();
        case MissionType::AirRace: return ObjectOf((*Mission_AirRace::enemy).Get());
        // An aircraft that is dead or gone gives no source, even though the pointer to it is still
        // set.
        case MissionType::Defense: return fosterling && !fosterling->alreadyDeadOrGone ? fosterling->object : nullptr;
        default: return nullptr;
    }
}

// Goes through the whole list without stopping at a match, so of several objects with the same
// name the one added furthest back in the list wins.
SceneObject* LastSkyObject(const LevelBackgroundManager& background, std::string_view name) {
    SceneObject* last = nullptr;
    for (const Ref<SceneObject>& one : background.activeSkyObjects)
        if (one && one->name == name) last = one.Get();
    return last;
}

SceneObject* ActorAnchor(const CutsceneHandler* cutscene, int actorID) {
    // Actor IDs count from 1, so ID 1 gives index 0. ID 0 gives -1, which becomes the largest
    // size_t, so the one check against the size rejects it too.
    const auto index = std::size_t(actorID - 1);
    return cutscene && index < cutscene->cutsceneActors.size() ? cutscene->cutsceneActors[index].actorAnchorTransform.Get() : nullptr;
}

SceneObject* FindSoundSource(const EventData_PlaySoundFX& record) {
    const GameController& game = *GameController::Instance();
    switch (record.soundSource) {
        case FocusObjectType::MAP_OBJ: return ObjectOf(game.levelBackgroundManager->GetCamFocusGameplayObject(record.focusObjectName));
        case FocusObjectType::SKY_OBJ: return LastSkyObject(*game.levelBackgroundManager, record.skyObjectName);
        case FocusObjectType::CUTSCENE_OBJ: return ActorAnchor(game.currentCutsceneHandler.Get(), record.actorID);
        case FocusObjectType::PLAYER: {
            const std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetActivePlayerAircrafts();
            return players.empty() ? nullptr : players.front()->object;
        }
        case FocusObjectType::WINGMAN: return ObjectOf(WingmanManager::Instance()->GetWingman(record.wingmanName, false));
        case FocusObjectType::BOSS: return BossObject();
        case FocusObjectType::BATTLE_AREA: return ObjectOf(game.audioListener.Get());
        case FocusObjectType::SPAWN: return ObjectOf(game.activeBattleParticipants->lastAddedAircraft.Get());
        case FocusObjectType::MISSION_OBJ: return MissionObject(game);
        default: return nullptr;
    }
}

} // namespace

void Event_PlaySoundFX::Begin() {
    sourceObj = FindSoundSource(*record);
    delay = record->soundOffset;
    // With an offset of 0 or less, UpdateMe never counts down, so the sound is not started a
    // second time.
    if (delay <= 0) PlaySound();
    if (Ref music = SnippetsHandler::Instance(); music && record->stopMusic) music->FadeOutPlayer();
}

void Event_PlaySoundFX::PlaySound() {
    // Comes before the check of the source, so that the event finishes even if there is nothing to
    // play the sound at.
    OnEventFinished(0);
    if (!sourceObj) return;
    const Sounds::Options there{.source = sourceObj, .alwaysHearable = record->alwaysHearable};
    soundFx = Sounds::Play(record->soundLabel, there);
    if (soundFx && record->adjustVolume) soundFx->FadeToVolume(record->relativeFadingEndVolume, record->fadingTime);
    // Does not depend on the main sound. If that one failed to start, the next UpdateMe ends the
    // background sound again.
    if (record->useBgSfx) bgSfx = Sounds::Play(record->bgSfxLabel, there);
}

void Event_PlaySoundFX::UpdateMe() {
    LevelEvent::UpdateMe();
    if (eventActive && delay > 0) {
        // With a delay of 0.05 and frames of 0.02 seconds, the delay falls to 0.03, 0.01 and
        // -0.01, so the sound starts in the third frame.
        delay -= VaskTime::gameplayAndFX.deltaTime;
        if (delay <= 0) PlaySound();
        return;
    }
    // Must not be reached during the countdown, when soundFx is still null. Afterwards it holds in
    // every frame once the sound is over.
    if (!soundFx || !soundFx->IsStillPlaying()) EndBackground();
}

void Event_PlaySoundFX::EndBackground() {
    // Empties bgSfx first, so that the repeated calls from UpdateMe, and a later one from
    // GiveBack, end the sound only once.
    if (SoundInstanceRef background = std::exchange(bgSfx, nullptr)) background->EndSound(sourceObj.Get(), false, false);
}

} // namespace Vask
