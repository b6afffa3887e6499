#pragma once

#include "core/constants/Altitudes.h"
#include "core/types/AudioTypes.h"
#include "core/types/LevelTypes.h"
#include "database/DatabaseItem.h"
#include "database/events/EventData.h"
#include "database/levels/MissionData.h"
#include "database/levels/SkyData.h"
#include "database/levels/SpawnUnitData.h"

namespace engine {
class AudioClip;
class Template;
}

namespace Vask {

/// A pool of music, from a folder of clips.
struct SnippetPoolData {
    std::string name;
    std::string path;
    float fadingTime = 0;                       // seconds
    SnippetTypes type = SnippetTypes::GAMEPLAY;

    /// Returns all clips of the pool's folder, and the pool's fading time. For null, returns none and -1.
    static std::vector<engine::AudioClip*> LoadSnippets(const SnippetPoolData* pool, float& fadingTime);
    static std::vector<engine::AudioClip*> LoadSnippets(std::string_view resourcePath);
};

/// Settings for the clouds at the three altitudes. The game reads those in CloudLayerSettings instead.
struct CloudControllData {
    bool m_CloudsActive = false;
    float m_DensityTopLayer = 12.5f, m_DensityMidLayer = 12.5f, m_DensityLowLayer = 12.5f;
    float m_ParalaxModifierTop = 1, m_ParalaxModifierMid = 1, m_ParalaxModifierLow = 1;
    float m_SpeedVariantTopLayer = 0.2f, m_SpeedVariantMidLayer = 0.2f, m_SpeedVariantLowLayer = 0.2f;
    Color m_CloudBaseColorTop{1}, m_CloudBaseColorMid{1}, m_CloudBaseColorLow{1};
    Vec2 m_MinMaxScale{70, 100};
    Vec2 m_MinMaxAlpha{0.6f, 0.9f};
    bool m_FullCloudsTop = false, m_FullCloudsMid = false, m_FullCloudsLow = false;
};

/// An element of the timeline: a formation that comes, or an event.
struct LevelBlockElement {
    std::shared_ptr<SpawnUnitData> spawnUnit;   // null if the element is an event
    std::shared_ptr<EventDataContainer> event;  // null if it is a formation
    // Seconds until the block's next element, not counted while an event holds the timeline. After a block's last element,
    // the block's `delayToNext` counts instead.
    float delay = 0;
    bool queue = false;                         // the next element comes earlier if few enemies are left at the players' altitude
    int queueMaxAircrafts = 0;                  // how many enemies count as few

    ILevelBlockElement* Get() const;
    bool AllowLevelExecution() const { return !event || event->AllowLevelExecution(); }

    /// Called by the builder, which packs the game's content. Moves an event into `event`, because authors write
    /// `{EventData_CamShake: {…}, delay: 2}`.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

/// A stretch of the timeline. It is left out when one of its conditions fails, unless it is the level's first.
struct LevelBlockData {
    struct LevelBlockCondition {
        MissionSolvedType missionSolvedType = MissionSolvedType::THIS_MISSION;
        bool missionSolved = false;
        WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
        GameDifficulty gamedifficulty = GameDifficulty::EASY;
        GameDifficulty notGamedifficulty = GameDifficulty::EASY;
        BlockPrerequisites conditionType = BlockPrerequisites::HardwareCondition;
        bool isFulfilled = true;
        int flagIndex = 0;
        bool flagBool = false;

        /// Returns whether the running level meets the condition now.
        bool CheckPassed() const;
    };

    std::vector<LevelBlockElement> elements;
    std::string caption;                        // text that a test level shows while the block runs
    float blockDuration = 0;
    int blockDropValueTotal = 0;
    float slowMoModifier = 1;
    float slowMoDuration = 0;
    float backgroundMapPosY = -1;
    std::vector<LevelBlockCondition> conditions;
    float blockDelayTime = 0;
    float delayToNext = 0;                      // seconds to wait after the block, once `delayCondition` is met
    DelayCondition delayCondition = DelayCondition::AllDequeued;    // what has to be over before the next block
};

/// An event that the camera tool has recorded, and its place in the timeline. Times are seconds.
struct CamEventObject {
    float startTime = 0;                        // since its block began
    float endTime = 0;
    float timeToPreviousEvent = 0;              // since the element before it began
    int previousElementIndex = 0;
    int blockIndex = 0;
    std::shared_ptr<EventDataContainer> camEventContainer;
};

/// A level: its looks and sounds, its place in the campaign, its mission and its timeline.
class LevelData : public DatabaseItem {
public:
    std::string introName;                      // names of music clips, here and in the next
    std::string outroName;
    SnippetPoolData gameplayPoolData;
    SnippetPoolData cActionPoolData;
    SnippetPoolData cQuietPoolData;
    bool useNewAltitudeHigh = false;            // the next number replaces the usual size of things at this altitude
    float newAltitudeHigh = GameConstants::Camera::HIGH;
    bool useNewAltitudeMiddle = false;
    float newAltitudeMiddle = GameConstants::Camera::MIDDLE;
    bool useNewAltitudeLow = false;
    float newAltitudeLow = GameConstants::Camera::LOW;
    std::string specialClipName;
    bool useGameplayPool2Data = false;
    bool useCActionPool2Data = false;
    bool useCQuietPool2Data = false;
    bool useStings = false;
    SnippetPoolData gameplayPool2Data;
    SnippetPoolData cActionPool2Data;
    SnippetPoolData cQuietPool2Data;
    SnippetPoolData stingsData;
    CloudControllData cloudControllData;
    bool cloudsActive = false;
    bool overwriteCloudsAltitude = false;       // all clouds are drawn below what flies at `overwriteAltitude`, not at their own
    ALTITUDE_ENUM overwriteAltitude = ALTITUDE_ENUM::HIGH;
    CloudLayerSettings cloudLayerSettingsLow{ALTITUDE_ENUM::LOW};
    CloudLayerSettings cloudLayerSettingsMed{ALTITUDE_ENUM::MIDDLE};
    CloudLayerSettings cloudLayerSettingsTop{ALTITUDE_ENUM::HIGH};
    WeatherData weatherData;
    SkyLight skyLight;
    Ref<engine::Template> loadingHintPrefab;    // not used: the path below counts
    std::string loadingHintprefabPath;          // template with hints about the mission, shown while the level loads
    CampaignFaction campaignSide = CampaignFaction::ALLIES;
    int chapterNumber = 1;
    int levelNumber = 1;
    bool testLevel = false;
    TextKey levelChapterName = "CHAPTER";
    TextKey levelEpisodeName = "EPISODE";
    TextKey levelDescription = "T_LEVEL_DESCRIPTION";
    Vec2 levelMapPinPosition;                   // on the campaign map: 0 is the middle, 0.5 the right or lower edge
    std::string levelOutroStorybookPath;        // the story that follows the level; may be empty
    SpawnUnitData::Modifiers enemiesOnHard;     // make enemy waves harder on HARD, in addition to their own modifiers
    int levelMaxMedals = 500;
    int levelMaxHiddenUpgradeCoins = 1;
    MissionDataContainer missionDataContainer;
    std::string prefabPath = "Assets/Prefabs/LevelBackgrounds/Allies/LEVEL_ALLIES_01_01.prefab";
    bool lockLevelPrefabPath = false;
    float backgroundOffsetX = 0;
    float backgroundOffsetY = 0;
    Ref<engine::Sprite> menuLevelIcon;
    bool showSnippets = false;
    bool fadeOutSoundsAtSkip = true;
    int startingBlock = 0;
    bool useBlur = true;
    bool DelayedGuMotionReset = false;
    bool blockExecutionAtDeath = true;          // the timeline stands still while a revived pilot flies in, but not before
    float scrollSpeed = 2;                      // units a second
    Vec3 parallaxSpeeds{0.7f, 0.8f, 0.9f};      // at the low, middle and high altitude, as fractions of `scrollSpeed`
    std::vector<LevelBlockData> blocks;
    ALTITUDE_ENUM initialPlayerAltitudeEnum = ALTITUDE_ENUM::MIDDLE;
    std::vector<std::string> levelSkyObjectPaths;       // templates of the air objects that the level's events use
    std::vector<std::string> levelSkyObjectNames;
    std::vector<std::string> levelMapObjectNames;
    std::vector<std::string> levelMissionObjectNames;
    std::vector<std::string> levelGroundUnitNames;
    bool playerImmortal = false;
    bool outroSceneLevel = false;
    bool lastCampaignLevel = false;             // the campaign's outro follows

    std::vector<CamEventObject> camToolEvents;  // events that the camera tool has recorded; the game does not play them
    bool camToolOnlyFirstBlock = false;
    bool camToolRemoveCamEvents = false;

    /// Returns the altitude at which the players end the level: the target of the last event that changes it.
    ALTITUDE_ENUM GetPlayerAltitude() const;
    /// Returns how fast things at this altitude pass, as a fraction of `scrollSpeed`.
    float GetParallaxModifier(ALTITUDE_ENUM altitude) const;
    /// Returns a copy for one run of the level. It has its own records of events and formations, because these change while
    /// they run.
    std::unique_ptr<LevelData> CopyForRun() const;
    /// Makes the timeline's enemy waves harder by `enemiesOnHard`, but not those that events and bosses send. Call it once, and
    /// only on a copy from CopyForRun.
    void Harden();

    /// Called by the builder. Spells out what authors write in short: formations in one line, such as
    /// `{wave: Dart, way: Dive, shape: "0/0 0", delay: 3, until: 1}`, the values under `waves` that all formations of a
    /// level or block share, and dialogue, `{talk: Dorran, text: 3}`. See assets/README.md.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
