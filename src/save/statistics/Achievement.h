#pragma once

#include "core/types/ContentTypes.h"
#include "core/types/SaveTypes.h"

#include <algorithm>
#include <string>

namespace Vask {

/// How far the player has come with an achievement.
struct Achievement {
    std::string Identifier;
    std::string PlatformIdentifier;     // the achievement's name in the platform's own service
    DLC Dlc = DLC::BASE_GAME;
    int Progress = 0;                   // done at `Steps`
    int Steps = 0;
    std::string Name;                   // text keys
    std::string Description;
    AchievementType Type = AchievementType::NONE;
    bool IsDirty = false;               // set when the progress changes, cleared once Announce has told the platform; never read

    bool IsDone() const { return Progress >= Steps; }
    /// Progress is never taken back.
    void SetProgress(int progress) {
        if (progress != Progress) IsDirty = true;
        Progress = std::max(Progress, progress);
    }
};

} // namespace Vask
