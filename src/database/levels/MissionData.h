#pragma once

#include "core/types/DatabaseTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/MissionTypes.h"
#include "core/types/StoryTypes.h"
#include "core/types/WorldTypes.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Data;
class FieldReader;
class Sprite;
}

namespace Vask {

class AircraftData;
class DatabaseItem;
class LevelData;
enum class SoundFxLabel : std::int32_t;

/// Base of the records behind a level's mission: Mission_X plays MissionData_X.
struct MissionData {
    /// A line that is spoken while the mission runs.
    struct DialogueObject {
        TextKey dialogueMakro;
        CharacterIdentity characterIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
        float dialogueDuration = 0;
        PortraitPosition dialoguePortraitPosition = PortraitPosition::LEFT;
        /// When the line is spoken: at this count, such as 3 kills. Defense and Survival: when this fraction (0..1) of health is
        /// left. TakeOver: when players win over the aircraft with this index in `dialogueTriggeringAircraft`. AceFight: never.
        /// Destruction of a single target: at the first hit, if this is 0.
        float progressTrigger = 1;
    };

    Guid<LevelData> missionLevelID;
    MissionType missionType = MissionType::AceFight;
    std::vector<DialogueObject> dialogueObjects;

    virtual ~MissionData() = default;
};

struct MissionData_AceFight : MissionData {
    bool useSlowMoMissionSuccess = true;
    bool pauseLevelExecutionAtEnd = true;

    MissionData_AceFight() { missionType = MissionType::AceFight; }
};

struct MissionData_AirRace : MissionData {
    PlayerRole playerRole = PlayerRole::Chaser;
    Guid<AircraftData> enemyID;
    ALTITUDE_ENUM enemyAltitude = ALTITUDE_ENUM::HIGH;
    bool fakeStart = false;
    Vec2 insideOffset;
    Vec2 positionOffset;
    bool keepOriginalLayers = false;
    bool noSlowDown = false;
    int maxHitsEasy = 4;
    int maxHitsMedium = 3;
    int maxHitsHard = 3;
    bool useCustomResetTime = false;
    float customResetTime = 50;

    MissionData_AirRace() { missionType = MissionType::AirRace; }
};

struct MissionData_AirRefuel : MissionData {
    Guid<AircraftData> targetAircraftID;
    int requiredAircraftCount = 0;
    int requiredAircraftCountEasy = 0;
    int requiredAircraftCountHard = 0;
    float hp = 0;

    MissionData_AirRefuel() { missionType = MissionType::AirRefuel; }
};

struct MissionData_PickUp : MissionData {
    bool useSignalSound = false;
    SoundFxLabel signalSoundLabel{};
    bool hiddenObjects = false;
    bool overwriteColliderSize = false;
    float colliderSize = 2.5f;
    float hiddenObjectHintRate = 5;
    bool randomSfxStart = true;
    int collectsRequired = 0;
    int collectsRequiredEasy = 0;
    int collectsRequiredHard = 0;
    MissionIcon missionIcon = MissionIcon::DEFAULT;

    MissionData_PickUp() { missionType = MissionType::PickUp; }
};

struct MissionData_Defense : MissionData {
    Guid<AircraftData> fosterlingID;
    float fosterlingHP = 0;
    float fosterlingHPEasy = 0;
    float fosterlingHPHard = 0;
    ALTITUDE_ENUM fosterlingAltitude = ALTITUDE_ENUM::HIGH;
    Vec2 spawnPosition;
    bool wounded = true;
    bool playIdleSound = true;

    MissionData_Defense() { missionType = MissionType::Defense; }
};

struct MissionData_Destruction : MissionData {
    // Of the three numbers for the difficulties, the plain one is for easy, Hard for normal and Extreme for hard.
    int destroysRequired = 0;
    int hitsPerTarget = 0;
    int destroysRequiredHard = 0;
    int destroysRequiredExtreme = 0;
    int hitsPerTargetHard = 0;
    int hitsPerTargetExtreme = 0;
    Vec3 hpBarOffset;
    float dropDuration = 0;
    bool setHitsPerPlayer = false;
    float collRadius1 = 1;
    Vec2 collOffset1;
    float collRadius2 = 0;
    Vec2 collOffset2;
    bool useSecondCol = false;
    bool useGroundUnitsAsTarget = false;
    float arrowActivationDelay = -1;    // seconds until arrows point at ground units; 0 or less: at once, as at buildings
    bool useHpBar = false;

    MissionData_Destruction() { missionType = MissionType::Destruction; }
};

struct MissionData_Drop : MissionData {
    int dropsRequired = 0;
    int dropsRequiredEasy = 0;
    int dropsRequiredHard = 0;
    std::string dropName;

    MissionData_Drop() { missionType = MissionType::Drop; }
};

struct MissionData_Stealth : MissionData {
    int allowedAlarms = 3;
    int allowedAlarmsEasy = 5;
    int allowedAlarmsHard = 2;
    float alarmDuration = 8;
    float alertSaturation = 1;
    Vec3 alertBackgroundColor{0.5f, 0.5f, 0.5f};

    MissionData_Stealth() { missionType = MissionType::Stealth; }
};

struct MissionData_Survival : MissionData {
    MissionData_Survival() { missionType = MissionType::Survival; }
};

struct MissionData_War : MissionData {
    int killsRequiredEasy = 0;
    int killsRequired = 0;
    int killsRequiredHard = 0;
    bool specificTarget = true;
    std::vector<Guid<DatabaseItem>> targetIdList;
    bool isGroundUnit = false;
    /// Labels point out the targets in the battle area, one target at a time. After this many labels, the mission shows no more.
    /// -1 for no limit.
    int maxTargetLabels = -1;

    MissionData_War() { missionType = MissionType::War; }
};

struct MissionData_TakeOver : MissionData {
    int requiredAircraftCount = 0;
    int requiredAircraftCountEasy = 0;
    int requiredAircraftCountHard = 0;
    bool limitInteractionToPlayerOne = false;
    float shootingRate = 3;
    float shootingChance = 0.3f;
    std::vector<Guid<AircraftData>> dialogueTriggeringAircraft;

    MissionData_TakeOver() { missionType = MissionType::TakeOver; }
};

/// A level's mission, stored as JSON text with the number of its record class, and the reward for solving it.
struct MissionDataContainer {
    std::shared_ptr<MissionData> missionData;       // null if there is no mission
    std::string missionData_serialized;
    int selectedMissionDataType = 0;
    int missionRewardXPEasy = 0;
    int missionRewardXP = 0;
    int missionRewardXPHard = 0;
    Ref<engine::Sprite> missionIcon;
    int selectedTranslationMacro = 0;               // only for editing content
    TextKey translationMacro;                       // the mission's name

    void OnBeforeSerialize();
    /// Makes the record from the text. Another call makes a fresh one.
    void OnAfterDeserialize();
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
