/*
 * Keeps the selected profile's achievements in line with a built-in table, moves their progress
 * and reports those that are finished. Initialize merges the table into the profile, then asks the
 * platform for its list, which ValidateAchievements compares with the profile. Game code adds
 * steps or unlocks by identifier; both ways end in SetProgress, which calls Announce when the last
 * step is reached. All progress lives in the profile, so nothing is counted without one.
 */
#include "save/statistics/AchievementManager.h"

#include "content/ResourceUtil.h"
#include "core/constants/Achievements.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/AchievementPopup.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/Achievement.h"

#include <algorithm>

namespace Vask {

FIELDS(AchievementSprites, void, m_Locked, m_Unlocked)
FIELDS(AchievementPictures, engine::Asset, pictures)
FIELDS(AchievementManager, UpdateBaseMono)

static std::vector<Achievement> MakeAchievements() {
    using enum AchievementType;
    using namespace GameConstants::Achievements;
    // New rows belong at the end. A row's position gives its platform identifier, from
    // VaskTrophy01100001 for the first to VaskTrophy01100003 for the third, and the start value
    // set after the loop finds its row by index. Inserting or sorting would attach both to other
    // achievements.
    static constexpr struct {
        const char* name;
        const char* textKey;
        AchievementType type;
        int steps;
        DLC dlc = DLC::BASE_GAME;
    } rows[] = {
        {"unforgotten", "UNFORGOTTEN", BRONCE, 1},
        {"battleborn", "BATTLEBORN", BRONCE, SHOOT_DOWN_AIRCRAFT},
        {"pilottraining", "PILOTTRAINING", BRONCE, REACH_STELMAR_LEVEL},
        {"actionhero", "ACTIONHERO", BRONCE, SHOOT_DOWN_ACTIVE_ABILITY},
        {"submissive", "SUBMISSIVE", BRONCE, ACCOMPLISH_EXTRA_MISSIONS},
        {"dreamteam", "DREAMTEAM", BRONCE, 1},
        {"finderskeepers", "FINDERSKEEPERS", BRONCE, 1},
        {"deathfromabove", "DEATHFROMABOVE", BRONCE, DESTROY_GROUND_UNITS},
        {"aceattack", "ACEATTACK", SILVER, DIFFERENT_VASK_BEATEN},
        {"naturalselection", "NATURALSELECTION", SILVER, DIFFERENT_AIRCRAFT_TYPE_KILLED},
        {"stelmarx", "STELMARX", SILVER, 1},
        {"freedomfighters", "FREEDOMFIGHTERS", SILVER, 1},
        {"privatefleet", "PRIVATEFLEET", SILVER, UNLOCKED_AIRCRAFT_TYPES},
        {"greetingsfromhell", "GREETINGSFROMHELL", SILVER, KILLS_WITH_FLAMETHROWER},
        {"precisecutting", "PRECISECUTTING", SILVER, KILLS_WITH_LASER},
        {"massdestruction", "MASSDESTRUCTION", SILVER, 1},
        {"unfriendlytouch", "UNFRIENDLYTOUCH", SILVER, KILLS_BY_CRASHING},
        {"masterofengineering", "MASTEROFENGINEERING", SILVER, HITPOINTS_REPAIRED},
        {"warveteran", "WARVETERAN", GOLD, 25},
        {"generalsslave", "GENERALSSLAVE", GOLD, 25},
        {"overpowered", "OVERPOWERED", GOLD, 1},
        {"nomercy", "NOMERCY", GOLD, 1},
        {"nopanic", "NOPANIC", GOLD, 1},
        {"noscratches", "NOSCRATCHES", GOLD, 1},
        {"birdwhisperer", "BIRDWHISPERER", BRONCE, CROW_COUNT, DLC::AXIS_DLC},
        {"faceyourfears", "FACEYOURFEARS", BRONCE, FEARS_COUNT, DLC::AXIS_DLC},
        {"darkpassenger", "DARKPASSENGER", BRONCE, KILLS_WITH_DARKNESS, DLC::AXIS_DLC},
        {"irongeneral", "IRONGENERAL", SILVER, 25, DLC::AXIS_DLC},
        {"willowofdeath", "WILLOWOFDEATH", SILVER, 1, DLC::AXIS_DLC},
        {"vasknightmare", "ACENIGHTMARE", GOLD, ACE_NIGHTMARE_COUNT, DLC::AXIS_DLC},
    };
    std::vector<Achievement> all;
    for (const auto& row : rows) {
        // Profiles find their saved entry by this string. If a row is renamed, Initialize finds no
        // match, adds a fresh entry and leaves the old one in the profile.
        const std::string identifier = std::string("com.norvi.vask2.") + row.name;
        const std::string text = std::string("T_TROPHY_") + row.textKey;
        const std::string remote = "VaskTrophy01" + std::to_string(100001 + all.size());
        all.push_back({.Identifier = identifier, .PlatformIdentifier = remote, .Dlc = row.dlc, .Steps = row.steps,
                       .Name = text + "_TITLE", .Description = text + "_DESC", .Type = row.type});
    }
    // Reaches only entries that Initialize adds; for those already in a profile it restores the
    // saved progress.
    all[2].Progress = 1;        // PILOTTRAINING begins at level 1, and counts every further level in either campaign
    return all;
}

const std::vector<Achievement>& AchievementManager::AchievementConfig() {
    static const std::vector<Achievement> all = MakeAchievements();
    return all;
}

void AchievementManager::Initialize() {
    Ref user = UserProfile::Instance();
    if (!user || !user->selectedProfile) return;
    bool isAdded = false;
    for (const Achievement& known : AchievementConfig()) {
        Achievement* own = GetAchievementByIdentifier(known.Identifier);
        if (own) {
            // The copy is needed because the next assignment overwrites the whole entry. Texts,
            // type and steps come from the table, progress from the profile: 7 of 10 becomes 7 of
            // 12 if the table now asks for 12.
            const Achievement before = *own;
            *own = known;
            own->Progress = before.Progress;
            own->Dlc = before.Dlc;
            own->IsDirty = before.IsDirty;
        } else {
            user->selectedProfile->achievements.push_back(known);
            isAdded = true;
        }
    }
    if (isAdded) user->SaveProfileData(0);

    UserManager& platform = UserManager::Instance();
    if (!platform.DefaultUser()) return engine::LogWarning("No DefaultUser found, Ignore this, if you have no User Selected");
    // Subscribes before asking, so that the answer finds its listener however soon it comes.
    platform.AchievementsReceived.AddUnique(this, &AchievementManager::ValidateAchievements);
    platform.DefaultUser()->RequestAchievements();
}

// Catches up on achievements finished while the platform had no user: SetProgress ignores finished
// ones, so Announce does not run for them again. Those the platform does not list are skipped.
void AchievementManager::ValidateAchievements(UserManager::Profile* platformUser) {
    Ref user = UserProfile::Instance();
    if (!platformUser || !user || !user->selectedProfile) return;
    if (user->selectedProfile->achievements.empty()) engine::LogError("No Achievemnts found for Validation");
    for (const Achievement& own : user->selectedProfile->achievements) {
        const UserManager::Achievement* known = platformUser->GetAchievement(own.Identifier);
        if (known && own.IsDone() && !known->IsUnlocked) platformUser->UpdateAchievement(own.Identifier, std::uint32_t(own.Steps));
    }
}

const AchievementSprites* AchievementManager::GetSpritesForAchievement(std::string_view identifier) {
    const auto* all = ResourceUtil::LoadResourceAsset<AchievementPictures>("Achievements/Pictures");
    return all ? all->pictures.Find(identifier) : nullptr;
}

// The pointer leads into the profile's own list, so changes through it are changes to the profile.
// Look it up again after adding achievements or loading another profile instead of keeping it.
Achievement* AchievementManager::GetAchievementByIdentifier(std::string_view identifier) const {
    Ref user = UserProfile::Instance();
    if (user && user->selectedProfile)
        for (Achievement& achievement : user->selectedProfile->achievements)
            if (achievement.Identifier == identifier) return &achievement;
    return nullptr;
}

// Without a game or a loaded level the answer is false, so progress counts there.
static bool IsPrologue() {
    Ref game = GameController::Instance();
    return game && game->currentLevelData && game->currentLevelData->chapterNumber < 1;
}

void AchievementManager::AddProgress(std::string_view identifier, int steps) {
    if (IsPrologue()) return engine::LogInfo("Achievement Tracking disabled");
    const Achievement* achievement = GetAchievementByIdentifier(identifier);
    // May ask for more than there is, as with 5 steps added to 8 of 10; SetProgress cuts the 13 to
    // 10.
    if (achievement) SetProgress(identifier, achievement->Progress + steps);
}

void AchievementManager::UnlockAchievement(std::string_view identifier) {
    const Achievement* achievement = GetAchievementByIdentifier(identifier);
    if (achievement && !IsPrologue()) SetProgress(identifier, achievement->Steps);
}

void AchievementManager::SetProgress(std::string_view identifier, int newProgress) {
    Achievement* achievement = GetAchievementByIdentifier(identifier);
    if (!achievement || achievement->IsDone()) return;
    newProgress = std::min(newProgress, achievement->Steps);
    // The comparison matters although Achievement::SetProgress keeps the higher value by itself:
    // that method would also mark the entry dirty for a lower one.
    if (newProgress > achievement->Progress) achievement->SetProgress(newProgress);
    if (achievement->IsDone()) Announce(*achievement);
}

// Without a platform user the popup can still appear, and IsDirty stays set.
void AchievementManager::Announce(Achievement& earned) {
    UserManager& platform = UserManager::Instance();
    if (UserManager::Profile* user = platform.DefaultUser()) {
        // Reports all steps as the platform counts them. For repairs it counts percent, while the game counts health points.
        const AchievementConfiguration* remote = platform.AchievementConfiguration.Find(earned.Identifier);
        user->UpdateAchievement(earned.Identifier, remote ? remote->TotalSteps : std::uint32_t(earned.Steps));
        earned.IsDirty = false;
    }
    // The popup is built for the first earned achievement and reused afterwards. If the bundles or
    // the prefab are not there, this achievement is not shown, and the next one tries again.
    if (!m_AchievementPopup && AssetBundleManager::Instance())
        if (const auto* toast = ResourceUtil::LoadResourcePrefab<engine::Template>("Achievements/Toast"))
            m_AchievementPopup = engine::Instantiate(toast->Root(), object)->Get<AchievementPopup>();
    if (m_AchievementPopup) m_AchievementPopup->ShowAchievemnt(earned);
}

} // namespace Vask
