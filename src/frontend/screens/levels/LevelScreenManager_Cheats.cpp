#include "frontend/screens/levels/LevelScreenManager.h"

#include "audio/Sounds.h"
#include "content/platform/UserManager.h"
#include "core/time/Waits.h"
#include "engine/base/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "save/statistics/AchievementManager.h"

namespace Vask {

bool Cheat::RegisterInput(int key) {
    progress = key == code[progress] ? progress + 1 : 0;
    if (progress < code.size()) return false;
    if (cheatAction) cheatAction();
    progress = 0;
    Sounds::Play(SoundFxLabel::MedalBig);
    return true;
}

// No number stands twice in a row: a second tap on a button starts its level. Those without an action only answer.
void LevelScreenManager::InitializeCheatSystem() {
    const auto startProlog = [] { MainMenuController::Instance()->StartProlog(MainMenuController::Side()); };
    m_Cheats = {{{5, 1, 4, 2, 3}, "All Level Unlocked with Random Progress"},
                {{5, 2, 5, 2, 1}, "Unlocked all Aircraft at Normal"},
                {{5, 2, 5, 2, 3}, "Unlocked all Aircraft at Green"},
                {{5, 2, 5, 2, 4}, "Unlocked all Aircraft at Blue"},
                {{5, 2, 5, 2, 5}, "Unlocked all Aircraft at Epic"},
                {{5, 1, 4, 2, 5}, "All Level Unlocked"},
                {{5, 4, 3, 2, 1}, "Start Prolog", startProlog},
                {{5, 3, 5, 3, 1}, "Added 50 Skillcoins"},
                {{5, 3, 5, 3, 2}, "Added 100 Skillcoins"},
                {{5, 3, 5, 3, 4}, "Added 200 Skillcoins"},
                {{5, 3, 5, 3, 5}, "Added 400 Skillcoins"},
                {{4, 1, 4, 1, 3}, "", [this] { GetAchievementProgress(); }}};
    for (const Ref<MenuLevelButton>& button : m_LevelButtonPrefabPool) RegisterCheatButton(*button);
}

void LevelScreenManager::RegisterCheatButton(MenuLevelButton& button) {
    if (!m_Cheats.empty()) button.OnLevelButtonClicked.AddUnique(this, &LevelScreenManager::RegisterButtonClick);
}

void LevelScreenManager::RegisterButtonClick(int levelNumber) {
    engine::LogInfo("Cheat Input: ", levelNumber);
    for (Cheat& cheat : m_Cheats)
        if (cheat.RegisterInput(levelNumber)) Start(AddCheatedMessage(cheat.successString));
}

Routine LevelScreenManager::AddCheatedMessage(std::string message) {
    engine::LogError(message);
    m_CheatMessages.push_back(message);
    co_await WaitInMenu(2.5f);
    m_CheatMessages.erase(std::ranges::find(m_CheatMessages, message));
}

void LevelScreenManager::GetAchievementProgress() {
    const UserManager::Profile* user = UserManager::Instance().DefaultUser();
    Start(user && user->IsSignedIn() ? CheckAchievementProgress() : AddCheatedMessage("Not SignedIn"));
}

Routine LevelScreenManager::CheckAchievementProgress() {
    const UserManager::Profile& user = *UserManager::Instance().DefaultUser();
    for (const Achievement& achievement : AchievementManager::AchievementConfig()) {
        const UserManager::Achievement* known = user.GetAchievement(achievement.Identifier);
        Start(AddCheatedMessage(known ? engine::Format("{0}: {1}/{2}", achievement.Identifier, int(known->Progress), achievement.Steps)
                                      : "The platform has no achievement " + achievement.Identifier));
        co_await WaitInMenu(0.2f);
    }
}

} // namespace Vask
