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
    int playerLives = 3;                                // that a run begins with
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

    std::shared_ptr<SaveProfile> selectedProfile;       // one of the next; null until there is one
    std::vector<std::shared_ptr<SaveProfile>> savedProfiles;

    // ---- files
    /// Bytes. A save has some 100 KB, and the parser may take 300 times what it is given.
    static constexpr std::size_t largestSave = 2 << 20;

    /// The save's own number is of no account: what is selected is saved.
    void SaveProfileData(int profileIndex);
    /// The same for who wants to wait until the file is there.
    engine::Routine SaveProfileDataInternal(int profileIndex);
    /// Without the sign of saving, where that would hide something.
    void SaveUnseen();
    /// Without a file nothing changes. What is damaged is set aside, next to where it was, and the save before is read.
    engine::Routine LoadPlayerData(int profileIndex);
    void LoadPlayerDataSync(int profileIndex);
    std::shared_ptr<AsyncOp<bool>> SavegameExists(int profileIndex);
    /// The file as it is once all running saves have ended, or else the developers' one.
    std::optional<std::string> ReadSaveFile();
    /// Puts a save from elsewhere in the file's place. Of all that were replaced, the one with the most play time stays
    /// beside it. Nothing is saved from then on, until the profile is loaded again. False, and nothing changes, for what the
    /// game could not load.
    bool ReplaceSaveFile(std::string_view bytes);
    /// The one that stayed, or null.
    static std::shared_ptr<SaveProfile> ReadReplacedSave();
    /// Changes places with it. From then on nothing is saved either.
    bool BringReplacedSaveBack();

    /// At the start of the game: loads the profile or makes a new one, and adds what content has brought since.
    engine::Routine InitializeUserProfile();
    /// The same at once, for a level that is opened directly.
    void InitializeUserProfileStub();

    // ---- content that profiles follow
    Ref<WingmanData> preloadedWingmanData;
    std::vector<Ref<PilotClassData>> preloadedPilotData;
    std::vector<Ref<PilotSkillData>> preloadedSkillData;
    std::vector<DatabaseOrganizer::AbstractLevelData> preloadedLevelData;       // without those for tests
    std::vector<DatabaseOrganizer::AbstractAircraftData> preloadedAircraftData;

    /// Fills in what is missing of the above, or all of it.
    void PreloadData(bool forceReload);
    /// It becomes the selected one.
    void AddNewProfile();
    /// Adds to all profiles what they lack, and saves those that have changed.
    void CheckForUpdatedContent();
    /// Gives back coins that a player has earned and neither has nor spent.
    void ValidateSkillCoins(SaveProfile& profile);

    // These change nothing when there is such a record already.
    void AddNewCampaignSaveData(SaveProfile& profile, CampaignFaction faction);
    void AddLevel(CampaignSaveData& campaign, std::string_view levelID);
    void AddSkillSaveData(const PilotClassData::SkillInfo& skill, WingmanSaveData& wingman);
    // These do not look.
    void AddNewWingmanSaveData(SaveProfile& profile, WINGMAN_NAME pilot);
    void AddAircraftSaveData(SaveProfile& profile, const DatabaseOrganizer::AbstractAircraftData& aircraft);

    // ---- questions about the selected profile. Null where there is no such record; do not keep the pointers.
    CampaignSaveData* GetCampaignSaveData(CampaignFaction faction) const;
    /// Of the current campaign. `relativeIndex` counts on from that level, or back. Where the list is too short it is that
    /// level itself; the last one of a side is never reached by counting on.
    LevelSaveData* GetLevelSaveData(std::string_view levelID, int relativeIndex = 0) const;
    WingmanSaveData* GetWingmanSaveData(WINGMAN_NAME pilot) const;
    /// The one that was chosen for the pilot, or their own first one while its content is not there. Empty without a record.
    std::string GetAircraftOf(WINGMAN_NAME pilot) const;
    /// Empty for a pilot without a record.
    std::vector<SkillSaveData>& GetSkillSaveData(WINGMAN_NAME pilot) const;
    /// The first of its ranks.
    SkillSaveData* GetSpecificSkillSaveData(WINGMAN_NAME pilot, SkillLabel skill) const;
    const PilotClassData::PilotInfo* FindSkillTree(WINGMAN_NAME pilot) const;
    PilotClassData* GetPreloadedPilotClassData(CampaignFaction campaign) const;
    StatisticsData& GetStatisticsData(CampaignFaction faction) const;

    /// The medals in all with which this player level ends.
    static int CurrentLevelUpStep(int level);
    /// The results raise the level while they count. Whoever did not wait for that gets the levels and their coins now.
    void GiveEarnedLevels();
    static int GetCurrentLevelXP(const CampaignSaveData& campaign);

    struct AircraftUnlock {
        bool hasChanged = false;
        bool isNew = false;                 // it was locked before
        int currentQualityLevel = 0;        // before a better one came; what it is now when it is new
    };
    AircraftUnlock UnlockAircraft(std::string_view id, int qualityLevel);
    /// 0 for one that is locked.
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
    std::shared_ptr<int> savers = std::make_shared<int>();      // who is saving in sight holds a copy
    bool hasFailed = false;                                     // the last save
};

} // namespace Vask
