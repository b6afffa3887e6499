/*
 * Lays colour actions on a sprite and reads the colour that shows after a step. Actions are kept
 * by priority and removed through the number that adding returned, and the sprite turns white
 * again once none is left. The last test checks on a real plane that its outline is spared.
 */
#include "world/layers/ShaderManager.h"

#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "core/update/UpdateManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;

namespace {

class ShaderManagerTest : public SceneTest {
protected:
    ShaderManagerTest() {
        // The sprite has to hang under the manager's object before Initialize(), which collects
        // the renderers to be tinted.
        sprite = Make("Wing", tints->object)->Add<engine::SpriteRenderer>();
        updates->Initialize();
        tints->Initialize(true, {"Glass"});
        Step();
    }
    int Add(int priority, Color color, float lerpTime = 0, float removeTime = 0, bool alwaysAdd = true) {
        return tints->AddColorAction(priority, lerpTime, true, 0, removeTime, alwaysAdd, false, {color});
    }
    static constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, white{1, 1, 1, 1};

    UpdateManager* updates = Make<UpdateManager>();
    ShaderManager* tints = Make<ShaderManager>();
    engine::SpriteRenderer* sprite;
};

TEST_F(ShaderManagerTest, TheHighestPriorityShows) {
    const int high = Add(ShaderManager::MEDIUM_PRIORITY, red);
    const int low = Add(ShaderManager::LOW_PRIORITY, green);
    Step();
    EXPECT_EQ(sprite->color, red);
    EXPECT_EQ(tints->GetCurrentlyHeighestPriority(), ShaderManager::MEDIUM_PRIORITY);
    EXPECT_TRUE(tints->RemoveColorAction(high));
    EXPECT_FALSE(tints->RemoveColorAction(high));
    Step();
    EXPECT_EQ(sprite->color, green);
    Add(ShaderManager::LOW_PRIORITY, red);
    Step();
    EXPECT_EQ(sprite->color, red) << "of two that are equal the later one";
    // With alwaysAdd off, an action is turned down while others are present, even at a higher
    // priority. Removing the number Refused counts as success, so a caller need not check for it.
    // After the reset the same request is accepted.
    EXPECT_EQ(Add(ShaderManager::HIGH_PRIORITY, green, 0, 0, false), ShaderManager::Refused);
    EXPECT_TRUE(tints->RemoveColorAction(ShaderManager::Refused));
    EXPECT_TRUE(tints->RemoveColorAction(low));
    tints->ResetShaderManager();
    EXPECT_EQ(sprite->color, white);
    EXPECT_GE(Add(ShaderManager::HIGH_PRIORITY, green, 0, 0, false), 0);
}

TEST_F(ShaderManagerTest, FadesStandStillInAPause) {
    Add(ShaderManager::LOW_PRIORITY, red, 1);
    Step(10);
    const Color halfway = sprite->color;
    // The fade leads from white to red, so green falls from 1 to 0 and shows how far it has come.
    EXPECT_LT(halfway.g, 1);
    EXPECT_GT(halfway.g, 0);
    VaskTime::SetPause(true);
    // One frame passes before the colour is noted, so that the comparison covers only frames that
    // lie wholly within the pause.
    Step();
    const Color paused = sprite->color;
    Step(60);
    EXPECT_EQ(sprite->color, paused);
    VaskTime::SetPause(false);
    Step(70);
    EXPECT_EQ(sprite->color, red);
}

TEST_F(ShaderManagerTest, ATintKeepsNobodySeeThrough) {
    // The third argument is false here and true in Add(). With false the colour's alpha of 0 is
    // ignored and the sprite stays opaque. With true the alpha counts, as the 0.1 below shows.
    tints->AddColorAction(ShaderManager::MEDIUM_PRIORITY, 0.5f, false, 0, 0, true, false, {red.WithAlpha(0)});
    Step(40);
    EXPECT_EQ(sprite->color, red) << "it has no alpha of its own";
    const int hidden = Add(ShaderManager::HIGH_PRIORITY, white.WithAlpha(0.1f));
    Step();
    EXPECT_FLOAT_EQ(sprite->color.a, 0.1f);
    tints->RemoveColorAction(hidden);
    Step(40);
    EXPECT_EQ(sprite->color, red);
}

// Green is to go after 0.5 s, so it still shows at 20 frames and red shows at 40. Red has a time
// of 1 s from the start and is gone long before frame 110.
TEST_F(ShaderManagerTest, GoesAfterItsTime) {
    Add(ShaderManager::LOW_PRIORITY, red, 0, 1);
    const int removed = Add(ShaderManager::HIGH_PRIORITY, green);
    EXPECT_TRUE(tints->RemoveColorAction(removed, 0.5f));
    EXPECT_FALSE(tints->RemoveColorAction(removed, 2)) << "it is on its way already";
    Step(20);
    EXPECT_EQ(sprite->color, green);
    Step(20);
    EXPECT_EQ(sprite->color, red);
    Step(70);
    EXPECT_EQ(sprite->color, white);
}

TEST_F(ShaderManagerTest, LeavesSomePartsAlone) {
    auto* glass = Make("Glass", tints->object)->Add<engine::SpriteRenderer>();
    auto* lamp = Make("Lamp", tints->object)->Add<engine::SpriteRenderer>();
    lamp->object->tag = "KeepMaterial";
    // The second call takes in the two new parts: one is left out by its name, the other by its
    // tag.
    tints->Initialize(true, {"Glass"});
    Add(ShaderManager::LOW_PRIORITY, red);
    Step();
    EXPECT_EQ(sprite->color, red);
    EXPECT_EQ(glass->color, white);
    EXPECT_EQ(lamp->color, white);
}

using PlayersOutlineTest = BattleTest;

TEST_F(PlayersOutlineTest, KeepsItsColourUnderATint) {
    Open();
    PlayerAircraft& plane = *PlayerPlane();
    plane.shaderManager->AddColorAction(ShaderManager::HIGH_PRIORITY, 0, true, 0, -1, true, false, {{0, 0, 0, 0.1f}});
    Step(2);
    // With an empty list the loop below would check nothing and pass.
    ASSERT_FALSE(plane.outlineRenderers.empty());
    for (const Ref<engine::Renderer>& outline : plane.outlineRenderers) EXPECT_EQ(outline.As<engine::SpriteRenderer>()->color, GameConstants::GetPlayerColor(0));
}

} // namespace
