/*
 * Writes a level's texts, mission and records into the panel, and picks the sprite for a number of
 * stars. SetInfo joins two sources: the level's description from the database and the player's
 * saved state for it. It returns early for an unknown or a locked level, and otherwise leaves the
 * mission and the records to two helpers. Numbers that depend on the difficulty follow the one
 * selected in the profile.
 */
#include "frontend/screens/levels/LevelInfoPanel.h"

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuMotions.h"
#include "save/profile/SaveProfile.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(LevelInfoPanel, Component, m_LevelDesc, m_UnlockDesc, m_MissionTitle, m_MissionDescription, m_BonusMissionName, m_MissionReward,
       m_MissionRequirementsTitle, m_MissionRequirementsCount, m_BonusMissionIcon, m_BonusMissionFrame, m_SideMissionSuccessIndicator,
       m_HiddenCoinIndicator, m_ScoreIndicator, m_HiddenCoinFoundColor, m_MissionSolvedIconColor, m_MissionSolvedFrameColor, m_MissionIcons)
FIELDS(LevelStarSwapper, Component, m_StarImage, m_Star0, m_Star1, m_Star2, m_Star3)

static int AtChosenDifficulty(int easy, int normal, int hard) {
    switch (MainMenuController::Profile()->mSelectedGameDifficulty()) {
    case GameDifficulty::EASY: return easy;
    case GameDifficulty::NORMAL: return normal;
    case GameDifficulty::HARD: return hard;
    // With -1 the requirement also stays hidden, because ShowMission shows a count only above 0.
    default: return -1;
    }
}

bool LevelInfoPanel::SetInfo(const LevelSummary& level) {
    const LevelSaveData* saved = MainMenuController::Instance()->GetLevelSaveDataByGUID(level.DatabaseID);
    if (!saved) return false;
    if (!saved->isUnlocked) {
        // This only swaps the two groups. The texts of the level shown before stay in the hidden
        // one until an open level overwrites them.
        SetLockedInfo();
        return true;
    }
    m_LevelDesc->alpha = 1;
    m_UnlockDesc->alpha = 0;
    m_MissionTitle->text = Language::Get(level.LevelName);
    TextAdjustmentManager::Write(*m_MissionDescription, Language::Get(level.levelDescriptionMacro), true);
    ShowMission(level, saved->missionObjectiveSolved);
    ShowRecords(level, *saved);
    return true;
}

void LevelInfoPanel::SetLockedInfo() {
    m_LevelDesc->alpha = 0;
    m_UnlockDesc->alpha = 1;
}

void LevelInfoPanel::ShowMission(const LevelSummary& level, bool isSolved) {
    using enum DatabaseOrganizerMissionType;
    const int count = AtChosenDifficulty(level.MissionRequireCountEasy, level.MissionRequireCount, level.MissionRequireCountHard);
    m_BonusMissionName->text = Language::Get(level.MissionTypeNameMacro);
    m_MissionReward->text = engine::ToText(AtChosenDifficulty(level.MissionRewardEasy, level.MissionReward, level.MissionRewardHard), " x");
    m_MissionRequirementsTitle->text = Language::Get(level.MissionRequireMakro);
    m_MissionRequirementsCount->text = engine::ToText("x ", count);
    // An ace fight shows no count, even if the database has one.
    m_MissionRequirementsCount->object->SetActive(level.LevelMissionType != ACEFIGHT && count > 0);

    const auto kind = std::size_t(level.LevelMissionType);
    // A type beyond the list falls back to the icon of SURVIVAL, so the list must reach at least
    // that far. A negative type becomes a huge number in the cast and takes the same path.
    m_BonusMissionIcon->sprite = m_MissionIcons[kind < m_MissionIcons.size() ? kind : std::size_t(SURVIVAL)];
    m_BonusMissionIcon->color = isSolved ? m_MissionSolvedIconColor : WhiteIf(true);
    m_BonusMissionFrame->color = isSolved ? m_MissionSolvedFrameColor : WhiteIf(true);
    m_SideMissionSuccessIndicator->color = WhiteIf(isSolved);
}

void LevelInfoPanel::ShowRecords(const LevelSummary& level, const LevelSaveData& saved) {
    const bool hidesCoins = level.HiddenCoinCount > 0;
    m_HiddenCoinIndicator->text = engine::Format("{0} / {1}", saved.hiddenUpgradeCoinsFound, level.HiddenCoinCount);
    // Without hidesCoins, a level with no coins would count as complete, since 0 >= 0. So 3 of 3
    // gets the colour for found, 2 of 3 gets WhiteIf(true), and 0 of 0 gets WhiteIf(false).
    m_HiddenCoinIndicator->color = hidesCoins && saved.hiddenUpgradeCoinsFound >= level.HiddenCoinCount ? m_HiddenCoinFoundColor : WhiteIf(hidesCoins);
    m_ScoreIndicator->text = engine::Format("{0:00000000}", saved.highScore);
    m_ScoreIndicator->color = saved.highScore > 0 ? m_HiddenCoinFoundColor : WhiteIf(true);
}

// Counts outside 1 to 3, negative ones included, show m_Star0.
void LevelStarSwapper::SetStars(int count) { m_StarImage->sprite = count == 1 ? m_Star1 : count == 2 ? m_Star2 : count == 3 ? m_Star3 : m_Star0; }

} // namespace Vask
