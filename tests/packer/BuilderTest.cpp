/*
 * Builds a small set of content files with the packer and then judges the result, either by
 * loading it through the engine or by reading the problems that the build lists. The fixture
 * writes the files of `good` before a test body starts; the test adds, alters or removes some,
 * calls Run(), and looks at the problems, the count of written files and the files under out.
 * Tests that load assets must first point the engine at the out folder and open the bundles. The
 * asset and component types declared here exist to give the packer fields of different kinds to
 * fill.
 */
#include "packer/Builder.h"

#include "engine/animation/Animator.h"
#include "engine/base/Files.h"
#include "engine/base/Static.h"
#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "packer/Survey.h"
#include "support/AssetsTest.h"

#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace {

// Has one field for each kind of value that the records below write: a number, a reference to its
// own class, a reference to a template, a map and a list.
struct WeaponRecord : Asset {
    int damage = 0;
    // May form a ring: in `good` the Cannon names the Laser, and the Laser names the Cannon by its
    // guid.
    Ref<WeaponRecord> next;
    Ref<Template> shot;
    // When a record uses another one, maps are merged key by key, while a list such as `steps` is
    // replaced as a whole. ShortFormsAreSpelledOut relies on both.
    OrderedMap<std::string, int> prices;
    std::vector<int> steps;
};
// The names given here are the keys that the yaml files use.
FIELDS(WeaponRecord, Asset, damage, next, shot, prices, steps)

/// An asset whose fields are computed, when it is packed, from the weapon records in the same folder.
struct Arsenal : Asset {
    // Comes from the yaml file, unlike the two fields below it, which OnPack fills.
    std::string title;
    std::vector<Ref<WeaponRecord>> weapons;
    int strongest = 0;

    // Collects the records that lie in the folder of this asset, so its result depends on files
    // that its own yaml never names. The maximum starts from 0: with Cannon at damage 5 and Laser
    // at the default 0, `strongest` becomes 5.
    void OnPack() {
        for (WeaponRecord* weapon : Assets::LoadAll<WeaponRecord>(PathFolder(path))) {
            weapons.push_back(weapon);
            strongest = std::max(strongest, weapon->damage);
        }
    }
};
FIELDS(Arsenal, Asset, title, weapons, strongest)

struct Turret : Component {
    // The defaults differ from the values in Turret.prefab.yaml (2 and 3), so a test can tell a
    // value that was packed from one that was left alone.
    float rate = 1;
    float reach = 1;
    // Written as a path below the object that carries the component, such as Barrel/Tip, so every
    // copy of the template has to point at its own Tip.
    Ref<SceneObject> muzzle;
    Ref<WeaponRecord> weapon;
    // Written as the name of a template, and it means the Turret on the top object of that
    // template. A template without one there is a mistake, as the case with Shot shows.
    Ref<Turret> spare;
};
FIELDS(Turret, Component, rate, reach, muzzle, weapon, spare)

const std::map<std::string, std::string> good = {
    {"bundles.yaml", R"(
packages:
  - {name: BaseGame, number: 0, folder: base, path: Assets}
  - {name: Islands, number: 3, folder: islands, path: Assets/DLC/Islands}
languages: [en, de]
bundles:
  Texts/*: builtin
  Resource/Texts/*: builtin
  Resource/Songs/*_quiet_*: "quiet_{*}"
  Scenes/*: "scenes_{name}"
  Resource/*: assets_resources
)"},
    {"base/Texts/en.txt/hud.txt", "\"HIT\" = \"Hit\"\n"},
    {"base/Texts/en.txt/menu.txt", "\"PLAY\" = \"Play\"\n"},
    {"texts/hud.txt", "# Words\nT_LEFT\n  en: {N} left: \"{WHO}\"\n  de: {WHO}: noch {N}\nT_NAME\n  all: Vask\n"},
    {"base/Resource/Weapons/Cannon.asset.yaml", "class: WeaponRecord\nguid: 3d1f40c0\ndamage: 5\nnext: Laser\nshot: Weapons/Shot\n"},
    {"base/Resource/Weapons/Laser.asset.yaml", "class: WeaponRecord\nnext: 3d1f40c0\n"},
    {"base/Resource/Weapons/Shot.prefab.yaml", "{}\n"},
    {"base/Resource/Weapons/All.asset.yaml", "class: Arsenal\ntitle: Weapons\n"},
    {"base/Resource/Turret.prefab.yaml", R"(
components:
  - Turret: {rate: 2, reach: 3, muzzle: Barrel/Tip, weapon: Cannon}
children:
  - name: Barrel
    children: [{name: Tip}]
)"},
    {"base/Resource/Twin.prefab.yaml", R"(
use: Turret
components: [Turret: {rate: 4}]
children:
  - {change: Barrel/Tip, at: [0, 2]}
  - {name: Second, use: Turret, at: [1, 0], components: [Turret: {spare: Turret}]}
)"},
    {"islands/Scenes/Reef.scene/land.yaml", "objects:\n  - {name: Island, use: Twin}\n"},
    {"islands/Scenes/Reef.scene/life.yaml", "objects:\n  - {change: Island, children: [{name: Crab}]}\n"},
};

// Gives each test the complete set of good files, so a test needs to write only what differs from
// it.
class BuilderTest : public AssetsTest {
protected:
    BuilderTest() { Put(good); }

    // A file that does not exist reads as an empty text, so comparing with "" also tells whether
    // it was written at all.
    std::string Output(const std::string& name) { return ReadFile(folder + "/out/" + name).value_or(""); }
};

} // namespace

// Follows the content all the way: the yaml files are built, the bundles opened, and the objects
// compared with what the yaml says.
TEST_F(BuilderTest, TheGameReadsWhatWasBuilt) {
    packer::Build build = Run();
    // Adds each problem as a failure of its own, so the log names what went wrong before the later
    // checks fail because of it.
    for (const std::string& problem : build.problems.Lines()) ADD_FAILURE() << problem;
    EXPECT_EQ(build.written, 4);

    // From here on the engine reads from the output of the build.
    SetContentFolder(folder + "/out");
    // The folder en.txt holds two files, and they come out as one asset, hud.txt before menu.txt.
    EXPECT_EQ(Assets::Load<TextAsset>("Assets/Texts/en.txt")->text, "\"HIT\" = \"Hit\"\n\"PLAY\" = \"Play\"\n");
    // Both bundles are opened before anything is loaded, since the scene in the second uses
    // templates and records from the first.
    ASSERT_TRUE(Bundle::Open(folder + "/out/AssetBundles/BaseGame/basegame_assets_resources"));
    ASSERT_TRUE(Bundle::Open(folder + "/out/AssetBundles/Islands/islands_scenes_reef"));
    auto* cannon = Assets::Load<WeaponRecord>("Assets/Resource/Weapons/Cannon.asset");
    ASSERT_TRUE(cannon);
    EXPECT_EQ(cannon->damage, 5);
    // Cannon refers to Laser by name and Laser to Cannon by guid. Two steps must lead back to the
    // very same object, not to an equal copy.
    EXPECT_EQ(cannon->next->next.Get(), cannon);
    EXPECT_EQ(cannon->shot->Name(), "Shot");

    auto* arsenal = Assets::Load<Arsenal>("Assets/Resource/Weapons/All.asset");
    ASSERT_TRUE(arsenal);
    EXPECT_EQ(arsenal->title, "Weapons");
    ASSERT_EQ(arsenal->weapons.size(), 2u);
    // The references that OnPack collected must survive packing as references to the loaded
    // records. Cannon stands first and Laser second.
    EXPECT_EQ(arsenal->weapons[0].Get(), cannon);
    EXPECT_EQ(arsenal->strongest, 5);

    // The scene is put together from two files: land.yaml creates Island, and life.yaml changes it
    // by adding Crab.
    ASSERT_TRUE(Scenes::Load("Reef", Scenes::Alone));
    SceneObject* island = FindObject("Island");
    ASSERT_TRUE(island);
    auto* first = island->Get<Turret>();
    auto* second = island->Find("Second")->Get<Turret>();
    // Twin sets only the rate, to 4. The reach of 3 has to come through from Turret, which Twin
    // uses.
    EXPECT_EQ(first->rate, 4);
    EXPECT_EQ(first->reach, 3);
    EXPECT_EQ(first->weapon.Get(), cannon);
    // The path must be resolved inside this copy. Twin also moves that Tip to [0, 2], and the z
    // that is not written becomes 0.
    EXPECT_EQ(first->muzzle.Get(), island->Find("Barrel/Tip"));
    EXPECT_EQ(first->muzzle->LocalPosition(), Vec3(0, 2, 0));
    // Second uses Turret directly, so it has the rate 2 of that template and not the 4 that Twin
    // gives to its own top object.
    EXPECT_EQ(second->rate, 2);
    EXPECT_EQ(second->muzzle.Get(), island->Find("Second/Barrel/Tip"));
    // Second is built from Turret and refers to Turret as its spare as well, which must not be
    // mistaken for a template that uses itself.
    EXPECT_TRUE(second->spare);
    EXPECT_TRUE(island->Find("Crab"));
    // Loading can go wrong without any of the checks above noticing, so the log must hold no
    // errors either.
    EXPECT_EQ(log.Count(LogLevel::Error), 0);

    Problems problems;
    Data index = *ParseYaml(Output("AssetBundles/BundleContent.yaml"), "index", problems);
    // The key is the number of the package in bundles.yaml, which is 3 for Islands.
    EXPECT_EQ(index["dlcToBundleMapping"]["3"], Data::List{"islands_scenes_reef"});
    const Data& resources = index["manifests"]["basegame_assets_resources"];
    // The six are All, Cannon, Laser, Shot, Turret and Twin. They are listed by path, so Turret
    // and Twin come before the folder Weapons, and Cannon, after All, has the index 3.
    ASSERT_EQ(resources["Assets"].Count(), 6u);
    EXPECT_EQ(resources["Assets"].Items()[3].Text(), "Assets/Resource/Weapons/Cannon.asset");
    EXPECT_EQ(resources["Guids"].Items()[3].Text(), "3d1f40c0");
    // Index 2 is All.asset, whose yaml gives no guid. The builder has to supply one, and it has 36
    // characters, while a guid that is written, as for Cannon, is kept as it stands.
    EXPECT_EQ(resources["Guids"].Items()[2].Text().size(), 36u);
    // Reef uses Twin, which lies in the resources of the base game, so the bundle of the scene has
    // to name that one.
    EXPECT_EQ(index["manifests"]["islands_scenes_reef"]["Dependencies"], Data::List{"basegame_assets_resources"});
}

// Covers the forms that save writing: several records or templates in one file, `use` with one or
// more names, defaults given by name, and bundle names taken from file names.
TEST_F(BuilderTest, ShortFormsAreSpelledOut) {
    // Mortar takes values from Cannon first, then from _Loaded, and _For_Mortar fills what is
    // still absent. So damage is 1, from _Gun by way of Cannon, and neither 9 nor 3; the shot
    // comes from _Loaded, as Cannon has none.
    Put("base/Resource/Guns/All.records.yaml", R"(
class: WeaponRecord
_Gun: {damage: 1, prices: {buy: 10, sell: 5}, steps: [1, 2]}
Cannon: {use: _Gun, guid: 77aa, prices: {sell: 7}, steps: [3]}
_Loaded: {damage: 9, shot: Shell}
Mortar: {use: [Cannon, _Loaded]}
_For_Mortar: {damage: 3, prices: {lend: 2}}
)");
    // Declares the template Shell in a file for many templates. Both _Loaded above and Sentry
    // below refer to it by name.
    Put("base/Resource/Guns/All.templates.yaml", "Shell: {use: Turret}");
    Put("base/Resource/Guns/Sentry.prefab.yaml", "components: [Turret: {spare: Shell}]");
    // The mark at the start must not become part of the first line, or the text would not be read
    // as before.
    Put("texts/hud.txt", "\uFEFF" + good.at("texts/hud.txt"));      // as some editors save it
    Put("base/Resource/Weapons/Cannon.asset.yaml", "class: WeaponRecord\nguid: 3d1f40c0\ndamage: 5");
    // Names no weapon any more: with a Cannon in Guns and another in Weapons, the bare name would
    // fit two records. A component that sets no fields may be written as its name alone.
    Put("base/Resource/Turret.prefab.yaml", "components: [Turret]\nchildren: [{name: Barrel, children: [{name: Tip}]}]");
    // Fits the line with two stars in bundles.yaml. The first star catches Far_Away, which becomes
    // the end of the bundle name in small letters: basegame_quiet_far_away.
    Put("base/Resource/Songs/Far_Away_quiet_1.txt", "la");
    packer::Build build = Run();
    for (const std::string& problem : build.problems.Lines()) ADD_FAILURE() << problem;
    SetContentFolder(folder + "/out");
    ASSERT_TRUE(Bundle::Open(folder + "/out/AssetBundles/BaseGame/basegame_assets_resources"));

    auto* mortar = Assets::Load<WeaponRecord>("Assets/Resource/Guns/Mortar.asset");
    ASSERT_TRUE(mortar);
    EXPECT_EQ(mortar->damage, 1) << "of the cannon beside it, not of the other one";
    // The map is merged across all levels: buy 10 from _Gun, sell 7 from Cannon in place of the 5
    // of _Gun, and lend 2 from _For_Mortar.
    EXPECT_EQ(mortar->prices["buy"], 10);
    EXPECT_EQ(mortar->prices["sell"], 7);
    EXPECT_EQ(mortar->prices["lend"], 2) << "given to it by name";
    // _Gun has [1, 2] and Cannon [3]. The list that comes first along `use` wins whole; nothing is
    // appended.
    EXPECT_EQ(mortar->steps, std::vector{3});
    // Shell is itself made with `use: Turret`, so its root must carry the Turret of that template.
    EXPECT_TRUE(mortar->shot->Root()->Get<Turret>());
    // A record whose name begins with an underscore serves others as a source and becomes no
    // asset.
    EXPECT_FALSE(Assets::Load<WeaponRecord>("Assets/Resource/Guns/_Gun.asset"));
    // The table is made from texts/hud.txt. Quotes inside a translation stay as they are, and what
    // is given under `all` lands in the table of each language.
    EXPECT_EQ(Assets::Load<TextAsset>("Assets/Resource/Texts/Localize/en.txt")->text,
              "\"T_LEFT\" = \"{N} left: \"{WHO}\"\"\n\"T_NAME\" = \"Vask\"\n");
    EXPECT_NE(Output("AssetBundles/BaseGame/basegame_quiet_far_away"), "");
}

// Each step builds in the same folder as the one before, so the order of the steps matters.
TEST_F(BuilderTest, OnlyWhatChangedIsWritten) {
    Run();
    EXPECT_TRUE(Run().isUpToDate);
    // Changes one text in a bundle of the base game; the other bundles must be left as they are,
    // hence one written file.
    Put("base/Texts/en.txt/menu.txt", "\"PLAY\" = \"Start\"\n");
    packer::Build build = Run();
    EXPECT_FALSE(build.isUpToDate);
    EXPECT_EQ(build.written, 1);
    // When the content of a package goes, its old bundle must go as well, or the game would still
    // find it.
    RemovePath(folder + "/assets/islands");
    Run();
    EXPECT_FALSE(FileExists(folder + "/out/AssetBundles/Islands/islands_scenes_reef"));
    // Nothing in the content has changed here. The builder has to notice that an output file is
    // absent and write just that one again.
    RemovePath(folder + "/out/builtin");
    EXPECT_EQ(Run().written, 1);
}

// Puts one mistake at a time into the good content, checks the message, and checks that the bundle
// from the first Run() is untouched.
TEST_F(BuilderTest, EveryMistakeIsReportedAndTheLastGoodBundlesStay) {
    Run();
    // Serves as the measure for all cases, so the good content must have been built first.
    const std::string before = Output("AssetBundles/BaseGame/basegame_assets_resources");
    const std::string weapon = "base/Resource/New.asset.yaml", object = "base/Resource/New.prefab.yaml";
    const std::string level = "class: LevelData\nblocks:\n  - elements:\n      - ";
    // The file is relative to the assets folder. The message is only a part of what is reported,
    // so a case can leave out the folders before the file name or the end of a long line.
    struct Case { std::string file, text, message; };
    const std::vector<Case> cases = {
        {weapon, "damage: 1", "New.asset.yaml: its class is missing"},
        {weapon, "class: WeaponRecrod", "New.asset.yaml:1: there is no class \"WeaponRecrod\"; is \"WeaponRecord\" meant?"},
        {weapon, "class: WeaponRecord\ndamge: 1", "New.asset.yaml:2: WeaponRecord: there is no field \"damge\"; is \"damage\" meant?"},
        {weapon, "class: WeaponRecord\ndamage: much", "New.asset.yaml:2: WeaponRecord.damage: a number is expected, not \"much\""},
        {weapon, "class: WeaponRecord\nnext: Lazer", "New.asset.yaml:2: WeaponRecord.next: there is no WeaponRecord \"Lazer\"; is \"Laser\" meant?"},
        {weapon, "class: WeaponRecord\nnext: Shot", "there is no WeaponRecord \"Shot\""},
        {weapon, "class: WeaponRecord\nguid: 3d1f40c0", "guid 3d1f40c0 belongs to "},
        {weapon, "class: [", "New.asset.yaml:1: "},
        {weapon, "class: WeaponRecord\n\tdamage: 1", "New.asset.yaml:2: indent with spaces"},
        {"base/Resource/Other/Laser.asset.yaml", "class: WeaponRecord", "Cannon.asset.yaml:4: WeaponRecord.next: \"Laser\" may be "},
        {"base/Resource/picture.tiff", "II", "picture.tiff: the builder knows no assets that end in \".tiff\""},
        {"base/Lost/New.txt", "", "New.txt: no line of bundles.yaml fits Assets/Lost/New.txt"},
        {object, "components: [Turet]", "New.prefab.yaml:1: there is no component \"Turet\"; is \"Turret\" meant?"},
        {object, "components: [Turret: {muzzle: Tip}]", "New.prefab.yaml:1: Turret.muzzle: there is no Template \"Tip\""},
        {object, "components: [Turret: {spare: Shot}]", "\"Assets/Resource/Weapons/Shot.prefab\" has no Turret on its top object"},
        {object, "components: [LevelBackgroundLayer]\nchildren:\n  - {name: Coast, at: [0, 499], components: [SpriteRenderer]}\n"
                 "  - {name: Cape, at: [0, 500], children: [{name: Rock, components: [SpriteRenderer]}]}",
         "New.prefab.yaml:4: \"Cape\" lies at y = 500"},
        {object, "use: Turett", "New.prefab.yaml:1: there is no template \"Turett\"; is \"Turret\" meant?"},
        {object, "use: New", "New.prefab.yaml:1: \"Assets/Resource/New.prefab\" uses itself"},
        {"base/Resource/Other/Turret.prefab.yaml", "{}", "Twin.prefab.yaml:2: \"Turret\" may be Assets/Resource/Other/Turret.prefab or "},
        {object, "components: {Turret: }", "New.prefab.yaml:1: components: a list is expected"},
        {object, "use: Turret\ncomponents:\n  - Turret:\n    spare: Twin", "New.prefab.yaml:3: a component is expected"},
        {object, "use: Turret\ncomponents: [Turret: Twin]", "New.prefab.yaml:2: Turret: its fields are expected"},
        {"islands/Scenes/Reef.scene/more.yaml", "objcts: []", "more.yaml:1: a scene has no \"objcts\""},
        {"islands/Scenes/Cliff.scene.yaml", "- {name: Rock}", "Cliff.scene.yaml:1: a scene begins with \"objects:\""},
        {object, "use: Turret\nchildren: [{change: Barel}]", "New.prefab.yaml:2: there is no object \"Barel\" to change"},
        {"base/Texts/New.prefab.yaml", "components: [Turret: {weapon: Cannon}]", "it is built into the game, but needs Assets/Resource/Weapons/Cannon.asset"},
        {"islands/Scenes/Reef.scene/more.yaml", "objects: 3", "more.yaml:1: "},
        {weapon, "use: Canon", "New.asset.yaml:1: there is no record \"Canon\"; is \"Cannon\" meant?"},
        {weapon, "use: New", "New.asset.yaml:1: \"Assets/Resource/New.asset\" uses itself"},
        {"base/Resource/Weapons/More.records.yaml", "_For_Lazer: {damage: 2}", "More.records.yaml:1: there is no record \"Lazer\" in this folder"},
        {"base/Resource/Weapons/More.records.yaml", "class: WeaponRecord\nLaser:", "More.records.yaml:2: \"Laser\" is already in "},
        {object, "components: [Turret: {spare: New}]", "\"New\" is the file of this template itself"},
        {weapon, level + "EventData_AirObjectSpawn: {eventObjectName: Kite}", "New.asset.yaml:4: AirObject.name: there is no Template \"Prefabs/AirObjects/Kite\""},
        {weapon, level + "EventData_AirObjectDespawn: {skyObjectName: Kite}", "New.asset.yaml:4: AirObject.name: there is no Template \"Kite\""},
        {weapon, level + "EventData_CamFocus: {focusType: SKY_OBJ, skyObjectName: Kite}", "New.asset.yaml:4: AirObject.name: there is no Template \"Kite\""},
        {weapon, level + "EventData_PuppetAction: {puppetActionElements: [puppetActionID: Hop]}", "there is no puppet motion \"Hop\""},
        {weapon, "class: GroundUnitData\nprefabPath: GroundUnits/Tnak", "New.asset.yaml:2: there is no template \"GroundUnits/Tnak\""},
        {weapon, level + "spawnUnit: {aircraftDataIDs: [Wasp], formation: [\"0 1\"]}", "New.asset.yaml:4: SpawnUnitData: there is a 1 in the formation, but the last aircraft that the wave lists has the number 0"},
        {weapon, level + "spawnUnit: {formation: [\"0 o\"]}", "New.asset.yaml:4: SpawnUnitData: a formation consists of digits and blanks, not of \"o\""},
        {weapon, "class: FlightPathData\nways:\n  Up: [[0, 1], [0, up]]", "New.asset.yaml:3: FlightPathData: a point is [x, y]"},
        {"base/Resource/New.prefab.yaml", "components: [SoundBank: {groups: [{name: Gong, bus: Wepons}]}]", "New.prefab.yaml:1: there is no bus \"Wepons\""},
        {"base/Resource/New.prefab.yaml", "components: [StorybookObject: {ambientSoundName: Rian}]", "New.prefab.yaml:1: there is no sound group \"Rian\""},
        {weapon, level + "EventData_UTurn", "New.asset.yaml:4: LevelBlockElement: its fields are expected, {name: value, …}, not \"EventData_UTurn\""},
        {weapon, "class: LevelData\nmissionDataContainer: MissionData_War", "New.asset.yaml:2: MissionDataContainer: its fields are expected"},
        {weapon, level + "{EventData_UTurn: , delay: 2}", "New.asset.yaml:4: the last element of a block takes no delay"},
        {weapon, level + "{wave: [], until: 1}\n      - {wave: [], until: 1}", "New.asset.yaml:4: `until` cuts the delay of an element short"},
        {weapon, level + "EventData_Snippets: {snippetType: CS_QUIET_2}", "New.asset.yaml:4: the level has no music for CS_QUIET_2"},
        {weapon, "class: LevelData\nintroName: Music/reef_intro", "New.asset.yaml:2: there is no piece of music \"Music/reef_intro\""},
        {weapon, "class: LevelData\ngameplayPoolData: {path: Snippets/Gameplay/Reef}", "New.asset.yaml:2: there is no piece of music \"Music/reef_gameplay_"},
        {"base/Resource/New.prefab.yaml", "components: [SoundFxHandler: {soundFxPool: [Dash]}]", "New.prefab.yaml:1: there is no sound group \"Dash\""},
        {"sounds/gong.wav", "RIFF", "gong.wav: recordings belong in assets/base/Sounds/"},
        {weapon, "class: PilotClassData\npilotClasses:\n  - skillInfos:\n      - {skillLabel: DASH, skillRank: 2}", "New.asset.yaml:4: DASH has no rank 2"},
        {weapon, "class: PilotClassData\npilotClasses:\n  - skillInfos:\n      - {skillLabel: DASH, skillIndex: [1, 0]}\n      - {skillLabel: RAGE, skillIndex: [1, 0]}",
         "New.asset.yaml:5: RAGE has the same place in the tree"},
        {weapon, "class: PilotClassData\npilotClasses:\n  - skillInfos:\n      - {skillLabel: RAGE, dependencyLabel: [{skillLabel: DASH, rankOrChapter: 1}]}",
         "New.asset.yaml:4: RAGE can never be learned: it needs rank 1 of DASH"},
        {weapon, "class: PilotClassData\npilotClasses:\n  - skillInfos:\n      - {skillLabel: RAGE, skillRank: 2}", "New.asset.yaml:4: RAGE can never be learned: it needs rank 1 of RAGE"},
        {"texts/new.txt", "T_NEW\n  en: New", "new.txt:1: T_NEW is missing in de"},
        {"texts/new.txt", "\nT_NAME\n  all: Again", "new.txt:2: T_NAME is already at "},
        {"texts/new.txt", "T_NEW\n  en: {A}\n  de: {B}", "T_NEW has {A} as placeholders in en, but {B} in de"},
        {"texts/new.txt", "T_NEW\n  all: One\n  and two", "new.txt:3: a translation begins with its language"},
        {"texts/new.txt", "\"T_NEW\" = \"New\"", "new.txt:1: write a key alone"},
        {"base/Resource/Localize", "", "the builder writes these tables"},
        {"bundles.yaml", "packages: []", "there is no package"},
    };
    // A case must leave the content as good as it found it, or the next one would report the
    // mistake of this one too.
    for (const Case& bad : cases) {
        Put(bad.file, bad.text);
        packer::Build build = Run();
        std::string all;
        for (const std::string& line : build.problems.Lines()) all += line + "\n";
        // Looks through all lines together, as one mistake may be reported beside others.
        EXPECT_NE(all.find(bad.message), std::string::npos) << bad.text << "\n" << all;
        // One mistake anywhere must keep the bundles from being replaced, even where the faulty
        // file belongs to another package.
        EXPECT_EQ(Output("AssetBundles/BaseGame/basegame_assets_resources"), before) << bad.text;
        // A file of `good` gets its text back, and one that the case added is removed. The cast to
        // void gives both branches the same type.
        good.contains(bad.file) ? Put(bad.file, good.at(bad.file)) : void(RemovePath(folder + "/assets/" + bad.file));
    }
    // Now the mistakes are present together. Cases that share a file overwrite each other, so only
    // the last text of each file remains. bundles.yaml stays good, since the builder needs its
    // packages to find the content.
    for (const Case& bad : cases)
        if (bad.file != "bundles.yaml") Put(bad.file, bad.text);
    EXPECT_GT(Run().problems.Lines().size(), 2u);       // all that cannot be read, in one run
}

// A recipe in sounds and a recording in base/Sounds both stand for Assets/Sounds/gong.wav, and
// neither may silently win.
TEST_F(BuilderTest, ARecordingDoesNotMixWithTheRecipeOfItsName) {
    Put("sounds/gong.yaml", "layers: [{noise: white, decay: 0.01}]");
    Put("base/Sounds/gong.wav", "RIFF");
    const std::vector<std::string> problems = Run().problems.Lines();
    // Stops here if the list is empty, as front() needs at least one line.
    ASSERT_FALSE(problems.empty());
    // Checks the first line alone; further problems may follow it.
    EXPECT_NE(problems.front().find("gong.wav: \"Assets/Sounds/gong.wav\" is already made from "), std::string::npos) << problems.front();
}

// One mistake often breaks what refers to it. Only the cause should be told, so exactly one line
// is expected for each.
TEST_F(BuilderTest, WhatFollowsFromAMistakeIsNotReported) {
    const std::pair<std::string, std::string> mistakes[] = {
        {"base/Resource/Weapons/Laser.asset.yaml", "class: ["},                                 // the cannon refers to it
        {"base/Resource/Turret.prefab.yaml", "use: Nowhere\nchildren: [{change: Barrel}]"},     // the twin uses it, changes its barrel and needs its component
        {"base/Resource/New.asset.yaml", "class: LevelData\nblocks:\n  - elements: [{wvae: Wasp, way: Dive, until: 0}]"},
    };
    for (const auto& [file, text] : mistakes) {
        // The other files are good at this point, so the single line counted below belongs to this
        // mistake alone.
        Put(file, text);
        EXPECT_EQ(Run().problems.Lines().size(), 1u) << text;
        good.contains(file) ? Put(file, good.at(file)) : void(RemovePath(folder + "/assets/" + file));
    }
}

// Asks for the checks that make sense only for the complete game: fields that are not written,
// levels that lack a part or share a place, and texts that are not there.
TEST_F(BuilderTest, TheWholeGameLeavesNothingOut) {
    // Does by hand what Run() does elsewhere, because isWholeGame has to be set before the build
    // runs. Returns all lines as one text, ready to be searched.
    const auto problems = [&] {
        packer::Build build(folder + "/assets", folder + "/out");
        build.isWholeGame = true;
        build.Run();
        std::string all;
        for (const std::string& line : build.problems.Lines()) all += line + "\n";
        return all;
    };
    Put("base/Resource/Database/Guns.records.yaml", R"(
class: WeaponData
Mute: {timeToReload: 1, projectileWeaponData: null, muzzleFX: MuzzleBasic, muzzleFxSize: 1}
Quiet: {use: Mute, soundEffect: None}
Lamp: {numberOfBullets: 0}
MuteTwin: {use: Mute, numberOfBullets: 2}
)");
    // Neither this level nor Reef says which place it takes, so both end up at the same one.
    Put("base/Resource/Database/Cove.asset.yaml", "class: LevelData\nprefabPath: Cove\nblocks: []");
    Put("base/Resource/Database/Reef.asset.yaml", "class: LevelData\nprefabPath: Levels/Reff.prefab\nblocks:\n  - elements: [EventData_Boss: {bossEventType: NextPhase}, EventData_LevelStart: ]");
    // Has an object but no land, and no level above refers to it.
    Put("islands/Scenes/LevelScenes/Void.scene.yaml", "objects: [name: Void]");
    std::string all = problems();
    EXPECT_NE(all.find("Guns.records.yaml:3: WeaponData: the field soundEffect is missing"), std::string::npos) << all;
    // An explicit None counts as written, so Quiet must not be reported.
    EXPECT_EQ(all.find("Guns.records.yaml:4:"), std::string::npos) << all;
    EXPECT_NE(all.find("Guns.records.yaml:5: WeaponData: the field prefabPath is missing"), std::string::npos) << all;
    // MuteTwin lacks the same field as Mute, but the gap is reported once, at the record where it
    // begins.
    EXPECT_EQ(all.find("Guns.records.yaml:6:"), std::string::npos) << "told where the record that it uses begins: " << all;
    for (const char* missing : {"Void.scene.yaml: this level has no land", "Reef.asset.yaml: this level and Cove are both ALLIES 1-1",
                                "Reef.asset.yaml:2: there is no Assets/Scenes/LevelScenes/ALLIES/Reff.scene", "Reef.asset.yaml:3: a level begins with an EventData_LevelStart",
                                "Reef.asset.yaml:3: the level needs an EventData_LevelEnd", "Reef.asset.yaml:4: no boss has come yet"})
        EXPECT_NE(all.find(missing), std::string::npos) << all;
    // The texts of `good` hold only T_LEFT and T_NAME, so this key is absent in both languages
    // that bundles.yaml lists.
    EXPECT_NE(all.find("T_BUTTON_BACK has no text in de, en"), std::string::npos) << all;

    // Lies directly in Resource, while the records above lie in its folder Database. It also
    // misspells timeToReload.
    Put("base/Resource/Slow.asset.yaml", "class: WeaponData\ntimeToRelaod: 9");
    all = problems();
    EXPECT_NE(all.find("Slow.asset.yaml: the game does not find this record"), std::string::npos) << all;
    EXPECT_NE(all.find("Slow.asset.yaml:2: WeaponData: there is no field \"timeToRelaod\""), std::string::npos) << all;
    // The misspelt name leaves the real field without a value, but saying so as well would only
    // hide the cause. The search covers the whole output, not just the lines about Slow.
    EXPECT_EQ(all.find("is missing; write it"), std::string::npos) << "a misspelt field is told only as such: " << all;
}

// The build fills the survey with what the content uses; Tell() then compares this with the code
// and with defaults.txt in the folder it is given.
TEST_F(BuilderTest, ASurveyTellsWhatIsBuiltAndNeverUsed) {
    // Light writes a spread of 0, which is also the default, so it is still counted among the
    // fields that no record sets. Heavy brings the only DebuffData, and sets its duration alone.
    Put("base/Resource/Guns.records.yaml", "class: WeaponData\nLight: {timeToReload: 2, spread: 0, turretType: Tracking}\nHeavy: {timeToReload: 3, debuffData: {duration: 4}}");
    // A parade shows events off, so being used here does not make EventData_UTurn count as used.
    Put("base/Resource/Database/LevelData/LEVEL_PARADE.asset.yaml", "class: LevelData\nblocks: [elements: [{EventData_UTurn: , delay: 1}, {EventData_ShowHUD: {hudType: BUTTONS}}]]");
    // The code reads timeToReload, spread, duration and freeze. It only assigns maxAngle and names
    // aimingPause in a comment, neither of which is a read. The last line creates a component that
    // no template has.
    WriteFileWhole(folder + "/assets/../Gun.cpp", "FIELDS(Gun, Component, turnWeapon)\nfloat Wait() { return data.timeToReload + data->spread + data.debuffData.duration; }\n"
                                                  "void Halt() { data.maxAngle = 0; }   // data.aimingPause\nbool freezes = debuff.freeze;\nauto* eye = object->Add<AudioListener>();");
    packer::Survey survey;
    packer::Build build(folder + "/assets", folder + "/out");
    // Has to be set before Run(), and the survey must outlive the build that fills it.
    build.survey = &survey;
    build.Run();
    // Finds only whole lines. The line break put in front lets the first line match as well, and
    // the one behind keeps a name from matching the start of a longer one.
    const auto has = [](const std::string& told, const char* line) { return ("\n" + told).find(std::string("\n") + line + "\n") != std::string::npos; };
    const std::string told = survey.Tell(folder);
    // Of the fields that Gun.cpp reads, only freeze and spread are never set to anything but their
    // defaults; 1 and 2 are the numbers of objects looked at.
    EXPECT_TRUE(told.starts_with("DebuffData: fields that none of 1 sets\n    freeze: false\nWeaponData: fields that none of 2 sets\n    spread: 0\n")) << told;
    // Tracking is not in the list, because Light chooses it.
    EXPECT_TRUE(has(told, "WeaponRotationType: values that no content chooses: PingPong Continuous TrackingGroundUnit TrackingGroundAndPingPong ContinuousGlobal PingPongGlobal")) << told;
    for (const char* unused : {"    EventData_CamShake", "    EventData_UTurn", "    Rotator"}) EXPECT_TRUE(has(told, unused)) << unused << " is not used, or by a parade alone";
    for (const char* used : {"    Turret", "    AudioListener"}) EXPECT_FALSE(has(told, used)) << used << " is in a template, or made by the code";

    // Gives reasons for most of what was told above: for a single field, for everything about an
    // event with `all`, for a component, and for two values of an enumeration. The spread under
    // DebuffData explains nothing that was reported.
    Put("../database/defaults.txt", "# Why.\nDebuffData\n    # of another class\n    spread\nWeaponData\n    # all fire straight\n    spread\n"
                                    "EventData_CamShake\n    # all is quiet\n    all\nComponents\n    Rotator\nEnumerations\n    WeaponRotationType.PingPong WeaponRotationType.Continuous\n");
    // The same survey is asked again without a new build, so only defaults.txt can account for the
    // difference.
    const std::string rest = survey.Tell(folder);
    EXPECT_TRUE(rest.starts_with("DebuffData: fields that none of 1 sets\n    freeze: false\n")) << "what has a reason in defaults.txt is not reported: " << rest;
    // PingPong and Continuous are gone from the line, while the values without a reason remain.
    EXPECT_TRUE(has(rest, "WeaponRotationType: values that no content chooses: TrackingGroundUnit TrackingGroundAndPingPong ContinuousGlobal PingPongGlobal")) << rest;
    for (const char* explained : {"    spread: 0", "    EventData_CamShake", "    Rotator"}) EXPECT_FALSE(has(rest, explained)) << explained;
    // A reason that fits no finding is reported itself, so the list of reasons cannot grow stale.
    EXPECT_TRUE(rest.ends_with("Reasons in defaults.txt that are no longer needed\n    DebuffData.spread\n")) << rest;
    EXPECT_FALSE(FileExists(folder + "/out")) << "nothing is written";
}

// Four processes build the same content into the same folder at once. Each must end without a
// problem, and together they must leave a complete output.
TEST_F(BuilderTest, TwoBuildersWaitForEachOther) {
    std::vector<pid_t> builders;
    for (int i = 0; i < 4; ++i)
        if (const pid_t builder = fork(); builder != 0) builders.push_back(builder);
        else _exit(int(Run().problems.Lines().size()));
    for (const pid_t builder : builders) {
        // Starts at a value that is no success, so a failed waitpid is not taken for a good build.
        // A child ended by a signal also gives a status other than 0.
        int status = -1;
        waitpid(builder, &status, 0);
        EXPECT_EQ(status, 0);
    }
    EXPECT_TRUE(Run().isUpToDate);
}

// Bundles may depend on each other in one direction only.
TEST_F(BuilderTest, BundlesThatNeedEachOtherAreRefused) {
    // Menu goes into a scene bundle of its own and needs the Cannon in the resources. That alone
    // is allowed.
    Put("base/Scenes/Menu.prefab.yaml", "components: [Turret: {weapon: Cannon}]");
    EXPECT_TRUE(Run().problems.IsEmpty());
    // Now a record in the resources needs Menu, which closes the ring between the two bundles.
    Put("base/Resource/Bad.asset.yaml", "class: WeaponRecord\nshot: Menu");
    packer::Build build = Run();
    // Exactly one line is expected for the ring, not one from either side; the check also guards
    // the access by index below.
    ASSERT_EQ(build.problems.Lines().size(), 1u);
    EXPECT_NE(build.problems.Lines()[0].find("in turn needs"), std::string::npos) << build.problems.Lines()[0];
}

// First plays clips that fit their objects, then puts the same controller on an object that lacks
// what the clip moves.
TEST_F(BuilderTest, ClipsFitWhatTheyMove) {
    // Moves a child, a number of a component and a reference. The rate goes evenly from 1 to 3
    // within a second; the weapon cannot be blended and jumps from Cannon to Laser at 0.2.
    Put("base/Resource/Recoil.anim.yaml", "tracks:\n  Barrel.y: {0: 0, 0.1: [-0.2, out], 0.5: 0}\n  Turret.rate: {0: 1, 1: 3}\n  Turret.weapon: {0: Cannon, 0.2: Laser}");
    // Rest has no clip, which is allowed, and Fire goes back to it when its clip ends.
    Put("base/Resource/Gun.controller.yaml", "states: {Rest: , Fire: {clip: Recoil, then: Rest}}");
    Put("base/Resource/Gun.prefab.yaml", "use: Turret\ncomponents: [Animator: {controller: Gun}]");
    // Lists its states within the component, so it needs no controller file.
    Put("base/Resource/Toy.prefab.yaml", "use: Turret\ncomponents:\n  - Animator:\n      states: {Fire: Recoil}");
    packer::Build build = Run();
    for (const std::string& problem : build.problems.Lines()) ADD_FAILURE() << problem;
    SetContentFolder(folder + "/out");
    ASSERT_TRUE(Bundle::Open(folder + "/out/AssetBundles/BaseGame/basegame_assets_resources"));
    SceneObject* gun = Instantiate(Assets::Load<Template>("Assets/Resource/Gun.prefab")->Root());
    gun->Get<Animator>()->Play("Fire");
    Step(31);
    // 2 lies halfway between 1 and 3, so the clip stands at 0.5 seconds. The key at 0.2 has passed
    // by then, which is why the weapon is the Laser.
    EXPECT_EQ(gun->Get<Turret>()->rate, 2);
    EXPECT_EQ(gun->Get<Turret>()->weapon->Name(), "Laser");
    // Nothing was played by hand, so this is the length of the state that the animator starts
    // with: Recoil, whose last key is at 1.
    EXPECT_EQ(Instantiate(Assets::Load<Template>("Assets/Resource/Toy.prefab")->Root())->Get<Animator>()->CurrentLength(), 1);

    // Has neither a Barrel nor a Turret. Both gaps must be told, at the line that sets the
    // controller and not in the clip, which is good in itself.
    Put("base/Resource/Shell.prefab.yaml", "components:\n  - Animator: {controller: Gun}");
    packer::Build broken = Run();
    std::string all;
    for (const std::string& line : broken.problems.Lines()) all += line + "\n";
    EXPECT_NE(all.find("Shell.prefab.yaml:2: Animator.controller: \"Assets/Resource/Recoil.anim\" moves \"Barrel\", and there is no such object"), std::string::npos) << all;
    EXPECT_NE(all.find("\"Assets/Resource/Recoil.anim\" needs a Turret\n"), std::string::npos) << all;
}

// Starts from a boss without mistakes and breaks one thing in each row. The data of the boss, its
// template, the clip and the flight paths lie in four files, so most rows concern how they fit
// together.
TEST_F(BuilderTest, ABossLacksNothingThatItsFightNeeds) {
    // A pattern has one sign for each gun: a single x for the one gun of phase 0, eight for phase
    // 1, and three for phase 2. The third gun of phase 2 is there only on the difficulties it
    // lists.
    const std::map<std::string, std::string> boss = {
        {"base/Resource/Giant.asset.yaml", R"(
class: BossData
prefabPath: Saucer
paths: Rounds
phases:
  - {ways: [Eight], guns: [{on: Boss_UFO_RootTop}], weakSpots: [{part: Boss_UFO_RootTop}]}
  - {guns: [{}, {}, {}, {}, {}, {}, {}, {slot: 8}], weakSpots: [{part: Boss_UFO_RootBottom, guns: [7]}]}
  - {ways: [EightMirrored], guns: [{}, {}, {only: [EASY, NORMAL, HARD]}], weakSpots: [{part: Rocket}]}
)"},
        {"base/Resource/Saucer.prefab.yaml", R"yaml(
components:
  - Boss_Ufo: {rocketDummy: Rocket, P3RotationAcceleration: 1}
  - ShootingPatternList: {phaseIndex: 0, patterns: ["x 1 !0"]}
  - ShootingPatternList: {phaseIndex: 1, patterns: ["(xxxxxxxx 0.2)*2, - 1 random"]}
  - ShootingPatternList: {phaseIndex: 2, patterns: ["ww. 1, xx. 1"]}
  - Animator: {clip: Launch}
children: [{name: Boss_UFO_RootTop}, {name: Boss_UFO_RootBottom, children: [{name: Boss_UFO_Bottom}]}, {name: Rocket}]
)yaml"},
        {"base/Resource/Launch.anim.yaml", "events: {1: LaunchRocket}\n"},
        {"base/Resource/Rounds.asset.yaml", "class: FlightPathData\nways: {Eight: [[0, 0], [0.2, 0.1], [0.2, -0.1], round]}\n"},
    };
    // Each row replaces `from` by `to` and expects `said` among the problems. The first row
    // changes nothing and proves that the boss is good as it stands. Guns count from 0 by their
    // place in the list, so phase 1 with its eight guns has no gun 8, although the last one has
    // the slot 8.
    const struct {
        std::string from, to, said;
    } rows[] = {{"", "", ""},
                {"prefabPath: Saucer", "prefabPath: Cup", "no template \"Cup\""},
                {"part: Rocket", "part: Boss_UFO_Bottom", "Giant.asset.yaml:8: the boss has no part \"Boss_UFO_Bottom\""},
                {"[Eight]", "[Nine]", "no flight path \"Nine\""},
                {"guns: [7]", "guns: [8]", "no gun 8 in phase 1"},
                {"EASY, NORMAL, HARD", "EASY, NORMAL", "needs 3 guns in phase 2"},
                {"x 1 !0", "xx 1", "1 guns in phase 0, but patterns for 2"},
                {"!0", "!1", "has no signal 1"},
                {"0.2)*2", "0.2 *2", "a bracket is not closed"},
                {"phaseIndex: 2", "phaseIndex: 2, difficultyIndex: 1", "needs a ShootingPatternList for phase 2"},
                {"rocketDummy: Rocket, ", "", "needs a value for its field rocketDummy"},
                {"1: LaunchRocket", "1: ShowRocketDummy", "waits for LaunchRocket"}};
    for (const auto& [from, to, said] : rows) {
        // Takes the text as a copy, so the change of one row does not reach the next.
        for (auto [name, text] : boss) {
            // Files without the text are written unchanged, which also undoes the row before. An
            // empty `from` is found at 0 and replaces nothing.
            if (const std::size_t at = text.find(from); at != text.npos) text.replace(at, from.size(), to);
            Put(name, text);
        }
        std::string all;
        // The build is named in the head of the loop to keep it alive while its lines are read.
        for (const packer::Build build = Run(); const std::string& line : build.problems.Lines()) all += line + "\n";
        // An empty `said` asks for no problems at all; otherwise the message has to be among them.
        EXPECT_TRUE(said.empty() ? all.empty() : all.find(said) != all.npos) << to << ": " << all;
    }
}
