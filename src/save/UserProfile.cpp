/*
 * Answers questions about the selected profile, which is held in memory only.
 */
#include "save/UserProfile.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(UserProfile, UpdateBaseMono, playerLives)

GameDifficulty& UserProfile::SaveProfile::mSelectedGameDifficulty() {
    // Returns a reference, so assigning to it changes the profile. Without a current campaign it
    // is the Allied difficulty.
    return currentCampaign && currentCampaign->campaign == CampaignFaction::AXIS ? selectedDifficultyAxis : selectedDifficultyAlly;
}

UserProfile::CampaignSaveData* UserProfile::GetCampaignSaveData(CampaignFaction campaign) const {
    if (selectedProfile)
        for (const auto& data : selectedProfile->campaignSaveData)
            if (data->campaign == campaign) return data.get();
    return nullptr;
}

// Writes nothing; the warning tells that progress ends with the program.
void UserProfile::SaveProfileData(int profileIndex) { engine::LogWarning("Profile ", profileIndex, " lives only as long as this run"); }

} // namespace Vask
