#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// The effects that the pool holds.
ENUM(FXPoolDict,
     DisplayPowerup = 234075998, MuzzleFlash_1 = 1595441633, AircraftDamageFireTrail = 943790251,
     AircraftDamageSmokeTrail = -1445752324, AircraftExplosionBasicBig = -1526656111,
     AircraftExplosionBasicSmall = 1778109272, AircraftExplosionPlayerDead = 713769156, AircraftUpgrade = -48054778,
     AircraftPlayerFire = -1576073075, DebuffElectro = -2146133768, DebuffFire = 129708234, DebuffIce = 1805302135,
     DebuffWind = 130214556, ImpactMiniExplosion = -811393864, GroundExplosionMetalBig = -2043152441,
     MuzzleBasic = -1718543827, MuzzleCannon = -1706765602, MuzzleFlak = -1302233711, MuzzleGatling = -2109602801,
     MuzzleLocWagonFireTurret = -142739869, MuzzleMG = 1124900827, MuzzleScorpionPoisonGun = 1405646988,
     MuzzleSubmarine = 1404291713, MuzzleTank = -1301826805, MuzzleElectro = 711167563, MuzzleFire = -1302236073,
     MuzzleBasicGreen = 1744246998, HindranceRageActivation = -658789523, DebuffPoison = 387142812,
     GroundExplosionConcreteBig = -1260622291, DisplayInfoLabel = 1976101988, DebuffShock = -262038898,
     Explosion_Meteor = -580645290, CritSign = 2016146135, MuzzleAir = 512176905, MuzzleIce = 512184394,
     FX_Display_Quality = -1082234667, FX_LINED_LABEL = 1468965048, FxMissionTarget = 561661547,
     Explosion_Bomber = -886542471, Muzzle_UFO_MG = 1623709977, FX_Display_InfoLabel_BitmapFont = -176511711,
     DebuffLaserShock = 1057183275, Display_InfoIcon = -908621468, DebuffFireBlue = 1642160196,
     FX_Aircraft_InstantKill = 1823577731, MissedShot = 1774078037, DebuffDarkness = -346710175,
     DebuffGhost = -273120645, DebuffFreeze = 103489579, Fx_Hallucination_Collect = 1425580455,
     BloodlustExplosion = -149147407, DebuffFear = 129703876, GhostExplosion = -14801562, GhostCrash = -1810749832,
     GhostSoul = 219157762, ShepherdExplosion = 1125989894, MuzzleRocketlauncher = -342697966,
     ShipExplosion = -236229607, FX_Impact_ElectroRed = -2021140655, FX_Impact_LifeDrain = -4068240,
     Explosion_ArmyCall = -623874107, FX_Muzzleflash_SatelliteAirmine = 1887239039, CrowMineExplosion = 1333804683,
     TeleportStart = -1564008207, TeleportEnd = -1336267602, FxTakeOver = 1187189735, MissionTakeOverDefault = 27088690,
     MissionTakeOverFire = 876395141, MissionTakeOverIce = -1787465396, MissionTakeOverWind = -1825378691,
     ArtefactGlow = 1522256713, FX_Muzzleflash_Mech_Plasma = 1812273447, FX_Muzzleflash_Mech_Rockets = -2086568742,
     HealEffect = -1492762317, FX_Impact_ElectroOrange = -1732181406, FX_BabySnakeKilled = 596401146,
     FX_Muzzle_Snake_Ice = -609155379)

} // namespace Vask
