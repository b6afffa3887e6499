/*
 * Looks up the selected profile anew on each call and reads the settings, campaign and difficulty
 * from it. CurrentProfile returns a plain pointer that does not keep the profile alive.
 */
#include "save/profile/CurrentProfile.h"

#include "save/profile/UserProfile.h"

namespace Vask {

SaveProfile* CurrentProfile() {
    const Ref<UserProfile> user = UserProfile::Instance();
    return user ? user->selectedProfile.get() : nullptr;
}

OptionsValueContainer* CurrentOptions() {
    SaveProfile* profile = CurrentProfile();
    return profile ? &profile->optionsValues : nullptr;
}

CampaignFaction CurrentCampaign() {
    const SaveProfile* profile = CurrentProfile();
    // A selected profile without a current campaign also counts as ALLIES.
    return profile && profile->currentCampaign ? profile->currentCampaign->campaign : CampaignFaction::ALLIES;
}

GameDifficulty CurrentDifficulty() {
    SaveProfile* profile = CurrentProfile();
    return profile ? profile->mSelectedGameDifficulty() : GameDifficulty::NORMAL;
}

} // namespace Vask
