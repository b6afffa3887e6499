/*
 * Plays the hangar, skills, wingmen and co-op screens with pads, keys, mouse and touch, and checks
 * the outcome mostly in the hub's player infos and in the profile. The co-op tests follow one
 * path: pads join, their players pick pilots, the hangar gives these pilots aircraft, and starting
 * a level hands the players to GlobalController. The later tests detach and attach pads in a
 * level, in the menu or on the co-op screen itself, and check who keeps a seat and which pad
 * serves it. Steps between an input and its check give the menu frames in which to react, so the
 * order of inputs and waits is part of each test.
 */
#include "core/types/SkillLabel.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/app/Frame.h"
#include "engine/input/InputFeed.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/screens/aircraft/AircraftScreenManager.h"
#include "frontend/screens/aircraft/MenuAircraftButton.h"
#include "frontend/screens/aircraft/MenuAircraftSelector.h"
#include "frontend/screens/aircraft/UnlockAircraftInfo.h"
#include "frontend/screens/coop/MultiplayerScreenManager.h"
#include "frontend/screens/skills/MenuSkillButton.h"
#include "frontend/screens/skills/ResetSkillConfirmElement.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/screens/wingmen/WingmenAIElement.h"
#include "frontend/screens/wingmen/WingmenAIScreenManager.h"
#include "frontend/widgets/MenuClickButton.h"
#include "input/ButtonSwapManager.h"
#include "input/InputMaster.h"
#include "input/Player.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "story/text/Language.h"
#include "support/game/MenuTest.h"
#include "tools/flight/ScreenPlaces.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;
using enum WINGMAN_NAME;

namespace {

class SquadScreens : public MenuTest {
protected:
    // Slots count from 0 while players count from 1, so after a plain Join slot 1 belongs to
    // player 2.
    void Pad(int slot, std::initializer_list<Control> controls) {
        for (Control control : controls) Push(Device::Pad, control, slot);
    }
    void Keys(std::initializer_list<Control> controls) {
        for (Control control : controls) Push(Device::Keys, control);
    }
    /// Plugs in this many pads, the first player's first, and opens the co-op screen.
    void Join(int pads) {
        // Reporting a control at rest is enough to make a pad known, so no button press reaches
        // the menu before the co-op screen opens.
        for (int slot = 0; slot < pads; ++slot) MovePad(engine::PadControl::A, 0, slot);
        Step(10);
        Click(TagOf("CoOp"));
        Step(10);
    }
    static WINGMAN_NAME PilotOf(int player) { return Hub().GetPlayerInfoForPlayer(player)->m_Character; }
    static int Coins() { return UserProfileController::Instance()->GetUpgradeCoinCount(); }
    // Returns the profile's own entry rather than a copy. Tests write through the reference to
    // prepare a state and read it later to see what a screen has changed.
    static SkillSaveData& Saved(WINGMAN_NAME pilot, SkillLabel skill) { return *UserProfile::Instance()->GetSpecificSkillSaveData(pilot, skill); }
    static AircraftScreenManager& Hangar() { return Screen<AircraftScreenManager>("Hangar"); }
    static engine::SceneObject& Cell(int number) { return *Widget("Hangar/Panel/Grid/Buttons").Child(number); }
    static std::string AircraftIn(int cell) { return Cell(cell).Get<MenuAircraftButton>()->m_AircraftID; }
};

TEST_F(SquadScreens, AircraftHoverInTheHangarAfterALevelToo) {
    OpenMenu({.screen = "Game"});
    GlobalController::Instance()->LoadLevel(&Record<LevelData>("LEVEL_ALLIES_01_01"));
    EnterLevel();
    const std::string never = Record<AircraftData>("Manta").DBItemID;        // an aircraft that the hangar has not shown yet
    // Assigned while the level still runs, so the hangar has to show an aircraft it holds no
    // instance of yet, in a menu that has just come back from a level.
    UserProfileController::Instance()->SetAircraftForWingman(DORRAN_QUILL, never);
    Leave();
    Click(TagOf("Hangar"));
    const engine::SceneObject& shown = **MainMenuController::AircraftInstances->Find(never);
    ASSERT_TRUE(shown.IsChildOf(*Hangar().m_AircraftSpawnAnchor));
    // Two positions a second apart must differ. The aircraft hangs below the hangar's anchor, so a
    // change of its local position is its own hovering and not a movement of the anchor.
    const Vec3 before = shown.LocalPosition();
    StepSeconds(1);
    EXPECT_NE(shown.LocalPosition(), before);
}

TEST_F(SquadScreens, TheHangarNamesAircraftAndSaysWhatOneCanDo) {
    // Marks the hint as seen, because otherwise it would open over the hangar and take the first
    // input.
    OpenMenu({.screen = "Hangar", .prepare = [](SaveProfile& profile) { profile.aircraftHintShown = true; }});
    const auto text = [](const char* part) -> const engine::Text& { return *Widget("Hangar/Panel/Card1/" + std::string(part)).Get<engine::Text>(); };
    EXPECT_EQ(text("Aircraft").text, "Swift");
    EXPECT_EQ(text("Skill/Name").text, "") << "the Swift has no skill";
    Click(Cell(9));
    EXPECT_EQ(text("Aircraft").text, "Kestrel");
    const auto place = [&] { return text("Skill/Window/Words").object->LocalPosition().x; };
    // The resting place of the words, before they start to move. It is the mark by which the end
    // of a full pass is recognised below.
    const float outside = place();
    EXPECT_EQ(text("Skill/Name").color.a, 1);
    StepSeconds(2.5);
    // The name has faded out completely while the words run through the window.
    EXPECT_EQ(text("Skill/Name").color.a, 0);
    const float before = place();
    StepSeconds(1);
    // The words move left, so the earlier place minus the later one is positive: about 100 units
    // for one second, with 5 units to spare for the length of a frame.
    EXPECT_NEAR(before - place(), 100, 5) << "units a second";
    // The exact comparison of floats works because the words are put back to the very place they
    // started from. A reset that lands merely close to it would keep this wait going.
    StepUntil([&] { return place() == outside; });
    EXPECT_LT(text("Skill/Name").color.a, 0.2f) << "it comes back softly";
    StepSeconds(1);
    EXPECT_EQ(text("Skill/Name").color.a, 1);
}

TEST_F(SquadScreens, SkillsAreLearnedRefusedAndGivenBack) {
    // Both passes run the same story, once with a finger on the buttons and once with a pad. The
    // menu is opened afresh for each, and the reset at the end of the first pass returns the
    // learned skill.
    for (Device device : {Device::Finger, Device::Pad}) {
        OpenMenu({.screen = "Skills"});
        auto& screen = Screen<SkillScreenManager>("Skills");
        ASSERT_GT(Coins(), 0);
        EXPECT_EQ(screen.CurSelectedButton(), screen.GetMenuSkillButtonAtPos(1, 0));
        EXPECT_EQ(screen.CurSelectedButton()->ButtonSkillState(), SkillState::UNLOCKED) << "it opens on something to buy";
        // Visits the grid column by column and selects each skill that can be bought, so the last
        // of them stays selected and is used below. Places without a button give null and are
        // passed over.
        for (int column = 0; column < 5; ++column)
            for (int row = 0; row < 4; ++row)
                if (auto* each = screen.GetMenuSkillButtonAtPos(column, row); each && each->ButtonSkillState() == SkillState::UNLOCKED) screen.SetSelectorPosition(each);
        MenuSkillButton& node = *screen.CurSelectedButton();
        // Buys the selected skill with the device of this pass, then waits 60 steps for the screen
        // to deal with it.
        const auto learn = [&] {
            device == Device::Pad ? Push(device, Control::Confirm) : Click(Widget("Skills/Panel/Upgrade"));
            Step(60);
        };
        ASSERT_EQ(node.ButtonSkillState(), SkillState::UNLOCKED);
        Profile().currentCampaign->upgradeCoins = 0;
        learn();
        EXPECT_EQ(node.ButtonSkillState(), SkillState::UNLOCKED) << "without coins";

        Profile().currentCampaign->upgradeCoins = 5;
        // The second purchase must have no effect. With 5 coins the price may be taken once only,
        // which the coin check below would reveal.
        learn();
        learn();
        EXPECT_EQ(node.ButtonSkillState(), SkillState::UPGRADED);
        EXPECT_EQ(Coins(), 5 - node.SkillInfo->skillCosts);
        EXPECT_EQ(screen.m_UpgradeCoinText->text, std::to_string(Coins()));

        Push(Device::Keys, Control::Y);
        Step(60);
        const SceneObject& no = Widget("Skills/Question/Box/Buttons/No");
        // Moving the mouse onto No selects it, and moving away must not drop the selection. The
        // Return press below then answers No, and the skill stays learned.
        engine::InputFeed::MoveMouse(ScreenPlaces::Of(no).value());
        Step();
        engine::InputFeed::MoveMouse({1, 1});
        Step(2);
        EXPECT_EQ(no.Find("Lit")->Get<engine::Image>()->color.a, 1) << "the mouse has left, but Return still chooses this button";
        Push(Device::Keys, Control::Confirm);
        Step(90);
        EXPECT_EQ(node.ButtonSkillState(), SkillState::UPGRADED);

        device == Device::Pad ? Push(device, Control::Y) : Click(Widget("Skills/Panel/Reset"));
        Step(60);
        // Slot 1 is the second player's pad, while the question was raised by the first player's.
        // The finger pass has no such press and simply waits.
        if (device == Device::Pad) Push(device, Control::Confirm, 1);
        Step(90);
        EXPECT_EQ(node.ButtonSkillState(), SkillState::UPGRADED) << "another player cannot answer the question";
        device == Device::Pad ? Push(device, Control::Confirm) : Click(Widget("Skills/Question/Box/Buttons/Yes"));
        Step(90);
        // The reset returns exactly the price that was paid, so the count is back at the 5 coins
        // set above.
        EXPECT_EQ(Coins(), 5);
        EXPECT_EQ(node.ButtonSkillState(), SkillState::UNLOCKED);
        EXPECT_TRUE(screen.TakesInput());
        Push(Device::Keys, Control::Back);
        EXPECT_EQ(OpenScreens(), "");
    }
}

TEST_F(SquadScreens, TheSkillsFollowTheKindOfInputAndAPilotWhoHasLearnedNothingGivesNothingBack) {
    OpenMenu({.screen = "Skills"});
    auto& screen = Screen<SkillScreenManager>("Skills");
    // The upgrade button is there for the keyboard and hidden for a pad. The loop ends with the
    // keyboard, so the screen is in its clickable form for the rest of the test.
    for (InputType input : {InputType::GAMEPAD, InputType::KEYBOARD}) {
        InputMaster::InputTypeChanged(input);
        EXPECT_EQ(screen.m_UpgradeSkillButton->IsVisible, input == InputType::KEYBOARD);
    }
    Click(Widget("Skills/Panel/Tabs/Second"));
    Click(Widget("Skills/Panel/Reset"));
    Step(30);
    Touch(ScreenPlaces::Of(Widget("Skills/Question/Box/Buttons/Yes")).value());
    // Waits just until the question is gone and two steps more. A longer fixed wait would hide a
    // screen that stays blocked for a while when there is nothing to return.
    StepUntil([&] { return !screen.m_ResetWarning->IsAsking(); });
    Step(2);
    EXPECT_TRUE(screen.TakesInput()) << "at once";
}

TEST_F(SquadScreens, OnlyTheDashShowsWhatToPressForIt) {
    OpenMenu({.screen = "Skills"});
    auto& screen = Screen<SkillScreenManager>("Skills");
    const engine::Image& prompt = *Widget("Skills/Panel/Info/Glyph").Get<engine::Image>();
    // The screen opens on another skill than the dash, so the glyph starts out invisible;
    // selecting the button at 0, 0 brings it in.
    EXPECT_EQ(prompt.color.a, 0);
    screen.SetSelectorPosition(screen.GetMenuSkillButtonAtPos(0, 0));
    EXPECT_EQ(screen.CurSelectedButton()->SkillInfo->skillLabel, SkillLabel::DASH);
    EXPECT_EQ(prompt.color.a, 1);
    EXPECT_EQ(prompt.sprite, ButtonSwapManager::Instance()->m_DodgeIcon);
}

TEST_F(SquadScreens, AClickIntoAGapOfTheTreeFallsOnTheNextSkillBelow) {
    OpenMenu({.screen = "Skills"});
    auto& screen = Screen<SkillScreenManager>("Skills");
    const auto place = [&](int column, int row) { return ScreenPlaces::Of(*screen.GetMenuSkillButtonAtPos(column, row)->object).value(); };
    // Builds the position of an empty place from two buttons that do exist: x from the top of the
    // column and y from column 4 in the same row. The assertion first makes sure that the place is
    // a gap; if it fails, it leaves just this lambda and the test goes on.
    const auto clickGap = [&](int column, int row) {
        ASSERT_FALSE(screen.GetMenuSkillButtonAtPos(column, row));
        Touch({place(column, 0).x, place(4, row).y});
        Step(5);
    };
    clickGap(0, 2);
    EXPECT_EQ(screen.CurSelectedButton(), screen.GetMenuSkillButtonAtPos(0, 0)) << "round the end";
    // Row 3 is the last one, so the search below it starts again at the top and finds row 0 of the
    // same column.
    clickGap(3, 3);
    EXPECT_EQ(screen.CurSelectedButton(), screen.GetMenuSkillButtonAtPos(3, 0));
}

TEST_F(SquadScreens, AWingmansThresholdsAndOrderGoIntoTheProfile) {
    OpenMenu({.screen = "Game"});
    const auto skills = WingmenAIScreenManager::ActiveSkillsOf(IVRA_TELFORD);
    ASSERT_EQ(skills.size(), 3u);
    // Picks the skill with four thresholds, since its index can be stepped. Its indices run from 0
    // to 3.
    const auto adjustable = std::ranges::find_if(skills, [](const auto* skill) { return skill->skillAutoTriggerValues.size() == 4; });
    // The second skill is the last in the list unless that is the adjustable one, in which case
    // the middle one serves. Either way the two differ.
    SkillSaveData &first = Saved(IVRA_TELFORD, (*adjustable)->skillLabel), &second = Saved(IVRA_TELFORD, skills[*adjustable == skills[2] ? 1 : 2]->skillLabel);
    // Everything is locked first and two skills are then unlocked by hand. The third stays
    // unlearned, which the check on moving needs.
    for (const auto* skill : skills) Saved(IVRA_TELFORD, skill->skillLabel).skillUnlocked = false;
    first = {first.skillLabel, true, 1, 99, 2};
    second = {second.skillLabel, true, 1, -1, 7};

    Click(TagOf("Wingmen"));
    Click(Widget("Wingmen/Panel/Tabs/Second"));
    // Opening the pilot's tab numbers the learned skills 1 and 2 without gaps. The index 99, far
    // beyond the four thresholds, is left as it is until the player changes it.
    EXPECT_EQ(std::tuple(first.skillAutoTriggerPriority, second.skillAutoTriggerPriority, first.skillAutoTriggerValueIndex), std::tuple(1, 2, 99));
    Keys({Control::Right, Control::Left});
    // Right brings the index back into range at the last threshold, 3, and Left steps from there
    // to 2.
    EXPECT_EQ(first.skillAutoTriggerValueIndex, 2);

    // Confirm takes hold of the row and Down moves it. The second Down has no learned skill to
    // pass, so the order stays at 2 and 1, and Back lets go of the row.
    Keys({Control::Confirm, Control::Down});
    Step(20);
    Keys({Control::Down, Control::Back});
    EXPECT_EQ(std::pair(first.skillAutoTriggerPriority, second.skillAutoTriggerPriority), std::pair(2, 1)) << "a skill moves only among the learned ones";
    EXPECT_EQ(OpenScreens(), "Wingmen") << "Back only ends the moving";
    const auto& rows = Screen<WingmenAIScreenManager>("Wingmen").m_WingmanAIElements;
    // Rows stand for places in the order, not for fixed skills. The first skill now lies in row 1,
    // so Up there returns it to priority 1, and Down in row 0 then moves the same skill again.
    Click(*rows[1]->object->Find("Up"));
    Step(20);
    EXPECT_EQ(first.skillAutoTriggerPriority, 1);
    Click(*rows[0]->object->Find("Down"));
    Step(20);
    EXPECT_EQ(first.skillAutoTriggerPriority, 2);
}

TEST_F(SquadScreens, EveryWingmansSkillHasARowAndSaysWhatItsThresholdMeans) {
    for (CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        OpenMenu({.screen = "Game", .side = side});
        // Skips the first pilot of the side and goes through the wingmen after him.
        for (WINGMAN_NAME pilot : MainMenuController::ChosenCampaignWingman().subspan(1)) {
            const auto skills = WingmenAIScreenManager::ActiveSkillsOf(pilot);
            EXPECT_LE(skills.size(), Screen<WingmenAIScreenManager>("Wingmen").m_WingmanAIElements.size()) << engine::NameOf(pilot);
            for (const auto* skill : skills) {
                const std::string words = Language::Get(std::string(skill->skillNameMenuBase) + "_AIVALUE");
                // A text that is missing could come back empty or as its own key. Both count as
                // failures, the second because the key contains AIVALUE.
                EXPECT_TRUE(!words.empty() && words.find("AIVALUE") == words.npos) << skill->skillNameMenuBase;
            }
        }
    }
}

TEST_F(SquadScreens, TheHangarExplainsItselfOnceAndALockedAircraftNamesItsBoss) {
    OpenMenu({.screen = "Game", .prepare = [](SaveProfile& profile) { profile.aircraftHintShown = false; }});
    Touch(ScreenPlaces::Of(TagOf("Hangar")).value());
    Step(90);
    ASSERT_TRUE(Hangar().m_InfoHint->IsShown());
    // Confirming the hint records in the profile that it was shown, which is what keeps it from
    // opening again.
    Keys({Control::Confirm});
    Step(40);
    EXPECT_TRUE(Profile().aircraftHintShown);

    const std::string before = Hub().GetAircraftIDByWingman(DORRAN_QUILL);
    Touch(ScreenPlaces::Of(Cell(5)).value());
    Step(60);
    ASSERT_TRUE(Hangar().m_UnlockPopup->IsShown());
    // A brace left in the text would mean that a placeholder was not replaced by the boss's name.
    EXPECT_EQ(Hangar().m_UnlockPopup->m_Display->m_UnlockHintText->text.find('{'), std::string::npos);
    // The window loses the focus and gets it back while the popup is open. Back must afterwards
    // close the popup alone, and the pilot must keep his aircraft.
    for (const bool looks : {false, true}) {
        engine::Frame::Focus(looks);
        Step(5);
    }
    Keys({Control::Back});
    Step(40);
    EXPECT_EQ(OpenScreens(), "Hangar");
    EXPECT_EQ(Hub().GetAircraftIDByWingman(DORRAN_QUILL), before);

    Click(Widget("Hangar/Panel/Tabs/Third"));
    Click(Cell(0));
    // The third tab belongs to another pilot, who picks the aircraft that the first one already
    // flies.
    EXPECT_EQ(Hub().GetAircraftIDByWingman(IVRA_TELFORD), before) << "two may fly the same";
}

// Goes through the 15 non-empty sets of players, where bit 0 stands for player 1. For the set 5,
// binary 101, players 1 and 3 take part: each needs at least one corner, no corner may go to both,
// and together they must fill the four bits, 15.
TEST(HangarCursors, ShareAllFourCornersAndNoneTwice) {
    for (unsigned players = 1; players < 16; ++players) {
        unsigned taken = 0;
        for (int player = 1; player <= 4; ++player) {
            if (!(players >> (player - 1) & 1)) continue;
            const unsigned corners = MenuAircraftSelector::CornersOf(player, players);
            EXPECT_TRUE(corners != 0 && (corners & taken) == 0) << players << " " << player;
            taken |= corners;
        }
        EXPECT_EQ(taken, 15u) << players;
    }
}

TEST_F(SquadScreens, PadsPickPilotsAndAircraftAndFlyThem) {
    OpenMenu({.screen = "Game"});
    Join(3);
    Pad(1, {Control::Confirm});
    Pad(2, {Control::Confirm});
    // The second attempt shows that a refused choice does not push the cursor on to a free pilot;
    // it would otherwise succeed here.
    Pad(2, {Control::Confirm});
    EXPECT_EQ(std::pair(PilotOf(2), PilotOf(3)), std::pair(HARLAN_ASHVALE, _MAX)) << "he is taken, and the cursor stays";
    MovePad(engine::PadControl::LeftStickX, 1, 2);
    Step(5);
    MovePad(engine::PadControl::A, 1, 2);
    Step(5);
    EXPECT_EQ(PilotOf(3), _MAX) << "not while the stick is held";
    // Both controls go back to rest, so that the presses below count as new ones.
    for (engine::PadControl control : {engine::PadControl::A, engine::PadControl::LeftStickX}) MovePad(control, 0, 2);
    Pad(2, {Control::Left});
    // Back after a choice takes back that choice instead of closing the screen, and the player can
    // then choose somebody else.
    Pad(1, {Control::Back, Control::Right, Control::Right, Control::Right, Control::Confirm});
    EXPECT_EQ(OpenScreens(), "CoOp");
    Pad(2, {Control::Right, Control::Right});
    // Back from the first player closes the screen. Player 3 has confirmed nobody by then and is
    // given a pilot who is still free.
    Pad(0, {Control::Back});
    EXPECT_EQ(std::pair(PilotOf(2), PilotOf(3)), std::pair(TAMSIN_LARKIN, HARLAN_ASHVALE)) << "the next free one, round the end";

    Click(TagOf("Hangar"));
    std::vector<WINGMAN_NAME> seated;
    for (const auto& cursor : Hangar().m_AircraftSelectors) seated.push_back(cursor->AffectedWingman());
    // Cursors come in the order of the players, and the pilot without a player follows at the end.
    // He falls to player 1, who reaches him with Next.
    EXPECT_EQ(seated, (std::vector{DORRAN_QUILL, TAMSIN_LARKIN, HARLAN_ASHVALE, IVRA_TELFORD}));
    Pad(0, {Control::Next});
    EXPECT_EQ(Hangar().ActiveSelector().AffectedWingman(), IVRA_TELFORD) << "the other players' pilots are passed over";
    Pad(1, {Control::Left, Control::Confirm});
    Pad(0, {Control::Left, Control::Confirm});
    Pad(2, {Control::Left});
    Pad(0, {Control::Back});
    EXPECT_EQ(Hub().GetAircraftIDByWingman(TAMSIN_LARKIN), AircraftIn(2));
    EXPECT_EQ(Hub().GetAircraftIDByWingman(IVRA_TELFORD), AircraftIn(1));
    EXPECT_EQ(Hub().GetAircraftIDByWingman(HARLAN_ASHVALE), AircraftIn(1)) << "he did not confirm";

    // Read while the menu still stands, since the name comes from a cell of the hangar.
    const std::string chosen = AircraftIn(2);
    Hub().StartLevel(Hub().GetPrologLevelID(CampaignFaction::ALLIES));
    Ref global = GlobalController::Instance();
    ASSERT_EQ(global->RegisteredPlayerCount, 3);
    // This array counts from 0, so index 1 is player 2, who must arrive with both the pilot and
    // the aircraft picked in the menu.
    EXPECT_EQ(global->players[1]->wingmanName, TAMSIN_LARKIN);
    EXPECT_EQ(global->players[1]->aircraftGUID, chosen);
}

TEST_F(SquadScreens, WhosePadFallsAsleepInALevelStaysUntilTheCoOpScreenOpens) {
    OpenMenu({.screen = "Game"});
    Join(3);
    Pad(1, {Control::Right, Control::Confirm});
    Pad(2, {Control::Confirm});
    Pad(0, {Control::Back});
    // Starts a level and checks that three players are registered and that the two pilots fly as
    // players 2 and 3. It runs again after pads have gone, so the seats must not depend on
    // connected pads.
    const auto fly = [&] {
        Hub().StartLevel(Record<LevelData>("LEVEL_ALLIES_01_01").DBItemID);
        EnterLevel();
        StepUntil(GameState::GAMEPLAY);
        EXPECT_EQ(GlobalController::Instance()->RegisteredPlayerCount, 3);
        EXPECT_EQ(PlaneOf(IVRA_TELFORD), PlayerPlane(1));
        EXPECT_EQ(PlaneOf(HARLAN_ASHVALE), PlayerPlane(2));
    };
    const auto seats = [&] { return std::tuple(PilotOf(1), PilotOf(2), PilotOf(3)); };
    const std::tuple all(DORRAN_QUILL, IVRA_TELFORD, HARLAN_ASHVALE);

    fly();
    // Pads 1 and 2 go to sleep during play. The picks must outlive the return to the menu and even
    // a second level flown without these pads.
    for (int pad : {1, 2}) engine::InputFeed::DetachPad(pad);
    Step(10);
    Leave();
    EXPECT_EQ(seats(), all);
    fly();
    Leave();

    // The first player chooses for players whose pads are asleep. The first pad that wakes up serves the first of these players.
    const auto choosers = [] {
        std::vector<int> numbers;
        for (const auto& cursor : Hangar().m_AircraftSelectors) numbers.push_back(cursor->Steerer());
        return numbers;
    };
    Settle();
    Click(BackButton());
    Click(TagOf("Hangar"));
    // With both other pads asleep, player 1 steers the four cursors, and Next no longer passes
    // over the pilots of the sleeping players.
    EXPECT_EQ(choosers(), (std::vector{1, 1, 1, 1}));
    Pad(0, {Control::Next});
    EXPECT_EQ(Hangar().ActiveSelector().AffectedWingman(), HARLAN_ASHVALE);
    engine::InputFeed::AttachPad(2, "Pad");
    Step(5);
    // Pad 2 used to serve player 3, but now steers the cursor of player 2, the first one who
    // waits.
    EXPECT_EQ(choosers(), (std::vector{1, 2, 1, 1}));
    Pad(0, {Control::Back});
    fly();
    // Now the first player's pad goes as well. His seat stays too, even when the co-op screen
    // opens at the end, where just player 3 is sent away.
    engine::InputFeed::DetachPad(0);
    Step(10);
    Leave();
    EXPECT_EQ(seats(), all);

    Settle();
    Click(BackButton());
    Click(TagOf("CoOp"));
    EXPECT_EQ(seats(), std::tuple(DORRAN_QUILL, IVRA_TELFORD, _MAX)) << "the co-op screen sends away a player without a pad";
}

TEST_F(SquadScreens, WhosePadFallsAsleepInTheMenuStaysUnlessOthersCouldJoin) {
    OpenMenu({.screen = "Game"});
    Join(2);
    Pad(1, {Control::Right, Control::Confirm});
    Pad(0, {Control::Back});
    Click(TagOf("Skills"));
    // Detaches the second player's pad and lets the menu come to rest. The first call finds no
    // spare pad, so the screen and the seat stay as they are.
    const auto sleep = [&] {
        engine::InputFeed::DetachPad(1);
        Step(5);
        Settle();
    };
    sleep();
    EXPECT_EQ(OpenScreens(), "Skills");
    EXPECT_EQ(PilotOf(2), IVRA_TELFORD);
    // Pad 1 returns to its player, while pad 2 is an extra one without a seat. That makes the
    // difference for the second call: somebody else could join, so the co-op screen opens.
    for (int pad : {1, 2}) engine::InputFeed::AttachPad(pad, "Pad");
    Step(5);
    EXPECT_TRUE(Hub().GetPlayerInfoForPlayer(2)->m_IsConnected);
    sleep();
    EXPECT_EQ(OpenScreens(), "CoOp");
}

TEST_F(SquadScreens, APadThatWakesUpWithAnotherNumberServesOnePlayer) {
    for (const bool isInLevel : {true, false}) {
        SCOPED_TRACE(isInLevel);
        OpenMenu({.screen = "Game"});
        Join(3);
        // The co-op screen is still open here, so the loss of a pad makes the others join again.
        engine::InputFeed::DetachPad(1);
        Step(60);
        // Pads count from 0, players from 1. The co-op screen has let the other pads join anew, so pad 2 serves player 2 now, and
        // pad 1 will serve player 3.
        if (!isInLevel) engine::InputFeed::AttachPad(1, "Pad");
        Step(60);
        Pad(0, {Control::Back});
        if (isInLevel) {
            Hub().StartLevel(Record<LevelData>("LEVEL_ALLIES_01_01").DBItemID);
            EnterLevel();
            StepUntil(GameState::GAMEPLAY);
        }
        // In the level pass pad 1 is already gone. Afterwards neither pad is connected, and pad 2
        // alone comes back.
        for (int pad : {1, 2}) engine::InputFeed::DetachPad(pad);
        Step(5);
        engine::InputFeed::AttachPad(2, "Pad");
        Step(5);
        if (isInLevel) Leave();
        EXPECT_TRUE(Hub().GetPlayerInfoForPlayer(2)->m_IsConnected);
        // Player 3 must not keep pointing at the pad that now serves player 2, or one pad would
        // steer two players.
        EXPECT_NE(Hub().GetPlayerInfoForPlayer(2)->Device(), Hub().GetPlayerInfoForPlayer(3)->Device());
    }
}

TEST_F(SquadScreens, APadThatNobodyUsesTakesNoSeatFromOneThatSleeps) {
    OpenMenu({.screen = "Game"});
    Join(2);
    Pad(0, {Control::Back});
    // Plugged in after the co-op screen has closed, so this pad has no seat. It is still there
    // when pad 1 falls asleep and could wrongly be given to player 2.
    engine::InputFeed::AttachPad(2, "Pad");
    Hub().StartLevel(Record<LevelData>("LEVEL_ALLIES_01_01").DBItemID);
    EnterLevel();
    StepUntil(GameState::GAMEPLAY);
    engine::InputFeed::DetachPad(1);
    Step(5);
    Leave();
    engine::InputFeed::AttachPad(1, "Pad");
    Step(5);
    // Checked after pad 1 has come back: player 2 must be connected again, through the second pad
    // in the list of connected ones.
    EXPECT_TRUE(Hub().GetPlayerInfoForPlayer(2)->m_IsConnected);
    EXPECT_EQ(Hub().GetPlayerInfoForPlayer(2)->Device(), MainMenuController::ConnectedPads()[1]);
}

TEST_F(SquadScreens, PadsThatComeBackTogetherServeTheirPlayersAgain) {
    OpenMenu({.screen = "Game"});
    Join(3);
    Pad(0, {Control::Back});
    Hub().InitializeCampaignMenu();         // because the game menu would ask anew who plays
    Settle();
    for (int pad : {0, 1, 2}) engine::InputFeed::DetachPad(pad);
    // No step lies between detaching and attaching, so the hub has to deal with three lost and
    // three returning pads together and still match them to their players in order.
    for (int pad : {0, 1, 2}) engine::InputFeed::AttachPad(pad, "Pad");
    Step(5);
    for (int player : {1, 2, 3}) {
        const PlayerInfo& seat = *Hub().GetPlayerInfoForPlayer(player);
        EXPECT_TRUE(seat.m_IsConnected) << player;
        EXPECT_EQ(seat.Device(), MainMenuController::ConnectedPads()[std::size_t(player - 1)]) << player;
    }
}

TEST_F(SquadScreens, APulledPadOrAChangeOfSidesDropsThePicks) {
    OpenMenu({.screen = "Game"});
    Join(3);
    Pad(1, {Control::Confirm});
    // A pad pulled while the co-op screen is open clears the choices of those who stay, too.
    // Player 2 has to confirm again before he has a pilot.
    engine::InputFeed::DetachPad(2);
    Step(60);
    EXPECT_EQ(PilotOf(2), _MAX);
    Pad(1, {Control::Right, Control::Confirm});
    EXPECT_EQ(PilotOf(2), IVRA_TELFORD) << "the pad that stayed has joined again";
    Pad(0, {Control::Back});
    // Opening the screen again with the same pads keeps the choice, unlike the loss of a pad
    // above.
    Click(TagOf("CoOp"));
    EXPECT_EQ(PilotOf(2), IVRA_TELFORD);
    Pad(0, {Control::Back});

    // A change of sides empties the seat of player 2, and the tag is marked again. Flying the
    // prologue and leaving it must not restore the old choice from the level's players.
    Hub().ChangeCampaign(CampaignFaction::AXIS);
    EXPECT_EQ(PilotOf(2), _MAX);
    EXPECT_TRUE(Screen<MultiplayerScreenManager>("CoOp").ShowMarkOnTag());
    GlobalController::Instance()->LoadLevel(&Record<LevelData>("LEVEL_AXIS_00_00"));
    EnterLevel();
    Leave();
    EXPECT_TRUE(Screen<MultiplayerScreenManager>("CoOp").ShowMarkOnTag()) << "the prologue does not bring the picks back";
}

} // namespace
