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

/// By identifier. An asset of its own, so that no level holds them until one is earned.
class AchievementPictures : public engine::Asset {
public:
    engine::OrderedMap<std::string, AchievementSprites> pictures;
};

/// Counts what the player does towards achievements. One that is earned is shown, and told to the platform.
class AchievementManager : public Singleton<AchievementManager> {
public:
    /// All that there are, as they stand in a new profile.
    static const std::vector<Achievement>& AchievementConfig();

    /// Null for what nobody knows.
    static const AchievementSprites* GetSpritesForAchievement(std::string_view identifier);

    /// Adds to the selected profile what it lacks. What it has keeps its progress.
    void Initialize();
    /// Tells the platform of those that are earned and that it takes for locked.
    void ValidateAchievements(UserManager::Profile* platformUser);

    /// Of the selected profile, or null.
    Achievement* GetAchievementByIdentifier(std::string_view identifier) const;

    // What nobody knows is ignored. The prologue earns nothing by the first two.
    void AddProgress(std::string_view identifier, int steps);
    void UnlockAchievement(std::string_view identifier);
    /// Only ever rises.
    void SetProgress(std::string_view identifier, int newProgress);

private:
    void Announce(Achievement& earned);

    Ref<AchievementPopup> m_AchievementPopup;       // made for the first one
};

} // namespace Vask
