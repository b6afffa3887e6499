/*
 * Lists the fields of the global vibrations for the FIELDS macro, one list for each nested group
 * and a last one that ties the groups together. A curve added to a group in the header must also
 * be added to its list here, under the same name.
 */
#include "database/GlobalVibrationData.h"

#include "engine/object/Fields.h"

namespace Vask {

using MenuData = GlobalVibrationData::MenuData;
// The alias gives the nested struct a short name for the macro. The groups below do the same.
FIELDS(MenuData, void, menuMovement, menuSelection)
using SpecialSkills = GlobalVibrationData::SpecialSkills;
FIELDS(SpecialSkills, void, skillStanceDefense, skillStanceOffense, skillMeteorDeath, skillAirMineDrop,
       skillRocketLaunch, skillHellRing, skillTornado, skillBulletStormCircle, skillBulletStormShot, skillShieldLoop,
       skillFreezingColdDrop, skillPowerupPickup)
using Misc = GlobalVibrationData::Misc;
FIELDS(Misc, void, death, weaponFlamethrower, collisionEnemy, weaponLaserBeam)
using LevelEnd = GlobalVibrationData::LevelEnd;
FIELDS(LevelEnd, void, medal, plate, planes, gameOver)
using Event = GlobalVibrationData::Event;
FIELDS(Event, void, characterIntroA, characterIntroB, characterIntroBossA, characterIntroBossB, dialogRadioA,
       hindrancePoisoned, hindranceEnragedStart, hindranceEnragedLoop, layerChangeAscending, layerChangeDescending,
       pickupOrDropSuccess, skip, timeStopStart, timeStopEnd)
using Boss_Locomotive = GlobalVibrationData::Boss_Locomotive;
FIELDS(Boss_Locomotive, void, steam, warning)
using Boss_Satellite = GlobalVibrationData::Boss_Satellite;
FIELDS(Boss_Satellite, void, finalExplode, deathExplosion, killEmAll)
using Boss_Wolfpack = GlobalVibrationData::Boss_Wolfpack;
FIELDS(Boss_Wolfpack, void, darkness, lockTarget)
using Boss_Snake = GlobalVibrationData::Boss_Snake;
// The list after this one names the members that hold the groups, such as bossSnake, and not their
// types. It also takes in levelSpecific, a map without a group.
FIELDS(Boss_Snake, void, corruption)
FIELDS(GlobalVibrationData, void, menuData, specialSkillData, misc, levelEnd, eventData, bossLocomotive, bossSatellite,
       bossWolfpack, bossSnake, levelSpecific)

} // namespace Vask
