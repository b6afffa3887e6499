#include "packer/Builder.h"

#include "engine/base/Files.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <map>

#include <unistd.h>

namespace {

class DamageCheckTest : public SceneTest {
protected:
    ~DamageCheckTest() override { std::filesystem::remove_all(folder); }

    std::vector<std::string> ProblemsOf(const std::string& level) const {
        const std::map<std::string, std::string> assets = {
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
        };
        std::filesystem::remove_all(folder);
        for (const auto& [name, text] : assets) {
            std::filesystem::create_directories((folder / "assets" / name).parent_path());
            engine::WriteFileWhole((folder / "assets" / name).string(), text);
        }
        packer::Build build(folder / "assets", folder / "out");
        build.Run();
        return build.problems.Lines();
    }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / ("damage_" + std::to_string(getpid()));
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
