/*
 * Checks what can be seen of the aircraft in a battle: effects, blinking, outlines, the health
 * ring, and the places where an aircraft may appear or jump. Each test opens its own battle and
 * brings about a state by direct calls, options or events. It then reads renderers, particle
 * systems and positions, often at the very frame in which something is dark or has just come back.
 * The helpers look things up anew at each call and need an open battle.
 */
#include "bosses/common/Boss.h"
#include "core/constants/GeneralIngame.h"
#include "database/units/AircraftData.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

class WhatIsSeenTest : public BattleTest {
protected:
    // Needs a battle with a wingman, because at(0) throws if there is none.
    static Wingman* FirstWingman() { return WingmanManager::Instance()->GetAllActiveWingmen(false).at(0); }
    // The first renderer stands for the whole aircraft.
    static bool IsSeen(const Wingman* wingman) { return wingman->baseRenderer.First().renderer->IsEnabled(); }
    static CinematicBarsController& Bars() { return *ScreenEffects::Instance()->cinematicBars; }
    bool HasRing() const { return PlayerPlane()->playerHud->object->IsActive(); }
};

TEST_F(WhatIsSeenTest, DodgingAndClimbingShowForAsLongAsTheyLast) {
    Open({.wingmen = 1});
    Wingman* wingman = FirstWingman();
    // A missing effect counts as not emitting, so the none_of checks would pass without it. The
    // all_of check after StartDodge is what proves that both effects exist.
    const auto emits = [](const SceneObject* effect) { return effect && effect->Get<engine::ParticleSystem>()->IsEmitting(); };
    const auto below = [wingman](std::string_view name) -> const SceneObject* {
        for (const SceneObject& child : wingman->object->Children())
            if (child.name.Text().starts_with(name)) return &child;
        return nullptr;
    };
    const std::vector<const SceneObject*> effects{below("WingmanOutline"), below("WingmanDodge")};
    EXPECT_TRUE(std::ranges::none_of(effects, emits));
    EXPECT_EQ(effects.front()->Get<engine::ParticleSystem>()->sprites, std::vector{wingman->aircraftOutline}) << "it has the aircraft's shape";
    wingman->dodgeAbility->StartDodge();
    Step(2);
    EXPECT_TRUE(std::ranges::all_of(effects, emits));
    StepUntil([&] { return std::ranges::none_of(effects, emits); }, 5);

    Ref wingmen = WingmanManager::Instance();
    ASSERT_TRUE(wingmen->layerChangeFX);
    EXPECT_FALSE(wingmen->layerChangeFX->IsEmitting());
    wingmen->ChangeAltitude(&ALTITUDE::HIGH, 1, true, true);
    // The climb was ordered to take one second, and its effect has to last just as long.
    EXPECT_NEAR(StepUntil([&] { return !wingmen->layerChangeFX->IsEmitting(); }), 1, 0.1f);
}

TEST_F(WhatIsSeenTest, WhatBurnsBurnsDownAfterARepairAFallAndACurse) {
    // Counts particles instead of emitting systems, because flames go on burning for a while after
    // their source has stopped. There must be some right after the end and none five seconds
    // later.
    const auto flames = [] {
        std::size_t count = 0;
        for (auto* system : engine::FindAllAnywhere<engine::ParticleSystem>(engine::ActiveOnly))
            if (system->object->name == "Flames") count += system->Particles().size();
        return count;
    };
    // A full repair, a death and a complete ghost curse. Each one gets a new battle and an
    // aircraft that already burns.
    const std::function<void(Wingman&)> ends[] = {
        [](Wingman& burning) { burning.healthHandler->Heal(burning.healthHandler->currentMaxHp, nullptr); },
        [this](Wingman& burning) { Kill(&burning); },
        [](Wingman& burning) { burning.IncreaseGhostCounter(GameConstants::GeneralIngame::GHOST_CURSE_MAXIMUM, nullptr); },
    };
    for (const auto& end : ends) {
        Open({.side = CampaignFaction::AXIS, .wingmen = 1});
        Wingman& burning = *FirstWingman();
        // Leaves a fifth of the health, for example 20 of 100, so that the aircraft burns.
        burning.healthHandler->ForcedDamage(0.8f * burning.healthHandler->currentMaxHp, true);
        StepSeconds(1);
        end(burning);
        Step();
        EXPECT_GT(flames(), 0);
        StepSeconds(5);
        EXPECT_EQ(flames(), 0);
    }
}

TEST_F(WhatIsSeenTest, NobodyStaysDarkWhenTheLeaderDiesWhileAllBlink) {
    Open({.wingmen = 1});
    Wingman* wingman = FirstWingman();
    Kill(PlayerPlane());
    // Waits for a moment when the leader is coming back and the wingman is dark from blinking
    // along. The second death stops the blinking right there, and the wingman must be lit at once,
    // without another frame.
    StepUntil([&] { return PlayerPlane()->state == WingmanState::RESPAWNING && !IsSeen(wingman); });
    Kill(PlayerPlane());
    EXPECT_TRUE(IsSeen(wingman));
}

TEST_F(WhatIsSeenTest, OutlinesBlinkOnlyWithTheRing) {
    Open();
    const engine::Renderer& outline = *PlayerPlane()->outlineRenderers.front();
    for (const bool hasRing : {true, false}) {
        UserProfile::Instance()->selectedProfile->optionsValues.SetShowHealthCircle(hasRing);
        Kill(PlayerPlane());
        StepUntil([&] { return PlayerPlane()->state == WingmanState::RESPAWNING && !IsSeen(PlayerPlane()); });
        // Caught in a dark moment of the aircraft: with the ring, the outline is dark too; without
        // it, the outline stays lit.
        EXPECT_EQ(outline.IsEnabled(), !hasRing);
        EXPECT_FALSE(HasRing()) << "it blinks, too";
        StepUntil([&] { return PlayerPlane()->state == WingmanState::ACTIVE; });
        EXPECT_TRUE(IsSeen(PlayerPlane()) && outline.IsEnabled());
        EXPECT_EQ(HasRing(), hasRing);
    }
}

TEST_F(WhatIsSeenTest, TheOptionDoesNotBringTheRingIntoAScene) {
    Open();
    OptionsValueContainer& options = UserProfile::Instance()->selectedProfile->optionsValues;
    options.SetShowHealthCircle(false);
    EXPECT_FALSE(HasRing());
    options.SetShowHealthCircle(true);
    EXPECT_TRUE(HasRing());
    options.SetShowHealthCircle(false);
    // The state of the bars is set by hand, as if a scene had begun. The option can still be
    // switched on, but the ring must stay hidden.
    Bars().currentBarState = CinematicBarState::SHOWN;
    options.SetShowHealthCircle(true);
    EXPECT_FALSE(HasRing());
}

TEST_F(WhatIsSeenTest, WhoIsBlockedIsMarkedWithoutTheRingToo) {
    Open();
    OptionsValueContainer& options = UserProfile::Instance()->selectedProfile->optionsValues;
    PlayerAircraftInfoHUD& ring = *PlayerPlane()->playerHud;
    // A part can be hidden by its renderer or by its object, so both must be on. The steps below
    // show that the two parts have different rules: the sign follows the blocked icon, the health
    // part follows the option, and the highlight visibility can hide the sign whatever the icon
    // says.
    const auto expect = [&](bool sign, bool health) {
        const auto isSeen = [](const engine::Renderer& part) { return part.IsEnabled() && part.object->IsActive(); };
        EXPECT_EQ(isSeen(*ring.playerSign), sign);
        EXPECT_EQ(isSeen(*ring.healthMeshRenderer), health);
    };
    options.SetShowHealthCircle(false);
    ring.SetBlockedIcon(true);
    expect(true, false);
    PlayerPlane()->SetHighlightVisibility(false, false);        // as in a cutscene
    expect(false, false);
    PlayerPlane()->SetHighlightVisibility(true, true);
    expect(true, false);
    options.SetShowHealthCircle(true);
    expect(true, true);
    options.SetShowHealthCircle(false);
    expect(true, false);
    ring.SetBlockedIcon(false);
    expect(false, false);
}

TEST_F(WhatIsSeenTest, AnAutopilotJumpsOnlyBehindClosedBars) {
    Open();
    const Vec2 target = Vec2(PlayerPlane()->object->Position()) + Vec2(5, 0);
    AutopilotMotion autopilot(PlayerPlane(), {.target = target, .duration = 5});
    // A skip is going on, but the bars are still open. The target is 5 units away, and one update
    // must leave more than 4 of them.
    SkipHandler::Instance()->currentSkippingState = SkippingState::ACTIVE;
    autopilot.UpdateBaseMotion();
    EXPECT_GT(glm::distance(Vec2(autopilot.GetPosition()), target), 4);
    // Behind closed bars the same call has to put the aircraft exactly on the target.
    Bars().currentBarState = CinematicBarState::COVERING;
    autopilot.UpdateBaseMotion();
    EXPECT_EQ(Vec2(autopilot.GetPosition()), target);
}

TEST_F(WhatIsSeenTest, TheWholeFlightComesFromBelowForWhatABossHasLeft) {
    Open({.players = 2, .wingmen = 1});
    Ref bosses = BossPreloader::Instance();
    // Boss, kill and dropped item are entered by hand, so that the level ends as if there were
    // something to collect.
    bosses->bossReference = Make<Boss>();
    bosses->bossKilled = true;
    bosses->droppedBossItems.push_back(DropItem::Some(DropType::NONE, 1));
    const std::vector<Wingman*> flight = WingmanManager::Instance()->GetGoodGuys(true, false);
    ASSERT_EQ(flight.size(), 3u);
    RunEvent("EventData_LevelEnd:");
    StepUntil([&] { return !IsSeen(flight[0]); });
    // The flight vanishes first and then shows again. The places must be checked in the frame of
    // its return, while everyone is still below the lower edge of the battle area.
    StepUntil([&] { return IsSeen(flight[0]); });
    for (const Wingman* wingman : flight) {
        EXPECT_TRUE(IsSeen(wingman));
        EXPECT_LT(wingman->object->Position().y, BattleArea::Instance()->battleAreaBounds.Min().y) << wingman->object->name.Text();
        for (const auto& outline : wingman->outlineRenderers) EXPECT_FALSE(outline->IsEnabled());
    }
    EXPECT_FALSE(HasRing());
}

} // namespace
