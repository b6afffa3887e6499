#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/FXPoolDict.h"
#include "core/types/InputTypes.h"
#include "core/types/WingmanTypes.h"
#include "database/DatabaseItem.h"
#include "database/VibrationCurve.h"

#include <array>
#include <optional>
#include <vector>

namespace engine {
class Sprite;
class Template;
}

namespace Vask {

class AircraftData;
class UpgradeData;
enum class SkillAttributeType : std::int32_t;
enum class SkillLabel : std::int32_t;
enum class SkillType : std::int32_t;

/// The skills of a campaign's pilots.
class PilotSkillData : public DatabaseItem {
public:
    /// A line about the skill in its menu.
    struct SkillAttributeLabel {
        TextKey attributeMakro;
        SkillAttributeType attributeType{};
        std::string attributeValuePrefix;
        int attributeValueIndex = 0;
        float attributeValueModifier = 1;
        std::string attributeValueLabel;
        std::string attributeValueSuffix;
        bool attributeValueToggle = false;
        std::string attributeValueFullLabel;
    };
    struct SkillRank {
        int rank = 1;
        TextKey skillNameMenuRank;
        TextKey skillDescriptionMenuRank;
        std::vector<SkillAttributeLabel> skillAttributeMenuLabels;
        bool isVisible = false;
        float skillDuration = 0;                // seconds
        float skillChance = 1;
        std::vector<float> skillModifiers{1};
        std::vector<std::string> skillModifierNames{"Mod Name"};    // what each modifier means
        float coolDownTime = 0;                 // seconds
        std::vector<Ref<engine::Sprite>> buffIconsRank;
        std::vector<Ref<engine::Sprite>> buttonIconsRank;
        std::vector<Ref<engine::Template>> fxPrefabsRank;
        std::vector<Ref<engine::Template>> skillPrefabsRank;
    };
    struct Skill {
        SkillLabel skillLabel{};
        std::string skillName = "Skill Name";
        SkillType skillType{};
        Ref<engine::Sprite> menuIconBase;
        TextKey skillNameMenuBase;
        TextKey skillDescriptionMenuBase;
        std::vector<Ref<engine::Sprite>> triggerStartIconBase;
        std::vector<Ref<engine::Sprite>> buffIconsBase;
        std::vector<Ref<engine::Sprite>> buttonIconsBase;
        std::vector<Ref<engine::Sprite>> buttonIconsBaseGreyedOut;
        std::vector<Ref<engine::Template>> fxPrefabsBase;
        std::vector<Ref<engine::Template>> skillPrefabsBase;
        bool useVibration = false;
        VibrationType vibrationType{};
        VibrationTarget vibrationTarget = VibrationTarget::Player;
        bool useAmpModifier = false;
        float ampModifierLow = 0;
        float ampModifierHigh = 0;
        VibrationCurve baseVibration;
        std::vector<SkillRank> skillRanks;
        // Players choose one of these values in the menu. It tells a pilot whom the computer flies when to use the skill, such as
        // from how many enemies on.
        std::vector<float> skillAutoTriggerValues{0.25f, 0.5f, 0.75f};
        std::string skillAutoTriggerName = "ValueName";
        int skillAutoTriggerDefault = 0;        // index of the value that is chosen at first
        Ref<engine::Sprite> bigSkillDisplay;
    };

    std::vector<Skill> skills;
    CampaignFaction skillFaction = CampaignFaction::ALLIES;
    std::vector<SkillLabel> sharedSkills;       // skills that are copied from the allies' record

    /// Called by the builder. Copies `sharedSkills`, and writes the lines for the menu. A rank without lines gets those of
    /// the first rank, with its own numbers.
    void OnPack();
};

/// The skills that come with an aircraft.
class AircraftSkillData : public PilotSkillData {};

/// The skill trees of a campaign's pilots.
class PilotClassData : public DatabaseItem {
public:
    /// A skill that must be learned, or a chapter that must be finished, before another skill can be learned.
    struct DependencyInfo {
        SkillLabel skillLabel{};    // -1 for a chapter
        int rankOrChapter = 0;
        bool chapter = false;

        static DependencyInfo Chapter(int number) { return {SkillLabel(-1), number, true}; }
    };
    /// A skill of some rank at its place in the tree.
    struct SkillInfo {
        SkillLabel skillLabel{};
        int skillRank = 1;
        int skillCosts = 1;                     // upgrade coins
        std::array<int, 2> skillIndex{};        // column and row in the tree
        std::vector<std::string> skillDependencies;
        bool unlocked = false;
        bool isStartSkill = false;              // the pilot has the skill from the start
        std::vector<DependencyInfo> dependencyLabel;
        int skillMinTeamLevel = 0;
    };
    struct PilotInfo {
        std::vector<SkillInfo> skillInfos;
        Vec2 scrollVectorTree;
        Vec2 scrollVectorSkills;
        std::vector<int> skillIndices;
        WINGMAN_NAME pilotWingman = WINGMAN_NAME::DORRAN_QUILL;
        bool isLocked = false;
    };

    std::vector<PilotInfo> pilotClasses;
    CampaignFaction pilotCampaign = CampaignFaction::ALLIES;

    /// Called by the builder. Adds the dependencies that most skills have: the same skill's previous rank and, except in the
    /// tree's first column (0), the chapter with the column's number.
    void OnPack();
};

/// The pilots: their hindrances, their first aircraft, and their weapons when the computer flies.
class WingmanData : public DatabaseItem {
public:
    struct HindranceInfo {
        float hindranceDuration = 1;            // seconds
        bool activationEffect = false;
        FXPoolDict activationFX{};
    };
    struct HindranceInfoPoison : HindranceInfo {
        float healthModifier = 1.5f;
        float shootingRateModifier = 0.5f;
        int hindranceSeverityStepChange = 10;
        int hindranceSeverityLevelMax = 100;
        float stepDuration = 1;
        float allowedSquareDistancePerSecond = 3;
    };
    struct HindranceInfoAcrophobia : HindranceInfo {
        float fearFactor = 1.5f;
        float initialFreezeDuration = 1;
    };
    struct HindranceInfoBloodlust : HindranceInfo {
        float shootingSpeedUpModifier = 1.5f;
        float explosionTime = 30;
        float startTime = 10;
        Vec2 movementSectorExtent{1, 0.8f};
        float bombDamage = 100;
        float calmDownRate = 2;
        float enrageRate = 1;
        float calmDownRadius = 2;
    };
    struct HindranceInfoEnraged : HindranceInfo {
        float shootingRateModifier = 1.5f;
        float outrageTime = 1;
        Vec2 enragedMovementSectorExtent{6, 4};
    };
    struct HindranceInfoHallucination : HindranceInfo {
        int neededItems = 3;
        float hallucinationRadius = 2;
        float hallucinationTtl = 3;
        float hallucinationTtlRnd = 1;
        float spawnTiming = 2;
        float spawnTimingRnd = 1;
        int spawnMin = 1;
        int spawnMax = 3;
    };
    struct HindranceInfoNarcolepsy : HindranceInfo {
        Vec2 baseExtent{-0.8f, 0.8f};
    };
    struct HindranceInfoNightBlind : HindranceInfo {
        float blindnessFactor = 0.5f;
        float slowdownFactor = 0.4f;
        float fxShowRate = 10;
    };
    struct HindranceInfoSchizo : HindranceInfo {
        float schizoSwitchDuration = 10;
        float returnPause = 0.5f;
    };

    struct WingmanInfo {
        WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
        CampaignFaction wingmanFaction = CampaignFaction::ALLIES;
        std::optional<HindranceInfo> wingmanHindrance;
        std::optional<HindranceInfoPoison> hindrancePoison;
        std::optional<HindranceInfoAcrophobia> hindranceAcrophobia;
        std::optional<HindranceInfoBloodlust> hindranceBloodLust;
        std::optional<HindranceInfoEnraged> hindranceEnraged;
        std::optional<HindranceInfoHallucination> hindranceHallucination;
        std::optional<HindranceInfoNarcolepsy> hindranceNarcolepsy;
        std::optional<HindranceInfoNightBlind> hindranceNightBlind;
        std::optional<HindranceInfoSchizo> hindranceSchizo;
        Guid<AircraftData> wingmanStartAircraft;
        Guid<UpgradeData> mNpcUpgradePathID;    // the pilot's weapons when the computer flies
    };

    std::vector<WingmanInfo> availableWingmanInfos;

    /// Returns null if the pilot has no entry.
    const WingmanInfo* GetSpecificWingmanInfo(WINGMAN_NAME pilot) const;
    /// Returns the pilot's settings for this hindrance, or null. Their class depends on `type`: HindranceInfoPoison for
    /// POISONED.
    const HindranceInfo* GetSpecificHindranceInfo(WINGMAN_NAME pilot, HINDRANCE_TYPE type) const;
};

} // namespace Vask
