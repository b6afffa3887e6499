/*
 * Builds a small asset folder around one level and checks which damage values the packer's run
 * refuses. ProblemsOf writes the same weapons and units on each call and appends the given level
 * text, so rows of the table differ by their level alone. The rows probe two bounds: a shot that
 * does too much on some difficulty, and a hit so weak that it comes to nothing.
 */
#include "support/AssetsTest.h"

#include <gmock/gmock.h>

namespace {

class DamageCheckTest : public AssetsTest {
protected:
    std::vector<std::string> ProblemsOf(const std::string& level) const {
        // Each aircraft carries one weapon, so a row picks the weapon by the wave it sends: Dart
        // fires Cannon, Moth fires Glimmer, and so on. The Tank shares Cannon with Dart.
        Put({
            {"bundles.yaml", "packages: [{name: BaseGame, number: 0, folder: base, path: Assets}]\nbundles: {Resource/*: resources, Scenes/*: scenes}\n"},
            {"base/Resource/Projectiles/Beam.prefab.yaml", "components: [LaserBeam]\n"},
            {"base/Resource/Projectiles/Shell.prefab.yaml", "components: [Projectile]\n"},
            {"base/Resource/Projectiles/Fumes.prefab.yaml", "components: [DamagingArea: {damageTick: 0.1}]\n"},
            {"base/Resource/Database/ProjectileData/All.records.yaml", "class: ProjectileData\nBeam: {prefabPath: Projectiles/Beam}\nShell: {prefabPath: Projectiles/Shell}\n"
             "Fumes: {prefabPath: Projectiles/Fumes}\n"},
            {"base/Resource/Database/WeaponData/All.records.yaml",
             "class: WeaponData\n"
             "Cannon: {difficultyModule: {difficultySettingsMode: [{gameDifficulty: HARD, damageBonus: 10}]},\n"
             "         projectileWeaponData: {projectileData: Shell, damageMin: 10, damageMax: 30}}\n"
             "Laser: {projectileWeaponData: {projectileData: Beam, damageMin: 100, damageMax: 300}}\n"
             "Glimmer: {projectileWeaponData: {projectileData: Beam, damageMin: 16, damageMax: 30}}\n"
             "Gas: {projectileWeaponData: {projectileData: Fumes, damageMin: 4, damageMax: 300}}\n"
             "Pin: {difficultyModule: {difficultySettingsMode: [{gameDifficulty: EASY, damageBonus: -2}],\n"
             "                         difficultySettingsMultiplayer: [{multiplayerAmount: 3, damageBonus: -1}]},\n"
             "      projectileWeaponData: {projectileData: Shell, damageMin: 3, damageMax: 5}}\n"
             "Balm: {projectileWeaponData: {projectileData: Shell, damageMin: 0, damageMax: 0}}\n"},
            {"base/Resource/Database/AircraftData/All.records.yaml",
             "class: AircraftData\nDart: {weaponSlotDatas: [weaponUpgradePath: [Cannon]]}\nLance: {weaponSlotDatas: [weaponUpgradePath: [Laser]]}\n"
             "Moth: {weaponSlotDatas: [weaponUpgradePath: [Glimmer]]}\nSpore: {weaponSlotDatas: [weaponUpgradePath: [Gas]]}\n"
             "Gnat: {weaponSlotDatas: [weaponUpgradePath: [Pin]]}\nMedic: {weaponSlotDatas: [weaponUpgradePath: [Balm]]}\n"},
            {"base/Resource/Database/GroundUnitData/Tank.asset.yaml", "class: GroundUnitData\nweaponSlots: [weaponUpgradePath: [Cannon]]\n"},
            {"base/Scenes/Reef.scene.yaml", "objects: [{name: Reef, components: [GroundUnitSpawner: {spawnerConfiguration: {unitData: Tank}}]}]\n"},
            {"base/Resource/Database/LevelData/Reef.asset.yaml", "class: LevelData\nprefabPath: Reef.prefab\n" + level},
        });
        return Run().problems.Lines();
    }
};

TEST_F(DamageCheckTest, AShotThatTakesTooMuchOfALifeOrNothingIsRefused) {
    // usedModifiers switches on the second of the groundUnitModifiers, which scales damage: [1,
    // 2.1, 0] makes the Tank's Cannon do 30 * 2.1 = 63.
    const std::string wake = "EventData_BackgroundSpawn: {usedState: SELECTED, spawnFaction: AXIS, usedModifiers: [false, true], groundUnitModifiers: ";
    // Cannon does up to 30, so a factor of 2 gives 60 and just passes, while 2.1 gives 63. On HARD
    // the bonus is added before the factors: (30 + 10) * 2 * 1.1 = 88. The lower bound starts from
    // damageMin: Glimmer's 16 comes to 0.48 for one beam hit, and 1.1 times that, 0.528, passes;
    // Gas does 4 * 0.1 = 0.4; Pin does 3 - 2 - 1 = 0. Balm, with 0 at both ends, is accepted.
    const struct { std::string level, refusal; } rows[] = {
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2}}]]", ""},
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2.1}}]]", "Reef.asset.yaml:3: a shot of Dart does 63 damage on NORMAL; at most 60 is"},
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2.1}}]]\nchapterNumber: 3", ""},
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2}}]]\nenemiesOnHard: {damageModifier: 1.1}", "Dart does 88 damage on HARD; at most 80 is"},
        {"blocks: [elements: [{wave: Dart, isFaction: PLAYER, modifiers: {damageModifier: 9}}]]", ""},
        {"blocks: [elements: [{wave: Lance}]]", ""},
        {"blocks: [elements: [" + wake + "[1, 2, 0]}]]", ""},
        {"blocks: [elements: [" + wake + "[1, 2.1, 0]}]]", "Tank does 63 damage"},

        {"blocks: [elements: [{wave: Moth}]]", "Reef.asset.yaml:3: a hit of Moth with its Glimmer does 0.48"},
        {"blocks: [elements: [{wave: Moth, modifiers: {damageModifier: 1.1}}]]", ""},
        {"blocks: [elements: [{wave: Spore}]]", "Gas does 0.4"},
        {"blocks: [elements: [{wave: Gnat}]]", "Pin does 0 damage"},
        {"blocks: [elements: [{wave: Medic}]]", ""},
        {"missionDataContainer: {MissionData_AirRace: {enemyID: Moth, enemyAltitude: MIDDLE}}\nblocks: [elements: [EventData_SpawnAirRaceEnemy: {}]]", "Glimmer does"},
        {"missionDataContainer: {MissionData_TakeOver: {}}\nblocks: [elements: [{EventData_SpawnTakeOverEnemy: {}, wave: Moth}]]", "Glimmer does"},
    };
    for (const auto& [level, refusal] : rows) {
        SCOPED_TRACE(level);
        const std::vector<std::string> problems = ProblemsOf(level);
        // A refused level may report other problems too, but an accepted one must report none.
        if (refusal.empty()) EXPECT_THAT(problems, testing::IsEmpty());
        else EXPECT_THAT(problems, testing::Contains(testing::HasSubstr(refusal)));
    }
}

} // namespace
