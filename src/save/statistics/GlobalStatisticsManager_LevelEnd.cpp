/*
 * Turns a won level into lasting progress: miles, the level's save data, campaign totals and
 * achievements. RegisterLevelEnd adds the miles and passes on to FinishLevel, which can also be
 * called alone. FinishLevel updates the save data of the level first, because the totals and
 * campaign achievements are then counted anew from that data. m_CurCampaignFaction and
 * m_CurLevelID choose what is written, so they must still name the won level. The campaign counts
 * share one loop, which takes a test such as IsFinished.
 */
#include "save/statistics/GlobalStatisticsManager.h"

#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/RunStatisticsManager.h"

#include <algorithm>

namespace Vask {

static constexpr int levelsPerChapter = 5;

void GlobalStatisticsManager::RegisterLevelEnd() {
    Initialize(false);
    Ref game = GameController::Instance();
    // The cast drops the fraction, so 2999 adds 2. Without run statistics no miles are added, but
    // the level is still finished.
    if (game && game->runStatisticsManager) RegisterFlownMiles(std::uint64_t(game->runStatisticsManager->m_FlownMiles / 1000));
    FinishLevel();
}

void GlobalStatisticsManager::FinishLevel() {
    Ref user = UserProfile::Instance();
    // AwardAchievements relies on this check, as it uses the user without testing it again.
    if (!user || !user->selectedProfile) return;
    if (CampaignSaveData* campaign = user->GetCampaignSaveData(m_CurCampaignFaction)) campaign->lastPlayedLevelID = m_CurLevelID;
    if (LevelSaveData* level = user->GetLevelSaveData(m_CurLevelID)) {
        Ref game = GameController::Instance();
        const Ref<Mission> mission = game && game->missionManager ? game->missionManager->currentMission : nullptr;
        // Only ever set here, so a later win without the objective does not take it away.
        if (mission && mission->state == MissionState::Succeeded) level->missionObjectiveSolved = true;
        level->SetHighestDifficulty(user->selectedProfile->mSelectedGameDifficulty());
    }
    // After the last level there is no next one, and nothing is unlocked.
    if (LevelSaveData* next = user->GetLevelSaveData(m_CurLevelID, 1)) next->SetUnlocked(true);
    CountFinishedLevels();
    AwardAchievements();
}

// ---- achievements for a whole campaign

namespace {

using Levels = std::vector<LevelSaveData>;
using Test = bool (*)(const LevelSaveData&);

bool IsFinished(const LevelSaveData& level) { return level.curHighestDifficulty != GameDifficulty::NONE; }
// Depends on the order of GameDifficulty: NONE must not rank above EASY, or levels never won would
// pass.
bool IsHardEnough(const LevelSaveData& level) { return level.curHighestDifficulty > GameDifficulty::EASY; }
bool IsSolved(const LevelSaveData& level) { return level.missionObjectiveSolved; }

/// Counts the levels that pass a test, except prologue and outro.
int CountLevels(const Levels& levels, const CampaignData* campaign, Test test) {
    return int(std::ranges::count_if(levels, [&](const LevelSaveData& level) {
        // Without a campaign record, prologue and outro cannot be recognised and count like other
        // levels.
        const bool isFrame = campaign && (campaign->prologueLevelID == level.levelIdentity || campaign->outroLevelID == level.levelIdentity);
        return !isFrame && test(level);
    }));
}

void AwardCampaign(AchievementManager& achievements, const char* achievement, const Levels& levels, const CampaignData* campaign, Test test) {
    achievements.SetProgress(achievement, CountLevels(levels, campaign, test));
    // Only needed if the campaign has too few levels for all steps of the achievement. Otherwise the progress unlocks it.
    if (std::ranges::all_of(levels, test)) achievements.UnlockAchievement(achievement);
}

/// Unlocks achievements for winning certain levels. Some count only without damage, without an alarm, or if no enemy escapes.
void AwardLevel(AchievementManager& achievements) {
    Ref game = GameController::Instance();
    // Must come before the table, whose entries read the flags of the game while it is built.
    if (!game || !game->currentLevelData) return;
    const struct {
        int chapter, level;
        const char* achievement;
        bool isEarned;
    } rewards[] = {
        {4, 5, "com.norvi.vask2.stelmarx", true},
        {5, 5, "com.norvi.vask2.freedomfighters", true},
        {3, 1, "com.norvi.vask2.nopanic", game->AvmNoPanicProgress},
        {1, 4, "com.norvi.vask2.noscratches", game->AvmNoScratchesProgress},
        {5, 4, "com.norvi.vask2.nomercy", game->AvmNoMercyProgress},
    };
    // Winning 3-1 unlocks its achievement only if AvmNoPanicProgress is set; 4-5 needs nothing but
    // the win.
    for (const auto& reward : rewards)
        if (reward.isEarned && reward.chapter == game->currentLevelData->chapterNumber && reward.level == game->currentLevelData->levelNumber)
            achievements.UnlockAchievement(reward.achievement);
}

/// Counts wins on the highest difficulty, in both campaigns, of the levels with a boss: the fifth of every chapter, and 5-3.
void AwardNightmare(AchievementManager& achievements, const UserProfile& user) {
    int wanted = 0, won = 0;
    for (CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        const CampaignSaveData* campaign = user.GetCampaignSaveData(side);
        if (!campaign) continue;
        for (const LevelSaveData& level : campaign->levelSaveData) {
            // Lets 2-5 and 5-3 through, but skips 4-3.
            if (level.levelEpisode != 5 && !(level.levelChapter == 5 && level.levelEpisode == 3)) continue;
            ++wanted;
            if (level.curHighestDifficulty == GameDifficulty::HARD) ++won;
        }
    }
    achievements.SetProgress("com.norvi.vask2.vasknightmare", won);
    if (won == wanted) achievements.UnlockAchievement("com.norvi.vask2.vasknightmare");
}

} // namespace

// Returns null while the database or its global data is missing; CountLevels accepts that.
static const CampaignData* RecordOf(CampaignFaction side) {
    Ref database = DatabaseLoadingHelper::Instance();
    const GlobalData* global = database ? database->GetGlobalData() : nullptr;
    return global ? global->GetCampaignData(side) : nullptr;
}

void GlobalStatisticsManager::CountFinishedLevels() {
    Ref user = UserProfile::Instance();
    const CampaignSaveData* saved = user && user->selectedProfile ? user->GetCampaignSaveData(m_CurCampaignFaction) : nullptr;
    if (!saved) return;
    const int finished = CountLevels(saved->levelSaveData, RecordOf(m_CurCampaignFaction), IsFinished);
    StatisticsData& statistics = GlobalStatisticsData();
    // Assigned, not added, so winning a level again does not count it twice. The session's
    // statistics stay unchanged.
    statistics.LevelsFinishedByCampaign[m_CurCampaignFaction] = finished;
    // Whole division: 14 finished levels give 2 chapters, whichever chapters they belong to.
    statistics.ChaptersFinishedByCampaign[m_CurCampaignFaction] = finished / levelsPerChapter;
}

void GlobalStatisticsManager::AwardAchievements() {
    Ref user = UserProfile::Instance();
    Ref achievements = AchievementManager::Instance();
    const CampaignSaveData* saved = user->GetCampaignSaveData(m_CurCampaignFaction);
    if (!saved || !achievements) return;
    const Levels& levels = saved->levelSaveData;
    const CampaignData* campaign = RecordOf(m_CurCampaignFaction);
    // The table in AwardLevel knows chapter and level numbers but no side, so an axis level with
    // the same numbers would match as well.
    if (m_CurCampaignFaction == CampaignFaction::ALLIES) {
        AwardCampaign(*achievements, "com.norvi.vask2.warveteran", levels, campaign, IsHardEnough);
        AwardCampaign(*achievements, "com.norvi.vask2.generalsslave", levels, campaign, IsSolved);
        AwardLevel(*achievements);
    } else {
        achievements->SetProgress("com.norvi.vask2.irongeneral", CountLevels(levels, campaign, IsFinished));
    }
    // Runs for both sides, because a win in either campaign can raise this count.
    AwardNightmare(*achievements, *user);
}

} // namespace Vask
