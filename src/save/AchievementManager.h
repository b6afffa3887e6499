#pragma once

#include "core/Singleton.h"

#include <string_view>

namespace Vask {

struct Achievement;

/// Counts what the player does towards achievements.
class AchievementManager : public Singleton<AchievementManager> {
public:
    /// Of the selected profile, or null.
    Achievement* GetAchievementByIdentifier(std::string_view identifier) const;
    void AddProgress(std::string_view identifier, int steps);
};

} // namespace Vask
