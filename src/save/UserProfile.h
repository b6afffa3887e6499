#pragma once

#include "core/CoreTypes.h"
#include "core/Singleton.h"

#include <memory>
#include <string>
#include <vector>

namespace Vask {

/// What players have earned and chosen, from run to run.
class UserProfile : public Singleton<UserProfile> {
public:
    struct CampaignSaveData {
        CampaignFaction campaign = CampaignFaction::ALLIES;
        std::string lastPlayedLevelID = "CHAPTER_0_LEVEL_1";
    };
    struct SaveProfile {
        std::vector<std::shared_ptr<CampaignSaveData>> campaignSaveData;        // by CampaignFaction
        std::shared_ptr<CampaignSaveData> currentCampaign;                      // one of them
        GameDifficulty selectedDifficultyAlly = GameDifficulty::NONE;
        GameDifficulty selectedDifficultyAxis = GameDifficulty::NONE;

        /// That of the current campaign.
        GameDifficulty& mSelectedGameDifficulty();
    };

    int playerLives = 3;                // revives that a run begins with
    std::shared_ptr<SaveProfile> selectedProfile;

    /// Null when the selected profile knows nothing of it.
    CampaignSaveData* GetCampaignSaveData(CampaignFaction campaign) const;
    void SaveProfileData(int profileIndex);
};

} // namespace Vask
