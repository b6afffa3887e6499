/*
 * Holds the vibration curves that belong to the game as a whole, sorted into groups by the
 * occasion on which they play. The groups are plain structs with a fixed member for each curve,
 * while levelSpecific is open and takes curves under names that content chooses. GlobalData keeps
 * one object of this type by value.
 */
#pragma once

#include "database/VibrationCurve.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace Vask {

/// All vibrations of pads that are not set in the record of a weapon or skill.
struct GlobalVibrationData {
    // As in the other groups, content may give a curve as a plain list, which
    // VibrationCurve::PrepareSource turns into both amplitudes.
    struct MenuData {
        VibrationCurve menuMovement;
        VibrationCurve menuSelection;
    };
    struct SpecialSkills {
        VibrationCurve skillStanceDefense;
        VibrationCurve skillStanceOffense;
        VibrationCurve skillMeteorDeath;
        VibrationCurve skillAirMineDrop;
        VibrationCurve skillRocketLaunch;
        VibrationCurve skillHellRing;
        VibrationCurve skillTornado;
        VibrationCurve skillBulletStormCircle;
        VibrationCurve skillBulletStormShot;
        VibrationCurve skillShieldLoop;
        VibrationCurve skillFreezingColdDrop;
        VibrationCurve skillPowerupPickup;
    };
    struct Misc {
        VibrationCurve death;
        VibrationCurve weaponFlamethrower;
        VibrationCurve collisionEnemy;
        VibrationCurve weaponLaserBeam;
    };
    struct LevelEnd {
        VibrationCurve medal;
        VibrationCurve plate;
        VibrationCurve planes;
        VibrationCurve gameOver;
    };
    // The members with Start and Loop, or Start and End, are separate curves: nothing here links
    // them or plays one after the other.
    struct Event {
        VibrationCurve characterIntroA;
        VibrationCurve characterIntroB;
        VibrationCurve characterIntroBossA;
        VibrationCurve characterIntroBossB;
        VibrationCurve dialogRadioA;
        VibrationCurve hindrancePoisoned;
        VibrationCurve hindranceEnragedStart;
        VibrationCurve hindranceEnragedLoop;
        VibrationCurve layerChangeAscending;
        VibrationCurve layerChangeDescending;
        VibrationCurve pickupOrDropSuccess;
        VibrationCurve skip;
        VibrationCurve timeStopStart;
        VibrationCurve timeStopEnd;
    };
    struct Boss_Locomotive {
        VibrationCurve steam;
        VibrationCurve warning;
    };
    struct Boss_Satellite {
        VibrationCurve finalExplode;
        VibrationCurve deathExplosion;
        VibrationCurve killEmAll;
    };
    struct Boss_Wolfpack {
        VibrationCurve darkness;
        VibrationCurve lockTarget;
    };
    struct Boss_Snake {
        VibrationCurve corruption;
    };

    // The groups are held by value, so each one exists even if content leaves it out, and its
    // curves then have the defaults of VibrationCurve. The names of these members, not those of
    // the types, stand in the field list.
    MenuData menuData;
    SpecialSkills specialSkillData;
    Misc misc;
    LevelEnd levelEnd;
    Event eventData;
    Boss_Locomotive bossLocomotive;
    Boss_Satellite bossSatellite;
    Boss_Wolfpack bossWolfpack;
    Boss_Snake bossSnake;
    /// Vibrations for moments in levels, such as a tremor, by name. EventData_Vibration and PlaySfxOnAwake refer to these names.
    engine::OrderedMap<std::string, VibrationCurve> levelSpecific;
};

} // namespace Vask
