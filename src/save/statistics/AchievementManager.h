#pragma once

#include "content/platform/UserManager.h"
#include "core/Singleton.h"
#include "engine/object/Asset.h"

#include <string_view>
#include <vector>

namespace engine { class Sprite; }

namespace Vask {

class AchievementPopup;
struct Achievement;

struct AchievementSprites {
    Ref<engine::Sprite> m_Locked, m_Unlocked;
};

/// Pictures by the identifier of their achievement. They are an asset of their own, so that no level has to load them
/// before an achievement is earned.
class AchievementPictures : public engine::Asset {
public:
    engine::OrderedMap<std::string, AchievementSprites> pictures;
};

/// Counts what the player does towards achievements. Shows earned achievements, and tells the platform of them.
class AchievementManager : public Singleton<AchievementManager> {
public:
    /// All achievements, as they are in a new profile.
    static const std::vector<Achievement>& AchievementConfig();

    /// Null for an unknown achievement.
    static const AchievementSprites* GetSpritesForAchievement(std::string_view identifier);

    /// Adds missing achievements to the selected profile. Those that it has keep their progress.
    void Initialize();
    /// Tells the platform of achievements that are earned, but still locked there.
    void ValidateAchievements(UserManager::Profile* platformUser);

    /// Returns the selected profile's achievement, or null if it has none with this identifier.
    Achievement* GetAchievementByIdentifier(std::string_view identifier) const;

    // Unknown achievements are ignored. In the prologue, AddProgress and UnlockAchievement do nothing.
    void AddProgress(std::string_view identifier, int steps);
    void UnlockAchievement(std::string_view identifier);
    /// Lower values than the present one are ignored.
    void SetProgress(std::string_view identifier, int newProgress);

private:
    void Announce(Achievement& earned);

    Ref<AchievementPopup> m_AchievementPopup;       // null until the first achievement is earned
};

} // namespace Vask
