#pragma once

#include "core/Singleton.h"

#include <string_view>
#include <vector>

namespace Vask {

struct Achievement;

/// Counts what the player does towards achievements.
class AchievementManager : public Singleton<AchievementManager> {
public:
    /// All that there are, as they stand in a new profile.
    static const std::vector<Achievement>& AchievementConfig();

    /// Adds to the selected profile what it lacks. What it has keeps its progress.
    void Initialize();

    /// Of the selected profile, or null.
    Achievement* GetAchievementByIdentifier(std::string_view identifier) const;

    // What nobody knows is ignored. The prologue earns nothing by the first two.
    void AddProgress(std::string_view identifier, int steps);
    void UnlockAchievement(std::string_view identifier);
    /// Only ever rises.
    void SetProgress(std::string_view identifier, int newProgress);
};

} // namespace Vask
