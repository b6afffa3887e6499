#include "database/events/EventData_Sound.h"
#include "database/levels/LevelData.h"
#include "engine/sound/AudioClip.h"
#include "engine/text/Utf.h"
#include "support/game/BattleTest.h"

#include <set>

using namespace Vask;

namespace {

using LevelMusicTest = BattleTest;

/// The names of the pieces in a pool begin like this.
std::string BeginningOf(const LevelData& level, SnippetTypes type) {
    const struct { const SnippetPoolData& pool; const char* kind; } pools[] = {
        {level.gameplayPoolData, "_gameplay_"}, {level.cQuietPoolData, "_quiet_"}, {level.cActionPoolData, "_action_"},
        {level.gameplayPool2Data, "_gameplay_"}, {level.cQuietPool2Data, "_quiet_"}, {level.cActionPool2Data, "_action_"}};
    const auto& [pool, kind] = pools[std::size_t(type)];
    return engine::ToLower(engine::PathName(pool.path)) + kind;
}

TEST_F(LevelMusicTest, NoPieceComesTwiceRunningAndAllOfThemLastTwoMinutes) {
    OpenContent();
    int levelsWithMusic = 0;
    for (const LevelData* level : Database::FindItems<LevelData>()) {
        std::set<std::string> pools;
        for (const LevelBlockData& block : level->blocks)
            for (const LevelBlockElement& element : block.elements) {
                const auto* event = element.event ? dynamic_cast<const EventData_Snippets*>(element.event->eventData.get()) : nullptr;
                using enum SnippetsCommands;
                if (event && event->command != OUTRO && event->command != ONLY_INTRO && event->command != END)
                    pools.insert(BeginningOf(*level, event->snippetType));
            }
        if (pools.empty()) continue;
        levelsWithMusic++;
        float seconds = 0;
        for (const std::string& pool : pools) {
            int pieces = 0;
            for (const engine::AudioClip* clip : engine::AudioClip::All()) {
                if (!clip->Name().starts_with(pool)) continue;
                pieces++;
                seconds += clip->Length() - level->gameplayPoolData.fadingTime;
            }
            EXPECT_GE(pieces, 2) << level->DBItemName << ": " << pool;
        }
        EXPECT_GE(seconds, 120) << level->DBItemName;
    }
    EXPECT_GT(levelsWithMusic, 50);
}

} // namespace
