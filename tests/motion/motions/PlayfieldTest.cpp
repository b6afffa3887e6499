#include "support/game/BattleTest.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "story/dialogue/DialogueBox.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;

namespace {

class PlayfieldTest : public BattleTest {};

TEST_F(PlayfieldTest, WhoSpeaksMakesWayForTheSquad) {
    Open({.timeline = "- {talk: Dorran, text: T_CAMPAIGN_ALLIES_01_01_TEXT_02, for: 8}"});
    const DialogueBox& box = *Game()->hudManager->dialogueBox;
    StepUntil([&] { return box.dialogueIsActive; });
    const auto opacity = [&] { return box.dialogueBoxBackground->object->Get<engine::CanvasGroup>()->alpha; };
    StepSeconds(1);
    EXPECT_EQ(opacity(), 1);
    Steer({0, -4.7f});
    StepSeconds(2);
    EXPECT_LT(PlayerPlane()->object->Position().y, -4) << "the whole screen is theirs";
    EXPECT_LT(opacity(), 0.3f);
}

} // namespace
