/*
 * Builds templates and scenes from YAML descriptions and checks that names in them become
 * references to the right objects. The fixture packs one template and two scenes into a bundle,
 * and the tests then find them by path through Assets and Scenes. Later tests cover loading scenes
 * at once and over several frames, and the messages that ObjectBuilder gives for mistakes.
 */
#include "engine/content/Scenes.h"

#include "engine/base/Static.h"
#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/Loading.h"
#include "engine/content/ObjectBuilder.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

struct Gun : Component {
    float rate = 1;
    Ref<SceneObject> muzzle;
    Ref<Gun> next;
    std::vector<Ref<Component>> all;
    Ref<Template> shot;
    Ref<Gun> spare;             // belongs to a template, not to the scene
    bool sawNext = false;
    // Remembers whether the reference was already set at this moment. sawNext is not in FIELDS, so
    // it can't come from the data.
    void OnCreate() override { sawNext = next && next->rate > 0; }
};
struct Shield : Component {};
FIELDS(Gun, Component, rate, muzzle, next, all, shot, spare)
FIELDS(Shield, Component)

Data Yaml(std::string_view text) {
    Problems problems;
    std::optional<Data> data = ParseYaml(text, "test.yaml", problems);
    EXPECT_TRUE(data) << problems.Lines()[0];
    return data.value_or(Data());
}

// The root has no name here and gets that of its file, which is why "next: Fighter" can refer to
// it. In "Wing#1" the number counts only components of the wanted type, from 0. It means the Gun
// with rate 4, although a Shield stands before both Guns.
const char* const fighter = R"(
tag: Player
components:
  - Gun: {rate: 2, muzzle: Wing/Tip, next: Wing, shot: Assets/Fighter.prefab}
children:
  - name: Wing
    at: [1, 2]
    angle: 90
    scale: 2
    components: [Shield, Gun: {rate: 3, next: "Wing#1"}, Gun: {rate: 4, next: Fighter, enabled: false}]
    children: [{name: Tip, active: false}]
)";

class ScenesTest : public SceneTest {
protected:
    ScenesTest() {
        BundleWriter writer;
        writer.Add("Assets/Fighter.prefab", "", "Template", Yaml(fighter), "");
        // spare names a template where a Gun is wanted, so it refers to the Gun on the template's
        // root.
        writer.Add("Assets/Scenes/Menu.scene", "", "SceneAsset", Yaml("objects: [{name: Title, components: [Gun: {spare: Assets/Fighter.prefab}]}]"), "");
        // A refers to B, which is described only after it.
        writer.Add("Assets/Scenes/Levels/Reef.scene", "", "SceneAsset", Yaml("objects: [{name: A, components: [Gun: {next: B}]}, {name: B, components: [Gun]}]"), "");
        Bundle::OpenBytes(writer.Finish(), "scenes");
    }
    ~ScenesTest() override { ResetStatics(); }
};

} // namespace

TEST_F(ScenesTest, TemplateIsBuiltWithItsReferences) {
    auto* found = Assets::Load<Template>("Assets/Fighter.prefab");
    ASSERT_TRUE(found);
    SceneObject* copy = Instantiate(found->Root());
    EXPECT_EQ(copy->name, "Fighter(Clone)");
    EXPECT_EQ(copy->tag, "Player");
    SceneObject* wing = copy->Find("Wing");
    ASSERT_TRUE(wing);
    EXPECT_EQ(wing->LocalPosition(), Vec3(1, 2, 0));
    EXPECT_EQ(wing->LocalAngles(), Vec3(0, 0, 90));
    EXPECT_EQ(wing->LocalScale(), Vec3(2));
    Gun* gun = copy->Get<Gun>();
    EXPECT_EQ(gun->rate, 2);
    EXPECT_TRUE(gun->sawNext);
    // The references must lead to the objects of the copy and not to those of the template. An
    // inactive object can be referred to as well.
    EXPECT_EQ(gun->muzzle.Get(), wing->Find("Tip"));
    EXPECT_FALSE(gun->muzzle->IsActive());
    // This one points to the template itself, so copying leaves it as it is.
    EXPECT_EQ(gun->shot.Get(), found);
    std::vector<Gun*> wingGuns = wing->GetAll<Gun>();
    ASSERT_EQ(wingGuns.size(), 2u);
    EXPECT_EQ(gun->next.Get(), wingGuns[0]);
    EXPECT_EQ(wingGuns[0]->next.Get(), wingGuns[1]);
    // Still found, although the copy is now called "Fighter(Clone)".
    EXPECT_EQ(wingGuns[1]->next.Get(), gun);
    EXPECT_FALSE(wingGuns[1]->IsEnabled());
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(ScenesTest, ATemplateWithManyChildrenFindsThemAndIsMadeAgainAfterItWasLetGo) {
    std::string map = "components: [Gun: {muzzle: Pair/Tip, all: [Post42, Post7, Map]}, Shield]\nchildren:\n";
    // The x position equals the number in the name, so the checks below can tell which Post was
    // found.
    for (int i = 0; i < 70; i++) map += ToText("  - {name: Post", i, ", at: [", i, ", 0], components: [Gun]}\n");
    // The second Post7 stands at 700 to show which of the two is taken. The first Pair has no Tip,
    // so the search for "Pair/Tip" must go on to the next one.
    map += "  - {name: Post7, at: [700, 0], components: [Gun]}\n  - {name: Pair}\n  - {name: Pair, children: [name: Tip]}\n";
    BundleWriter writer;
    writer.Add("Assets/Map.prefab", "", "Template", Yaml(map), "");
    auto* found = Bundle::OpenBytes(writer.Finish(), "maps")->Load<Template>("Assets/Map.prefab");
    for (int round = 0; round < 2; round++) {
        const SceneObject* copy = Instantiate(found->Root());
        // Letting go must not harm the copy that was just made, and in the second round Root() has
        // to build the objects again.
        found->LetGo();
        const Gun* gun = copy->Get<Gun>();
        EXPECT_EQ(gun->muzzle.Get(), copy->Find("Pair/Tip"));
        ASSERT_EQ(gun->all.size(), 3u);
        EXPECT_EQ(gun->all[0]->object->LocalPosition().x, 42);
        EXPECT_EQ(gun->all[1]->object->LocalPosition().x, 7) << "the first of two";
        EXPECT_EQ(gun->all[2]->object, copy);
    }
}

TEST_F(ScenesTest, ScenesLoadAloneOrBesideOthers) {
    Scene* menu = Scenes::Load("Menu", Scenes::Alone);
    ASSERT_TRUE(menu);
    // The path leaves out "Assets/" and the ending. A scene can be named by this path or by its
    // last part alone.
    EXPECT_EQ(menu->path, "Scenes/Menu");
    EXPECT_EQ(FindObject("Title")->Get<Gun>()->spare->rate, 2);
    EXPECT_TRUE(Scenes::Load("Scenes/Levels/Reef", Scenes::Beside));
    EXPECT_TRUE(FindObject("A")->Get<Gun>()->sawNext);      // all fields are set before the first OnCreate
    EXPECT_EQ(Scene::All().size(), 2u);
    // A scene loaded beside others does not become the active one.
    EXPECT_EQ(&Scene::Active(), menu);
    EXPECT_TRUE(Scenes::Unload("Reef"));
    EXPECT_FALSE(Scenes::Unload("Reef"));

    Ref<SceneObject> title = FindObject("Title");
    std::shared_ptr<SceneLoading> loading = Scenes::LoadAsync("Reef", Scenes::Alone);
    // Holds the new scene back. Until this is set to true, the old scene and its objects stay
    // alive, however many frames pass.
    loading->mayActivate = false;
    Step(3);
    EXPECT_FALSE(loading->IsDone());
    EXPECT_TRUE(title);
    loading->mayActivate = true;
    Step();
    EXPECT_TRUE(loading->IsDone());
    EXPECT_EQ(loading->scene.Get(), &Scene::Active());
    EXPECT_FALSE(title);

    Loading::SetSpread(true);       // loading may now take several frames
    loading = Scenes::LoadAsync("Menu", Scenes::Beside);
    // The limit of 100 frames makes a load that never finishes fail the test instead of hanging
    // it.
    for (int i = 0; i < 100 && !loading->IsDone(); ++i) Step();
    EXPECT_TRUE(loading->scene);

    // "eef" is the end of "Reef", but a name must match a whole part of the path.
    EXPECT_FALSE(Scenes::Load("eef", Scenes::Alone));
    EXPECT_TRUE(Scenes::IsLoaded("Reef"));                  // still, because there is no scene "eef" to replace it
}

TEST_F(ScenesTest, MistakesAreReportedWhereTheyStand) {
    struct Case { const char* text; const char* message; };
    // The numbers at the start of some messages are lines of the text. In the last case each C has
    // another parent, so the plain name is ambiguous and a path is asked for.
    for (const Case& bad : {
             Case{"- {nam: A}", "1: an object has no \"nam\"; is \"name\" meant?"},
             {"- {name: A, at: 3}", "at: [x, y, z] is expected"},
             {"- name: A\n  components: [Gunn]", "2: there is no component \"Gunn\"; is \"Gun\" meant?"},
             {"- name: A\n  components:\n    - Gun: {raet: 2}", "3: Gun: there is no field \"raet\"; is \"rate\" meant?"},
             {"- name: A\n  components: [Gun: {next: B}]\n- {name: B}", "Gun.next: \"B\" has no component of this type"},
             {"- name: A\n  components: [Gun: {muzzle: C}]", "Gun.muzzle: there is no object or template \"C\""},
             {"- name: A\n  components: [Gun: {muzzle: C}]\n- {name: D, children: [{name: C}]}\n- {name: E, children: [{name: C}]}",
              "2 objects are called \"C\"; give the path of one"}}) {
        Problems problems;
        // Built into a pattern scene, apart from the scenes that are loaded.
        ObjectBuilder(*Scene::MakePattern("test"), &problems).Build(Yaml(bad.text).Items());
        ASSERT_EQ(problems.Lines().size(), 1u) << bad.text;
        EXPECT_NE(problems.Lines()[0].find(bad.message), std::string::npos) << problems.Lines()[0];
    }
}
