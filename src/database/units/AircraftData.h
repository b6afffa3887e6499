#pragma once

#include "core/types/AudioTypes.h"
#include "database/pilots/PilotData.h"
#include "database/units/DropData.h"
#include "database/units/FXOffsetData.h"
#include "database/units/UpgradeData.h"
#include "database/units/WeakSpotData.h"

namespace Vask {

class FlightPathData;
enum class SkillLabel : std::int32_t;
enum class SoundFxLabel : std::int32_t;

/// How an aircraft of a certain quality differs from the plain one.
struct AircraftAttributes {
    // Down to critMod: factors for the plain aircraft's values, unless the field's comment says otherwise. 1 changes nothing.
    float healthMod = 1;
    float speedMod = 1;
    /// When the aircraft is rammed, it takes 2 - `hardMod` times the damage. At exactly 1, a ram by the squad destroys it.
    float hardMod = 1;
    float fireResistanceMod = 1;
    float iceResistanceMod = 1;
    float electricResistanceMod = 1;
    float windResistanceMod = 1;
    float shootingAngle = 1;                    // guns that point ahead turn outwards: by 4 degrees at 1.5
    float damageMod = 1;
    float critMod = 1;                          // 1 plus the chance of a critical hit: 1.1 means 10 %
    SkillLabel specialAbilityID = SkillLabel(-1);       // -1 for none
    DropQuality dropQuality = DropQuality::COMMON;
    AircraftAttributeType attribute1Type = AircraftAttributeType::NONE;     // the two attributes that the menus show
    AircraftAttributeType attribute2Type = AircraftAttributeType::NONE;
    Ref<engine::Sprite> specialAircraftIcon;
    bool secondNegativ = false;                 // attribute2Type is a drawback

    /// One difference from the plain aircraft, as text for the menus.
    struct AttributeDataContainer {
        AircraftAttributeType attributeType = AircraftAttributeType::NONE;
        std::string attributeName;
        std::string attributeValueString;
        float attributeValue = 1;               // the attribute's factor in percent: 110 for 1.1
    };
    std::vector<AttributeDataContainer> GetAttributes() const;
    /// Returns the `attributeValue` of each difference that GetAttributes returns, to one decimal place.
    std::vector<float> GetAttributeValues() const;
    /// Returns name and value of the two attributes that the menus show, empty if there are fewer, then name and
    /// description of `ability` unless it is null. Also sets the fields from attribute1Type to secondNegativ.
    std::vector<std::string> GetAttributeStrings(const PilotSkillData::Skill* ability);
};

/// A kind of aircraft: the players', the wingmen's and the enemies'.
class AircraftData : public DatabaseItem, public IHasWeaponSlotData {
public:
    using AircraftAttributes = Vask::AircraftAttributes;

    int maxUpgradeLevel = 1;
    TextKey localizationKey;
    std::uint32_t baseHealth = 100;
    float baseSpeed = 50;
    int baseScorePoints = 1;
    float radius = -1;                          // below 0, the template's radius counts
    bool setRadiusManually = false;
    int collisionDamage = 100;
    Vec2 maxTilt{40, 40};
    Vec2 tiltFactor{0, 1};                      // scales the small random tilting about x and y; hoverFactor scales the swaying
    Vec2 hoverFactor{1, 1};
    float maxTiltDegrees = 30;
    float idleSpeedMod = 1;
    bool isMassive = false;
    std::vector<DropConfiguration> medalDropConfig;
    ColliderData colliderData;
    EngineType engineType = EngineType::PROPELLER_LIGHT;
    bool playIdleSound = false;
    bool hardCutSound = false;
    SoundFxLabel idleSound{};
    Ref<engine::Sprite> outlineSprite;
    float outlineSpritePositionZ = 0;
    int outlineSpriteSortingOrder = 0;
    std::string aircraftPrefabPath;
    std::string aircraftName;
    bool lockPrefabPath = false;
    std::vector<Ref<WeaponData>> weaponDatas;
    std::vector<WeaponSlotData> weaponSlotDatas;
    std::vector<WeaponSlotData> backupWeaponSlotDatas;
    std::vector<WeakSpotData> weakSpotData;
    std::vector<FXOffsetData> effectData;
    bool hasHealthStates = true;
    bool onlySmoking = false;
    std::optional<ImmunityData> immunities;
    FACTION spriteFaction = FACTION::NONE;      // the side whose sprites the weapons show; NONE: the aircraft's own side
    FACTION defaultFaction = FACTION::AXIS;
    Ref<UpgradeData> upgradeData;
    std::vector<CampaignFaction> selectableAsPlayerCampaignList;
    bool availableFromStart = false;
    Ref<engine::Sprite> menuIcon;
    Ref<engine::Sprite> dropIcon;
    Ref<engine::Sprite> menuIconLocked;
    Ref<engine::Sprite> menuIconTeaser;
    Ref<engine::Sprite> resultsIcon;
    TextKey menuUnlockMakro;
    int menuOrderInSelection = 0;
    CharacterIdentity menuUnlockBossIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    int comboValue = 100;
    float despawnExtraDistance = 0;             // added to the squared distance from the camera at which the aircraft is removed
    bool alwaysUseOwnReloadTime = false;
    AircraftAttributes aircraftAttributes;
    std::vector<AircraftAttributes> aircraftQualityAttributes;      // one for each quality
    DifficultyModule difficultyModule;
    int weaponSyncValue = 0;
    float overwrittenReloadTimeValue = 0;       // seconds for all weapons, if overwriteReloadTime is set
    bool overwriteReloadTime = false;
    Guid<FlightPathData> defaultPreviewFlightPathID = "be16a041-b23f-4d50-a0fe-79164beffcb0";
    std::string defaultPreviewFlightPathVariantID = "f5c907b6-ab10-4435-8f21-9d3c0ca2853b";
    bool specificPreviewFlightVariant = false;

    const std::vector<WeaponSlotData>& weaponsSlotData() const override { return weaponSlotDatas; }
    int maxSlotWeapons() const override { return maxUpgradeLevel; }
};

} // namespace Vask
