/*
 * Tests the music of levels, first from their records and then in a running game. Two tests go
 * through the LevelData items: one collects the bundles that a level's snippet events ask for and
 * measures their pieces, the other counts how long a theme repeats from level to level. The other
 * two send events as text, let time pass, and check the players that SnippetsHandler holds.
 */
#include "audio/SnippetsHandler.h"
#include "content/AssetBundleManager.h"
#include "database/events/EventData_Sound.h"
#include "database/levels/LevelData.h"
#include "engine/base/Files.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlaylistController.h"
#include "engine/text/Utf.h"
#include "support/game/BattleTest.h"

#include <map>
#include <set>

using namespace Vask;

namespace {

using LevelMusicTest = BattleTest;

/// Returns the name of the bundle with the pieces of music that the level plays for this type of scene.
std::string BundleOf(const LevelData& level, SnippetTypes type) {
    // The type's value is the index into this table, so the rows must keep the order of
    // SnippetTypes, and a new type needs a row here.
    const struct { const SnippetPoolData& pool; const char* kind; } pools[] = {
        {level.gameplayPoolData, "gameplay_"}, {level.cQuietPoolData, "cutscenequiet_"}, {level.cActionPoolData, "cutsceneaction_"},
        {level.gameplayPool2Data, "gameplay_"}, {level.cQuietPool2Data, "cutscenequiet_"}, {level.cActionPool2Data, "cutsceneaction_"}};
    const auto& [pool, kind] = pools[std::size_t(type)];
    return std::string("basegame_snippets_") + kind + engine::ToLower(engine::PathName(pool.path));
}

TEST_F(LevelMusicTest, NoPieceComesTwiceRunningAndAllOfThemLastTwoMinutes) {
    Open();
    int levelsWithMusic = 0;
    for (const LevelData* level : Database::FindItems<LevelData>()) {
        std::set<std::string> pools;
        for (const LevelBlockData& block : level->blocks)
            for (const LevelBlockElement& element : block.elements) {
                // Both an element without an event and an event of another class end up as null,
                // which the check below skips.
                const auto* event = element.event ? dynamic_cast<const EventData_Snippets*>(element.event->eventData.get()) : nullptr;
                using enum SnippetsCommands;
                // These three commands do not count as a request for a pool. The set holds a
                // bundle once, however many events name it, so its length is not added twice.
                if (event && event->command != OUTRO && event->command != ONLY_INTRO && event->command != END)
                    pools.insert(BundleOf(*level, event->snippetType));
            }
        if (pools.empty()) continue;
        levelsWithMusic++;
        float seconds = 0;
        for (const std::string& pool : pools) {
            const auto pieces = AssetBundleManager::Instance()->LoadAllAssets<engine::AudioClip>(pool);
            // Each piece counts without the fading time: three pieces of 45 seconds with a fade of
            // 5 give 120, which is just enough.
            for (const engine::AudioClip* piece : pieces) seconds += piece->Length() - level->gameplayPoolData.fadingTime;
            // With a single piece, the pool could only repeat it.
            EXPECT_GE(pieces.size(), 2u) << level->DBItemName << ": " << pool;
        }
        EXPECT_GE(seconds, 120) << level->DBItemName;
    }
    // The checks above are skipped for levels without music, so the test would pass on a database
    // in which no events were found.
    EXPECT_GT(levelsWithMusic, 50);
}

TEST_F(LevelMusicTest, NoThemeFillsMoreThanThreeLevelsRunning) {
    Open();
    std::map<std::string, std::string> themes;      // by the names of the levels, which sort in the order of play
    for (const LevelData* level : Database::FindItems<LevelData>())
        if (level->DBItemName.starts_with("LEVEL_A")) themes[level->DBItemName] = level->gameplayPoolData.path;
    std::string last;
    int running = 0;
    for (const auto& [level, theme] : themes) {
        // Four levels with the same theme count 1, 2, 3, 4, and the fourth fails. A different
        // theme starts again at 1.
        running = theme == last ? running + 1 : 1;
        EXPECT_LE(running, 3) << level << ": " << theme;
        last = theme;
    }
}

TEST_F(LevelMusicTest, ABridgeLiesOverAChangeInEveryLevelOfASession) {
    Open({.level = "LEVEL_ALLIES_01_01"});
    for (int level = 0; level < 3; ++level) {
        SCOPED_TRACE(level);
        // Open has already begun the first level. The later rounds check that the bridge still
        // plays after a restart.
        if (level > 0) BeginAgain();
        RunEvent("EventData_Snippets: {command: SWITCH_TRANSITION, snippetType: CS_QUIET}");
        Step();
        const Ref between = SnippetsHandler::Instance()->interruptPlayer;
        EXPECT_TRUE(between->IsPlaying());
        // Stops the test if there is no clip, because the next line reads its name.
        ASSERT_TRUE(between->clip);
        EXPECT_TRUE(between->clip->Name().starts_with("bridge")) << between->clip->Name();
    }
}

TEST_F(LevelMusicTest, TheSongOfTheCreditsFadesAndDoesNotOutliveThem) {
    Open();
    Leave();
    BeginAgain();
    RunEvent("EventData_ChangePlaylist: {playlists: [MainMenuLoop]}");
    StepSeconds(1);
    const Ref song = SnippetsHandler::Instance()->snippetPlaylistController;
    EXPECT_EQ(song->CurrentState(), engine::PlaylistController::State::Playing);
    RunEvent("EventData_VolumeAdjust: {adjustSnippetVolume: true, snippetVolume: 0, snippetFadingTime: 1}");
    // Half of the one-second fade, so the volume should be halfway down: -40 is the middle between
    // 0 and -80.
    StepSeconds(0.5f);
    EXPECT_NEAR(song->output->Value(engine::MixerKnob::Volume), -40, 2);
    Leave();
    EXPECT_EQ(song->CurrentState(), engine::PlaylistController::State::Stopped);
    // The faded volume must be undone as well, or it would carry over to what plays next on this
    // output.
    EXPECT_EQ(song->output->Value(engine::MixerKnob::Volume), 0);
}

} // namespace
