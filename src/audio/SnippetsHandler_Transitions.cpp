/*
 * Fills a level's music pools with clips from the bundles of the installed DLCs, and moves the
 * music from one pool to another. InitializeAsync has to come first: it stops the old music,
 * empties the pools and refills them in steps that `setupCounter` counts. A change either calls
 * PlayNewSnippets directly or runs as a routine that fades the old music and then starts the new
 * pool. These routines share `volumeFaderDelayedTransition`, which must be back at 1 before new
 * music starts.
 */
#include "audio/SnippetsHandler.h"

#include "audio/AudioMixerGroupSwapper.h"
#include "content/AssetBundleManager.h"
#include "content/DLCUtil.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/object/Scene.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Utf.h"
#include "story/cutscenes/SkipHandler.h"

#include <algorithm>

namespace Vask {

// Seconds.
static constexpr float introOverlap = 2;
static constexpr float coverOverlap = 2;
static constexpr float fadeDuration = 1;

// ---- loading

// Says for each of SnippetTypes which bundle has the pool's clips. Its name is the DLC, `bundle` and the pool's path without
// `folder`: the clips of "Snippets/Gameplay/Sky_Chase" are in "basegame_snippets_gameplay_sky_chase".
static constexpr struct {
    const char* bundle;
    const char* folder;
} poolKinds[] = {
    {"snippets_gameplay_", "Snippets/Gameplay/"},
    {"snippets_cutscenequiet_", "Snippets/CutsceneQuiet/"},
    {"snippets_cutsceneaction_", "Snippets/CutsceneAction/"},
    {"snippets_gameplay_", "Snippets/Gameplay/"},
    {"snippets_cutscenequiet_", "Snippets/CutsceneQuiet/"},
    {"snippets_cutsceneaction_", "Snippets/CutsceneAction/"},
    {"snippets_stings_", "Snippets/Stings/"},
};

// Without this, LoadPool would not find `folder` in a path with backslashes and would keep it in
// the bundle's name.
static std::string WithSlashes(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

// Returns every installed bundle with this ending, such as "basegame_snippets_intros", and the DLC that it belongs to.
static std::vector<std::pair<DLC, std::string>> BundlesOf(std::string_view bundleEnd) {
    std::vector<std::pair<DLC, std::string>> found;
    Ref bundles = AssetBundleManager::Instance();
    for (DLC dlc : DLCUtil::DLCs(true)) {
        const std::string name = engine::ToLower(DLCUtil::DLCName(dlc)) + "_" + std::string(bundleEnd);
        // Without a bundle manager the list stays empty, so the loops in LoadAll and LoadClip,
        // which use the manager unchecked, do not run.
        if (bundles && DLCUtil::IsDLCInstalled(dlc) && bundles->AssetBundleExists(name)) found.emplace_back(dlc, name);
    }
    return found;
}

Routine SnippetsHandler::InitializeAsync(Ref<LevelData> levelData) {
    if (object->Scene() != &engine::Scene::Kept()) engine::KeepAcrossScenes(object);
    StopNow(true, true, false);
    setupCounter = 0;
    hasBeenPaused = false;
    readyToStartNewSnippet = true;
    newSnippetList.clear();
    currentSnippetList.clear();
    for (Pool& pool : pools) pool = {};
    for (const auto& player : {snippetPlayerA, snippetPlayerB, interruptPlayer}) {
        if (!player) continue;
        if (snippetsMixer) player->output = snippetsMixer;
        player->volume = 1;
    }
    const LevelData& level = *levelData;
    fadeOutSoundsAtSkip = level.fadeOutSoundsAtSkip;

    // LoadAll appends, so the clips of an earlier call would otherwise stay in the list.
    maskingClips.clear();
    co_await LoadAll("snippets_transitions", &maskingClips);
    co_await LoadClip("snippets_intros", WithSlashes(level.introName), &introClip);
    co_await LoadClip("snippets_outros", WithSlashes(level.outroName), &outroClip);

    co_await LoadPool(SnippetTypes::GAMEPLAY, level.gameplayPoolData);
    if (level.useGameplayPool2Data) co_await LoadPool(SnippetTypes::GAMEPLAY_2, level.gameplayPool2Data);
    // 1 says that the gameplay pools are done, 2 that the CS_ACTION pools are, too, and 3 that
    // everything is.
    setupCounter = 1;
    co_await LoadPool(SnippetTypes::CS_ACTION, level.cActionPoolData);
    if (level.useCActionPool2Data) co_await LoadPool(SnippetTypes::CS_ACTION_2, level.cActionPool2Data);
    setupCounter = 2;
    co_await LoadPool(SnippetTypes::CS_QUIET, level.cQuietPoolData);
    if (level.useCQuietPool2Data) co_await LoadPool(SnippetTypes::CS_QUIET_2, level.cQuietPool2Data);
    if (level.useStings) co_await LoadPool(SnippetTypes::STING, level.stingsData);
    for (const Pool& pool : pools)
        for (const Ref<engine::AudioClip>& clip : pool.clips) clip->LoadData();
    setupCounter = 3;
    if (const auto* swapper = object->Get<AudioMixerGroupSwapper>()) swapper->ChangeMixerChannel();
}

Routine SnippetsHandler::LoadPool(SnippetTypes type, SnippetPoolData data) {
    // The type's value is the row, so the table must keep the order of SnippetTypes.
    const auto& kind = poolKinds[std::size_t(type)];
    std::string name = WithSlashes(std::move(data.path));
    // Has to run before the name is put into lower case, because `folder` has capitals.
    for (std::size_t at; (at = name.find(kind.folder)) != std::string::npos;) name.erase(at, std::string_view(kind.folder).size());
    Pool& pool = pools[std::size_t(type)];
    pool.fadingTime = data.fadingTime;
    if (name.empty()) co_return;
    co_await LoadAll(kind.bundle + engine::ToLower(name), &pool.clips);
}

Routine SnippetsHandler::LoadAll(std::string bundleEnd, Snippets* clips) {
    // A pool collects the clips of every installed DLC with such a bundle. `clips` must outlive
    // the routine, which writes to it after each wait.
    for (const auto& [dlc, bundle] : BundlesOf(bundleEnd)) {
        const auto loading = AssetBundleManager::Instance()->LoadAllAssetsAsync<engine::AudioClip>(bundle);
        co_await loading->Coroutine();
        clips->insert(clips->end(), loading->Result.begin(), loading->Result.end());
    }
}

Routine SnippetsHandler::LoadClip(std::string bundleEnd, std::string clipPath, Ref<engine::AudioClip>* clip) {
    *clip = nullptr;
    if (clipPath.empty()) co_return;
    if (!clipPath.ends_with(".wav")) clipPath += ".wav";
    // Unlike LoadAll, this ends with the first DLC that has the clip; later bundles are not asked.
    for (const auto& [dlc, bundle] : BundlesOf(bundleEnd)) {
        const std::string path = DLCUtil::DLCAssetPath(dlc) + "/" + clipPath;
        const auto loading = AssetBundleManager::Instance()->LoadAssetAsync<engine::AudioClip>(bundle, path);
        co_await loading->Coroutine();
        *clip = loading->Result;
        if (*clip) break;
    }
    if (*clip) (*clip)->LoadData();
}

// ---- from one pool to another

engine::AudioClip* SnippetsHandler::AnyOf(const Snippets& clips) {
    // Null means that there is no cover: the callers then change the music without one.
    return clips.empty() ? nullptr : clips[std::size_t(engine::Random::Looks().Int(0, int(clips.size())))].Get();
}

void SnippetsHandler::SnippetExchangeWithBeat(SnippetTypes type, bool useMaskingEffect) {
    if (engine::AudioClip* cover = useMaskingEffect ? AnyOf(maskingClips) : nullptr) PlayIndependentSoundNow(cover);
    PlayNewSnippets(type);
}

void SnippetsHandler::SnippetsDelayedTransition(SnippetTypes type, bool useMaskingClip, int startIndex) {
    Start(ChangeUnder(useMaskingClip ? AnyOf(maskingClips) : nullptr, type, startIndex, true));
}

// The sting covers the change and, because of the `false`, is not cut short by a skip. In a level
// without stings, the old music still fades before the new pool starts.
void SnippetsHandler::SnippetsStingTransition(SnippetTypes type) {
    Start(ChangeUnder(AnyOf(pools[std::size_t(SnippetTypes::STING)].clips), type, -1, false));
}

void SnippetsHandler::SnippetsHardCut(SnippetTypes type) {
    StopNow(true, true, false);
    PlayNewSnippets(type);
}

// Returns whether a transition may end early. Some levels allow this while a cutscene is skipped.
bool SnippetsHandler::MayCutShort() const {
    return fadeOutSoundsAtSkip && SkipHandler::IsSkippingActive(true);
}

Routine SnippetsHandler::PlayIntro(SnippetTypes type) {
    if (!introClip) {
        PlayNewSnippets(type);
        co_return;
    }
    PlayIntroOnly();
    // An intro of 10 seconds delays the pool by 8 seconds less `startLag`, so that both overlap.
    // For an intro of 2 seconds or less, the pool starts at once.
    for (float left = introClip->Length() - introOverlap - startLag; left > 0 && !MayCutShort(); co_await NextFrame())
        left -= VaskTime::generalUINoSkipTimeInfo.deltaTime;
    PlayNewSnippets(type);
}

// Fades the old music while `cover` plays, and starts the new pool shortly before the cover ends.
// `time` runs on through both loops, so the fade is part of the wait: under a cover of 6 seconds,
// the old music is gone after 1 second and the new pool follows 4 seconds less `startLag` after
// the beginning. Without a cover, it follows right after the fade.
Routine SnippetsHandler::ChangeUnder(engine::AudioClip* cover, SnippetTypes type, int startIndex, bool mayCutCoverShort) {
    const float wait = cover ? cover->Length() - coverOverlap - startLag : 0;
    if (cover) PlayIndependentSoundNow(cover);
    float time = 0;
    for (; time < fadeDuration && !MayCutShort(); co_await NextFrame()) {
        time += VaskTime::generalUINoSkipTimeInfo.deltaTime;
        volumeFaderDelayedTransition = engine::Clamp01(1 - time);
    }
    // The order matters: with the fader back at 1 first, the old music would return to full
    // volume. The reset is also needed after a skip, which can leave the fade half done.
    StopNow(false, false, false);
    volumeFaderDelayedTransition = 1;
    for (; time < wait && !(mayCutCoverShort && MayCutShort()); co_await NextFrame()) time += VaskTime::generalUINoSkipTimeInfo.deltaTime;
    StartPool(type, startIndex);
}

void SnippetsHandler::StartPool(SnippetTypes type, int startIndex) {
    // -1 leaves the choice of clips to PlayNewSnippets. Any other index asks for that one clip,
    // and nothing starts if the pool does not have it.
    if (startIndex == -1) {
        PlayNewSnippets(type);
        return;
    }
    const Snippets& clips = pools[std::size_t(type)].clips;
    if (startIndex >= 0 && startIndex < int(clips.size())) PlayNewSnippets(type, {clips[std::size_t(startIndex)]});
}

// ---- ending the music

void SnippetsHandler::TransitionToOutro(bool endAllRunningCoroutines) {
    // Has to come before Start, or it would end the new fade as well. A ChangeUnder that keeps
    // running would write to the same fader and start its pool after the end.
    if (endAllRunningCoroutines) StopAll();
    Start(FadeToEnd(true));
}

void SnippetsHandler::TransitionToEnd(bool endAllRunningCoroutines) {
    if (endAllRunningCoroutines) StopAll();
    Start(FadeToEnd(false));
}

// The outro begins together with the fade, so it sounds over the old music. Unlike ChangeUnder,
// this fade takes its full second even during a skip.
Routine SnippetsHandler::FadeToEnd(bool playOutro) {
    if (playOutro) PlayOutro();
    for (float time = 0; time < fadeDuration; co_await NextFrame()) {
        time += VaskTime::generalUINoSkipTimeInfo.deltaTime;
        volumeFaderDelayedTransition = engine::Clamp01(1 - time);
    }
    StopNow(false, false, false);
    volumeFaderDelayedTransition = 1;
}

} // namespace Vask
