/*
 * Finds achievements in the selected profile and moves their progress on. Without a user, a
 * selected profile or a matching identifier, the lookup gives null and AddProgress does nothing.
 */
#include "save/AchievementManager.h"

#include "engine/object/Fields.h"
#include "save/UserProfile.h"

#include <algorithm>

namespace Vask {

FIELDS(AchievementManager, UpdateBaseMono)

Achievement* AchievementManager::GetAchievementByIdentifier(std::string_view identifier) const {
    Ref user = UserProfile::Instance();
    if (user && user->selectedProfile)
        for (Achievement& achievement : user->selectedProfile->achievements)
            if (achievement.Identifier == identifier) return &achievement;
    return nullptr;
}

void AchievementManager::AddProgress(std::string_view identifier, int steps) {
    Achievement* achievement = GetAchievementByIdentifier(identifier);
    // Progress stops at the last step: 9 of 10 plus 3 gives 10.
    if (achievement && !achievement->IsDone())
        achievement->SetProgress(std::min(achievement->Progress + steps, achievement->Steps));
}

} // namespace Vask
