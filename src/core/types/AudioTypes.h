#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Sound banks that are loaded on demand.
ENUM(SoundGroup,
     MENU, INGAME_BASIC, PROPELLER_LIGHT, PROPELLER_HEAVY, JET_LIGHT, JET_HEAVY, BOSS_UFO, BOSS_LOCOMOTIVE, BOSS_TWINS,
     BOSS_SCORPION, BOSS_SHIP, BOSS_HYDRA, WEATHER, ZEPPELIN, BOSS_EAGLE, STORYBOOK, JUNKERS, BOSS_HELICOPTER, CROWS,
     BOSS_SATELLITE, BOSS_WOLFPACK, BOSS_CARRIER, BOSS_SNAKE, DOUGLAS, BOSS_DEMO_EAGLE, AIRCRAFTPACK_01_WEAPONS,
     HELICOPTER, UFO_SMALL)

/// An aircraft's engine, by its sound.
ENUM(EngineType, PROPELLER_LIGHT, PROPELLER_HEAVY, JET_LIGHT, JET_HEAVY, NONE, GHOST, HELICOPTER, UFO_SMALL)

ENUM(EngineSound, START, END, ASCENDING, DESCENDING, SELECT)

/// Sounds of a boss's weapon that charges up.
ENUM(PrewarmSounds, None, BossPrewarm, BossPrewarmSpecial)

/// What a weapon sounds like when it fires.
ENUM(WeaponSounds,
     None, BasicShot, CircleShot, EBomb, FireTrail, FlameThrower, FlamingBullets, LaserNightmare, MiniGun, Missile,
     SonicRing, ThunderBullet, BossLaserMg, BossLaserMgMulti, BossShotBasic, BossLaser, BossRocket, Wingman,
     BossFlamethrower, BossFireShot, EbombShots, BossLaserMgBurst, BossWindShot, BossCanon, BossPoisonShot, BossGatling,
     BossMineShot, MissileShort, BossWeaponElementalPlane_Fire, BossWeaponElementalPlane_Ice,
     BossWeaponElementalPlane_Storm, Flak, BossIceShot, BossBreath, BossVerySpecialShot, BossMissileShort,
     GermanBasicShot, GermanMinigun, GermanPoisonShot, GermanFireTrail, GermanLaser, GermanWingmanShot, GermanDarkHell,
     GermanNailbomb, GermanNailbombExplosion, GermanRotatingLaser, BossGhostMissile, GhostMissile, FireColumn,
     AntiAircraft, Mech_ElectroShot, EnergyRay, CrowGatling, CrowSpreadShot, RocketSilo_Rocket, BossMeteorShot,
     BossFreezingCloud)

/// Pools of short clips, from which the music of a level is put together.
ENUM(SnippetTypes, GAMEPLAY, CS_QUIET, CS_ACTION, GAMEPLAY_2, CS_QUIET_2, CS_ACTION_2, STING)

/// Situations of the game for which the mixer has its own settings.
ENUM(SnapshotType, GAMEPLAY, PAUSE, START, END, MAIN_MENU, CHARACTER_INTRO, STEALTH, STORYBOOK, SLOW_DOWN)

} // namespace Vask
