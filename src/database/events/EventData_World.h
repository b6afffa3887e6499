/*
 * Defines plain records of settings, one struct per kind of event, with data and no behaviour of
 * their own. Each derives from EventData, so a pointer to that base can hold any of them, and a
 * cast finds out the kind, as LevelData::GetPlayerAltitude does for a layer change. Numbers, flags
 * and enum values have initialisers here, so a record that sets only some of them keeps these
 * defaults for the others. Members of class type without an initialiser start as their own default
 * constructor leaves them.
 */
#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/LevelTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WorldTypes.h"
#include "database/events/EventData.h"

#include <string>
#include <vector>

namespace Vask {

// Events that change time, colours, weather, and objects on the map.

struct EventData_SlowMotion : EventData {
    SlowMoEffectTarget setting = SlowMoEffectTarget::GameplayAndPlayer;
    float slowMoFactor = 0.25f;
    float duration = 3;
    bool playSoundOutsideCutscene = true;
};

struct EventData_TimeStop : EventData {
    bool setTimeStop = false;
    bool freezeAllNonWingman = false;
    bool playSound = true;
};

struct EventData_ColorAction : EventData {
    Color colorActionColor;
    bool useAlpha = false;
    float alphaValue = 1;
    ColorizeType colorizeType = ColorizeType::WINGMAN;
    float resetColorTime = 0;
    WINGMAN_NAME wingmanIdentity = WINGMAN_NAME::DORRAN_QUILL;
};

struct EventData_LevelColorChange : EventData {
    Color newLevelColor;
    float newSaturationValue = 1;
};

struct EventData_WeatherModification : EventData {
    WeatherType weatherType = WeatherType::RAIN;
    float weatherMod = 0;
    bool changeWeatherColor = false;
    // Spelled out as four zeros, unlike the colours of the events above, which start as Color's
    // default constructor leaves them.
    Color weatherModColor{0, 0, 0, 0};
    bool turnOff = false;
    bool turnOffType = false;
    bool absoluteValue = false;
};

struct EventData_ChangeCloudDensity : EventData {
    ALTITUDE_ENUM m_TargetAltitude = ALTITUDE_ENUM::HIGH;
    bool m_UpdateCloudDensity = true;
    float m_NewCloudDensity = 0;
    bool m_UpdateCloudColor = false;
    Vec3 m_NewCloudColor;
    float m_NewCloudColorAlpha = 1;
};

struct EventData_NightLightToggle : EventData {
    bool toggle = false;
    bool flickering = false;
};

struct EventData_BackgroundSpawn : EventData {
    BackgroundObjectsType spawnType = BackgroundObjectsType::GROUND_UNIT;
    SpawnState usedState = SpawnState::DISABLED;
    int activationCount = 0;
    int inRandomCount = 0;
    Vec3 groundUnitModifiers;
    // A std::vector<bool> packs its elements, so no bool& or bool* can refer to one. It starts
    // empty, so check the size before reading by index.
    std::vector<bool> usedModifiers;
    bool instantRemoval = false;
    FACTION spawnFaction = FACTION::ALLIES;
    bool groundUnitsShooting = false;
    bool useFixActivationPosition = false;
    float fixActivationPosition = 0;
    bool disableFx = true;
    float activationOffset = 0;
    bool cameraIndependentSpawn = false;
    int specificID = 0;
    // Starts with one element of value 0, not as an empty list, so a loop over the default runs
    // once.
    std::vector<int> specificIDRange = {0};
    bool allowSpawnInCam = true;
    bool useRandomStartDelay = false;
    Vec2 randomStartDelay;
};

struct EventData_MapObjectActivation : EventData {
    std::string actionObjectName;
    SpecialInterestType actionObjectActivationType = SpecialInterestType::NONE;
    bool checkVisibilityOnCam = false;
    float activationDelay = 0;
    bool forcedActivation = false;
    int activationID = -1;
    bool useRandomActivationDelay = false;
    float maxActivationDelay = 1;
    int maxAmount = 0;
    bool ignoreCam = false;
};

struct EventData_GroundWeaponActivation : EventData {
    std::vector<bool> groundWeaponMatrix;
    float damageModifier = 1;
    float reloadExtraTime = 0;
};

struct EventData_Visibility : EventData {
    int wingmanCount = 0;
    std::vector<WINGMAN_NAME> wingmanName;
    bool visible = false;
    bool includeOutlines = true;
    bool fadeRenderers = false;
    float fadeValue = 1;
    bool changeStealthMissionVisibility = false;
    bool stealthMissionVisibility = true;
};

} // namespace Vask
