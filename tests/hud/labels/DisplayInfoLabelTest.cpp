/*
 * Follows one floating label through its life in a scene built by hand: growing, rising, fading
 * and switching itself off. The canvas must be known to the HUD manager before SetupLabel, which
 * hangs the label there.
 */
#include "hud/labels/DisplayInfoLabel.h"

#include "core/update/UpdateManager.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "support/SceneTest.h"

using namespace Vask;

TEST_F(SceneTest, AFloatingLabelGrowsRisesAndGoes) {
    Make<GlobalController>()->startFromMainMenu = true;
    Make<UpdateManager>()->Initialize();
    auto* game = Make<GameController>();
    game->hudManager = Make<HUDManager>();
    auto* canvas = Make("Canvas");
    game->hudManager->labelHUDCanvasTransform = canvas;
    EffectPoolItem item;
    auto* label = Make<DisplayInfoLabel>();
    label->textLabel = label->object->Add<engine::Text>();
    // Joining a pool puts the label to sleep until SetupLabel wakes it.
    label->SetPoolItem(&item);
    EXPECT_FALSE(label->object->IsActive());

    label->SetupLabel({.text = "Bonus +300", .showTime = 1, .movingDistance = 20}, {0, 0, 0});
    Step(8);
    EXPECT_EQ(label->textLabel->text, "Bonus +300");
    EXPECT_EQ(label->object->Parent(), canvas);
    EXPECT_NEAR(label->object->LocalScale().x, 0.45f, 0.1f);
    // This is frame 45, about the middle of the label's life, so it has risen 10 of its 20 units.
    Step(37);
    EXPECT_EQ(label->object->LocalScale().x, 1);
    EXPECT_NEAR(label->object->LocalPosition().y, 10, 1);
    Step(40);
    EXPECT_LT(label->object->Get<engine::CanvasGroup>()->alpha, 1);
    EXPECT_TRUE(label->object->IsActive());
    // Frame 95: between frames 85 and 95 the fading label has gone.
    Step(10);
    EXPECT_FALSE(label->object->IsActive());
}
