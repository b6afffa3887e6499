#pragma once

#include "content/AsyncOp.h"
#include "core/Singleton.h"
#include "database/DatabaseOrganizer.h"
#include "database/pilots/PilotData.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/SaveQueue.h"

namespace Vask {

class SaveIcon;
enum class SkillLabel : std::int32_t;

/// Keeps what players have earned and chosen from run to run, and answers what the game asks about it.
class UserProfile : public Singleton<UserProfile> {
public:
    using SaveProfile = Vask::SaveProfile;
    using CampaignSaveData = Vask::CampaignSaveData;
    using LevelSaveData = Vask::LevelSaveData;
    using WingmanSaveData = Vask::WingmanSaveData;
    using SkillSaveData = Vask::SkillSaveData;
    using AircraftSaveData = Vask::AircraftSaveData;

    static constexpr int CURRENT_MAX_CHAPTERS = 5;
    static constexpr int CURRENT_MAX_EPISODES_PER_CHAPTER = 5;
    static constexpr int CURRENT_MAX_PLAYER_LEVEL = 145;

    int playerHealth = 100;
    int playerLives = 3;                                // when a level starts, before difficulty and number of players change it
    float debugLevelScrollSpeed = 1;
    GameplayVersion gameplayVersion = GameplayVersion::CONSOLE_VERSION;
    bool useImageEffects = true;
    bool showDebugLog = false;
    bool showDebugHud = false;
    bool showCombatInfo = false;
    bool showCombatInfoDamage = false;
    bool showCombatInfoHeal = false;
    bool showCombatInfoPlayer = false;
    bool showTutorials = true;

    std::shared_ptr<SaveProfile> selectedProfile;       // one of savedProfiles; null until there is one
    std::vector<std::shared_ptr<SaveProfile>> savedProfiles;

    // ---- files
    /// The most bytes that a save file can have; usually it has some 100 KB. Larger files are not read, because parsing may take
    /// 300 times their size in memory.
    static constexpr std::size_t largestSave = 2 << 20;

    /// Saves the selected profile in the file with this number, whatever number the profile has.
    void SaveProfileData(int profileIndex);
    /// Does the same, for callers that wait until the file is written.
    engine::Routine SaveProfileDataInternal(int profileIndex);
    /// Saves without showing the saving icon, for screens where that would cover something.
    void SaveUnseen();
    /// Loads the save file with this number, and selects its profile. If there is none, loads the developers' save file, which
    /// they can put into the same folder. A damaged file is renamed, and the previous save is loaded instead.
    engine::Routine LoadPlayerData(int profileIndex);
    void LoadPlayerDataSync(int profileIndex);
    std::shared_ptr<AsyncOp<bool>> SavegameExists(int profileIndex);
    /// Waits for all running saves. Then returns what is in the save file or, if there is none, in the developers' save file.
    std::optional<std::string> ReadSaveFile();
    /// Replaces the save file with a save from elsewhere. Of all saves that were ever replaced, the one with the most
    /// play time is kept beside the file. From then on nothing is saved until the profile is loaded again. Returns
    /// false, and leaves the save file as it is, if the game could not load the new save or a file cannot be written.
    bool ReplaceSaveFile(std::string_view bytes);
    /// Returns the replaced save that was kept, or null.
    static std::shared_ptr<SaveProfile> ReadReplacedSave();
    /// Swaps the save file and the replaced save that was kept. Again, nothing is saved until the profile is loaded.
    bool BringReplacedSaveBack();

    /// Called at the start of the game, and after each return to the splash screen. Loads the profile or makes a new one, and
    /// adds records for new content.
    engine::Routine InitializeUserProfile();
    /// Does the same at once, for a level that is opened directly.
    void InitializeUserProfileStub();

    // ---- content, for which profiles have records
    Ref<WingmanData> preloadedWingmanData;
    std::vector<Ref<PilotClassData>> preloadedPilotData;
    std::vector<Ref<PilotSkillData>> preloadedSkillData;
    std::vector<DatabaseOrganizer::AbstractLevelData> preloadedLevelData;       // without those for tests
    std::vector<DatabaseOrganizer::AbstractAircraftData> preloadedAircraftData;

    /// Loads the content above as far as it is not loaded yet, or all of it again.
    void PreloadData(bool forceReload);
    /// Adds a new profile, and selects it.
    void AddNewProfile();
    /// Adds records for new content to all profiles, and saves the profiles that have changed.
    void CheckForUpdatedContent();
    /// Gives back lost coins: those that the player has earned, but neither has nor has spent.
    void ValidateSkillCoins(SaveProfile& profile);

    // Only AddNewCampaignSaveData and AddSkillSaveData check whether the profile already has the record.
    void AddNewCampaignSaveData(SaveProfile& profile, CampaignFaction faction);
    void AddLevel(CampaignSaveData& campaign, std::string_view levelID);
    void AddSkillSaveData(const PilotClassData::SkillInfo& skill, WingmanSaveData& wingman);
    void AddNewWingmanSaveData(SaveProfile& profile, WINGMAN_NAME pilot);
    void AddAircraftSaveData(SaveProfile& profile, const DatabaseOrganizer::AbstractAircraftData& aircraft);

    // ---- reading the selected profile. Pointers are null if there is no such record, and valid only until records are added.
    CampaignSaveData* GetCampaignSaveData(CampaignFaction faction) const;
    /// Returns a level's record in the current campaign. `relativeIndex` 1 stands for the level after `levelID`, -1 for the one
    /// before. If there is none, or a positive index leads to the campaign's last level, returns the record of `levelID` itself.
    LevelSaveData* GetLevelSaveData(std::string_view levelID, int relativeIndex = 0) const;
    WingmanSaveData* GetWingmanSaveData(WINGMAN_NAME pilot) const;
    /// Returns the aircraft that was chosen for the pilot, or the pilot's first one while the chosen one is not
    /// installed. Empty for a pilot without a record.
    std::string GetAircraftOf(WINGMAN_NAME pilot) const;
    /// Empty for a pilot without a record.
    std::vector<SkillSaveData>& GetSkillSaveData(WINGMAN_NAME pilot) const;
    /// Returns the record of the skill's first rank.
    SkillSaveData* GetSpecificSkillSaveData(WINGMAN_NAME pilot, SkillLabel skill) const;
    const PilotClassData::PilotInfo* FindSkillTree(WINGMAN_NAME pilot) const;
    PilotClassData* GetPreloadedPilotClassData(CampaignFaction campaign) const;
    StatisticsData& GetStatisticsData(CampaignFaction faction) const;

    /// Returns the number of medals, in total, that completes this player level.
    static int CurrentLevelUpStep(int level);
    /// Gives the player the levels, and their coins, that the collected medals are worth. Usually the results screen
    /// does that while it counts; this is for players who did not wait for it.
    void GiveEarnedLevels();
    static int GetCurrentLevelXP(const CampaignSaveData& campaign);

    struct AircraftUnlock {
        bool hasChanged = false;
        bool isNew = false;                 // the aircraft was locked before
        int currentQualityLevel = 0;        // the quality before UnlockAircraft (new aircraft: after it); 0 if nothing changed
    };
    AircraftUnlock UnlockAircraft(std::string_view id, int qualityLevel);
    /// Returns 0 if the aircraft is locked.
    int GetAircraftMaxQualityLevel(std::string_view id) const;
    engine::Event<> OnAircraftUnlock;

    void OnCreate() override;
    void OnTeardown() override;

private:
    engine::Routine Save(int profileIndex, Ref<SaveIcon> icon);
    void SaveAtOnce(int profileIndex);
    void TellFailure(int error);
    void UseLoaded(std::shared_ptr<SaveProfile> profile);
    void SortLevels();
    void ShowLanguage();

    bool CheckForNewWingmen(SaveProfile& profile);
    bool CheckForNewSkills(SaveProfile& profile);
    bool CheckForNewLevel(SaveProfile& profile);
    bool CheckForNewAircraft(SaveProfile& profile);
    void ValidateSkillCoinsForCampaign(const SaveProfile& profile, CampaignSaveData& campaign);

    SaveQueue saves;
    /// Each running save that shows the icon holds a copy of this pointer. The last of these saves hides the icon.
    std::shared_ptr<int> savers = std::make_shared<int>();
    bool hasFailed = false;             // whether the last save has failed
};

} // namespace Vask
