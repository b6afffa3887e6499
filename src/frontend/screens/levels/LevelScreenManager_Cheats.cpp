/*
 * Turns taps on level buttons into cheats for the chosen campaign. InitializeCheatSystem fills the
 * list of codes and has the buttons report to RegisterButtonClick, which passes each tap to each
 * code. A completed code runs its action, and its text is then shown for a moment by
 * AddCheatedMessage. Actions that change the campaign also save the profile; the achievement query
 * only reports, through the same messages.
 */
#include "frontend/screens/levels/LevelScreenManager.h"

#include "audio/Sounds.h"
#include "content/platform/UserManager.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/AchievementManager.h"

namespace Vask {

bool Cheat::RegisterInput(int key) {
    // Progress is the index of the number expected next, and stays below 5 between calls. With 5 1
    // 4 2 3, the taps 5 5 1 lead nowhere: the second 5 sets progress back to 0, where 1 does not
    // match.
    progress = key == code[progress] ? progress + 1 : 0;
    if (progress < code.size()) return false;
    if (cheatAction) cheatAction();
    progress = 0;
    Sounds::Play(SoundFxLabel::MedalBig);
    return true;
}

// ---- what the cheats change in the chosen campaign. The open map shows changed levels when the player turns to another chapter,
// but unlocked chapters only when it is opened again.

static CampaignSaveData& CheatedCampaign() { return *MainMenuController::Profile()->currentCampaign; }

static std::function<void()> AddSkillCoins(int count) {
    // The campaign is looked up when the cheat runs, not when the list is built, so it follows the
    // side chosen at that time.
    return [count] {
        CheatedCampaign().upgradeCoins += count;
        UserProfileController::Instance()->UpdateCoins();
        UserProfile::Instance()->SaveProfileData(0);
    };
}

static std::function<void()> UnlockAllAircraft(int qualityLevel) {
    return [qualityLevel] {
        for (AircraftSaveData* aircraft : UserProfileController::Instance()->GetAircraftSaveData(CheatedCampaign().campaign)) {
            aircraft->unlocked = true;
            // Aircraft that were unlocked before are set to this level as well, whatever level
            // they had.
            aircraft->SetAircraftQualityLevel(qualityLevel);
        }
        UserProfile::Instance()->SaveProfileData(0);
    };
}

static void UnlockAllLevel() {
    for (LevelSaveData& level : CheatedCampaign().levelSaveData) level.isUnlocked = true;
    UserProfile::Instance()->SaveProfileData(0);
}

static void AddRandomProgress() {
    for (LevelSaveData& level : CheatedCampaign().levelSaveData) {
        // The upper bound is one past HARD so that HARD can be drawn too. NONE stands for a level
        // not yet won.
        const int difficulty = engine::Random::Looks().Int(int(GameDifficulty::NONE), int(GameDifficulty::HARD) + 1);
        // Both fields get the same value, so the old and the current difficulty do not differ
        // after the cheat.
        level.curHighestDifficulty = level.oldDifficulty = GameDifficulty(difficulty);
        level.missionObjectiveSolved = level.curHighestDifficulty != GameDifficulty::NONE;
    }
    // This also saves the progress set above.
    UnlockAllLevel();
}

// No code has a number twice in a row, because a second tap on a button starts its level.
void LevelScreenManager::InitializeCheatSystem() {
    const auto startProlog = [] { MainMenuController::Instance()->StartProlog(MainMenuController::Side()); };
    // Several codes share their first four numbers and differ in the last. Assigning the list anew
    // also sets the progress of each code back to 0.
    m_Cheats = {{{5, 1, 4, 2, 3}, "All Level Unlocked with Random Progress", AddRandomProgress},
                {{5, 2, 5, 2, 1}, "Unlocked all Aircraft at Normal", UnlockAllAircraft(0)},
                {{5, 2, 5, 2, 3}, "Unlocked all Aircraft at Green", UnlockAllAircraft(1)},
                {{5, 2, 5, 2, 4}, "Unlocked all Aircraft at Blue", UnlockAllAircraft(2)},
                {{5, 2, 5, 2, 5}, "Unlocked all Aircraft at Epic", UnlockAllAircraft(3)},
                {{5, 1, 4, 2, 5}, "All Level Unlocked", UnlockAllLevel},
                {{5, 4, 3, 2, 1}, "Start Prolog", startProlog},
                {{5, 3, 5, 3, 1}, "Added 50 Skillcoins", AddSkillCoins(50)},
                {{5, 3, 5, 3, 2}, "Added 100 Skillcoins", AddSkillCoins(100)},
                {{5, 3, 5, 3, 4}, "Added 200 Skillcoins", AddSkillCoins(200)},
                {{5, 3, 5, 3, 5}, "Added 400 Skillcoins", AddSkillCoins(400)},
                {{4, 1, 4, 1, 3}, "", [this] { GetAchievementProgress(); }}};
    // This reaches the buttons that exist already. TakeButton registers those made later.
    for (const Ref<MenuLevelButton>& button : m_LevelButtonPrefabPool) RegisterCheatButton(*button);
}

void LevelScreenManager::RegisterCheatButton(MenuLevelButton& button) {
    // Initializing again may register a button twice. AddUnique keeps one tap from being counted
    // as two.
    if (!m_Cheats.empty()) button.OnLevelButtonClicked.AddUnique(this, &LevelScreenManager::RegisterButtonClick);
}

void LevelScreenManager::RegisterButtonClick(int levelNumber) {
    engine::LogInfo("Cheat Input: ", levelNumber);
    // Each code tracks its own progress, so none may be skipped. After 5 2 5 2, four codes wait
    // for their last number; a 3 completes one and sets the other three back to 0.
    for (Cheat& cheat : m_Cheats)
        if (cheat.RegisterInput(levelNumber)) Start(AddCheatedMessage(cheat.successString));
}

// The text is taken by value because the routine still needs it after the wait, when the caller's
// string may be gone.
Routine LevelScreenManager::AddCheatedMessage(std::string message) {
    engine::LogError(message);
    m_CheatMessages.push_back(message);
    co_await WaitInMenu(2.5f);
    // Removal goes by text, not by position, since other messages may have come or gone during the
    // wait. Of two equal texts the earlier one goes first.
    m_CheatMessages.erase(std::ranges::find(m_CheatMessages, message));
}

void LevelScreenManager::GetAchievementProgress() {
    const UserManager::Profile* user = UserManager::Instance().DefaultUser();
    // The check for a user happens here, because CheckAchievementProgress uses the user without
    // one.
    Start(user && user->IsSignedIn() ? CheckAchievementProgress() : AddCheatedMessage("Not SignedIn"));
}

Routine LevelScreenManager::CheckAchievementProgress() {
    const UserManager::Profile& user = *UserManager::Instance().DefaultUser();
    for (const Achievement& achievement : AchievementManager::AchievementConfig()) {
        const UserManager::Achievement* known = user.GetAchievement(achievement.Identifier);
        Start(AddCheatedMessage(known ? engine::Format("{0}: {1}/{2}", achievement.Identifier, int(known->Progress), achievement.Steps)
                                      : "The platform has no achievement " + achievement.Identifier));
        // The messages are started, not awaited, so they overlap. At 2.5 seconds each and one
        // every 0.2 seconds, about a dozen are shown at a time.
        co_await WaitInMenu(0.2f);
    }
}

} // namespace Vask
