#include "support/AssetsTest.h"

#include <gmock/gmock.h>

namespace {

class DamageCheckTest : public AssetsTest {
protected:
    std::vector<std::string> ProblemsOf(const std::string& level) const {
        Put({
            {"bundles.yaml", "packages: [{name: BaseGame, number: 0, folder: base, path: Assets}]\nbundles: {Resource/*: resources, Scenes/*: scenes}\n"},
            {"base/Resource/Projectiles/Beam.prefab.yaml", "components: [LaserBeam]\n"},
            {"base/Resource/Projectiles/Shell.prefab.yaml", "components: [Projectile]\n"},
            {"base/Resource/Database/ProjectileData/All.records.yaml", "class: ProjectileData\nBeam: {prefabPath: Projectiles/Beam}\nShell: {prefabPath: Projectiles/Shell}\n"},
            {"base/Resource/Database/WeaponData/All.records.yaml",
             "class: WeaponData\n"
             "Cannon: {difficultyModule: {difficultySettingsMode: [{gameDifficulty: HARD, damageBonus: 10}]},\n"
             "         projectileWeaponData: {projectileData: Shell, damageMin: 10, damageMax: 30}}\n"
             "Laser: {projectileWeaponData: {projectileData: Beam, damageMin: 100, damageMax: 300}}\n"},
            {"base/Resource/Database/AircraftData/All.records.yaml",
             "class: AircraftData\nDart: {weaponSlotDatas: [weaponUpgradePath: [Cannon]]}\nLance: {weaponSlotDatas: [weaponUpgradePath: [Laser]]}\n"},
            {"base/Resource/Database/GroundUnitData/Tank.asset.yaml", "class: GroundUnitData\nweaponSlots: [weaponUpgradePath: [Cannon]]\n"},
            {"base/Scenes/Reef.scene.yaml", "objects: [{name: Reef, components: [GroundUnitSpawner: {spawnerConfiguration: {unitData: Tank}}]}]\n"},
            {"base/Resource/Database/LevelData/Reef.asset.yaml", "class: LevelData\nprefabPath: Reef.prefab\n" + level},
        });
        return Run().problems.Lines();
    }
};

TEST_F(DamageCheckTest, AShotThatTakesTooMuchOfALifeIsRefused) {
    const std::string wake = "EventData_BackgroundSpawn: {usedState: SELECTED, spawnFaction: AXIS, usedModifiers: [false, true], groundUnitModifiers: ";
    const struct { std::string level, refusal; } rows[] = {
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2}}]]", ""},
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2.1}}]]", "Reef.asset.yaml:3: a shot of Dart takes 63 on NORMAL; 60 is"},
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2.1}}]]\nchapterNumber: 3", ""},
        {"blocks: [elements: [{wave: Dart, modifiers: {damageModifier: 2}}]]\nenemiesOnHard: {damageModifier: 1.1}", "Dart takes 88 on HARD; 80 is"},
        {"blocks: [elements: [{wave: Dart, isFaction: PLAYER, modifiers: {damageModifier: 9}}]]", ""},
        {"blocks: [elements: [{wave: Lance}]]", ""},
        {"blocks: [elements: [" + wake + "[1, 2, 0]}]]", ""},
        {"blocks: [elements: [" + wake + "[1, 2.1, 0]}]]", "Tank takes 63"},
    };
    for (const auto& [level, refusal] : rows) {
        SCOPED_TRACE(level);
        const std::vector<std::string> problems = ProblemsOf(level);
        if (refusal.empty()) EXPECT_THAT(problems, testing::IsEmpty());
        else EXPECT_THAT(problems, testing::Contains(testing::HasSubstr(refusal)));
    }
}

} // namespace
