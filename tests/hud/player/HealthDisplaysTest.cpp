/*
 * Checks the health displays of aircraft: a bar that follows a unit on screen, a ring around a
 * player, and a panel that names the enemy hit last. The fixture sets up a camera, one aircraft
 * with 100 health and its bar. The tests change the health or report a hit, let time run in steps
 * and read alpha, fill amounts, texture offsets and labels.
 */
#include "core/types/GameConstants.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "hud/HudTest.h"
#include "hud/indicators/EnemyTargetDisplay.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

class HealthBarTest : public HudTest {
protected:
    HealthBarTest() {
        Make<CameraSystem>();
        auto* camera = Make<engine::Camera>();
        camera->object->tag = "MainCamera";
        camera->object->SetPosition({0, 0, -10});
        camera->size = 5;
        unit->object->SetPosition({2, 0, 0});
        Health().SetSpawnHP(100, 100);
        bar->healthBar = PutImage("Health", bar->object);
        bar->damageBar = PutImage("Damage", bar->object);
        bar->canvasGroup = bar->object->Add<engine::CanvasGroup>();
        bar->SetupDisplay(*unit, {0, 40}, 1, 3, nullptr);
        StepSeconds(1.1f);
    }
    HealthHandler& Health() const { return *unit->healthHandler; }
    bool IsShown() const { return bar->canvasGroup->alpha > 0; }
    // Healing goes through here as well: OnDamagedUnit is called for a rise as for a fall, and the
    // step after it lets the displays update before the checks.
    void SetHealth(float health) {
        Health().SetHP(health, 100);
        Health().OnDamagedUnit();
        Step();
    }

    PlayerAircraft* unit = Make<PlayerAircraft>();
    NPCAircraftInfoHUD* bar = PutWidget<NPCAircraftInfoHUD>("Bar");
};

} // namespace

TEST_F(HealthBarTest, ShowsForAWhileAfterAHit) {
    EXPECT_FALSE(IsShown());
    SetHealth(90);
    EXPECT_TRUE(IsShown());
    // The camera shows 5 units above and below its centre, so 360 pixels make 72 per unit: 2 units
    // to the right are 144 pixels, and the offset from SetupDisplay adds 40 upwards.
    EXPECT_EQ(Vec2(bar->object->Position()), Vec2(640 + 144, 360 + 40));
    EXPECT_FLOAT_EQ(bar->healthBar->fillAmount, 0.9f);
    // The damage bar trails: it is still near full one step after the hit and reaches 0.9 within
    // 0.6 seconds.
    EXPECT_GT(bar->damageBar->fillAmount, 0.99f);
    StepSeconds(0.6f);
    EXPECT_FLOAT_EQ(bar->damageBar->fillAmount, 0.9f);
    StepSeconds(2.6f);
    EXPECT_FALSE(IsShown());
    SetHealth(50);
    EXPECT_TRUE(IsShown());
    SetHealth(100);
    EXPECT_FALSE(IsShown());
}

TEST_F(HealthBarTest, OthersCanForceIt) {
    bar->ForceVisibility(true);
    bar->ForceVisibility(true);
    // Requests are counted, so one withdrawal leaves one of the two in force.
    bar->ForceVisibility(false);
    Step();
    EXPECT_TRUE(IsShown());
    bar->SetForcedInvisibility(true);
    Step();
    EXPECT_FALSE(IsShown());
    bar->SetForcedInvisibility(false);
    SetHealth(0);
    // One request for visibility is still open here and would show even a full bar, had the zero
    // health not dropped it.
    SetHealth(100);
    EXPECT_FALSE(IsShown()) << "a death ends it";
    SetHealth(50);
    global->InternalCurrentGameState = GameState::CONTINUE_SCREEN;
    Step();
    EXPECT_FALSE(IsShown());
}

TEST_F(HealthBarTest, ARingShowsTheHealthOfAPlayer) {
    auto* ring = Make("Ring", unit->object)->Add<PlayerAircraftInfoHUD>();
    for (auto* mesh : {&ring->circleBGRenderer, &ring->healthMeshRenderer, &ring->damageMeshRenderer, &ring->tempMeshRenderer})
        *mesh = Make<engine::MeshRenderer>(ring->object);
    ring->playerSign = Make<engine::SpriteRenderer>(ring->object);
    unit->baseRadius = 0.5f;
    ring->SetupHighlight(*unit, 0);
    // A shift of the texture sets the filled part: the share of health plus 0.05, so 100/100 gives
    // 1.05 and 20/100 gives 0.25, but zero health gives a plain 0.
    const auto filled = [&] { return 0.5f - ring->healthMeshRenderer->OwnMaterial().textureOffset.x; };
    EXPECT_FLOAT_EQ(filled(), 1.05f);
    SetHealth(20);
    EXPECT_FLOAT_EQ(filled(), 0.25f);
    EXPECT_EQ(ring->healthMeshRenderer->color, GameConstants::GetPlayerColor(0)) << "the colour tells players apart";
    SetHealth(0);
    EXPECT_FLOAT_EQ(filled(), 0);

    EXPECT_FALSE(ring->playerSign->IsEnabled()) << "one player needs no sign";
    ring->SetBlockedIcon(true);
    EXPECT_TRUE(ring->playerSign->IsEnabled());
    ring->SetBlockedIcon(false);
    EXPECT_FALSE(ring->playerSign->IsEnabled());
    // Lowers the maximum too, without a damage notice: 20/50 is 0.4, and with 0.05 on top the
    // background begins at 0.45.
    Health().SetHP(20, 50);
    ring->TempModifyHealth(0.5f);
    EXPECT_TRUE(ring->tempMeshRenderer->IsEnabled());
    StepSeconds(1.1f);
    EXPECT_FLOAT_EQ(ring->circleBGRenderer->OwnMaterial().textureOffset.x - 0.5f, 0.45f) << "the background begins where the health ends";
    ring->TempModifyHealth(1);
    EXPECT_FALSE(ring->tempMeshRenderer->IsEnabled());
    SetHealth(90);
    EXPECT_FLOAT_EQ(ring->circleBGRenderer->OwnMaterial().textureOffset.x - 0.5f, 0.95f) << "the background follows healing, too";
}

TEST_F(HealthBarTest, NamesTheEnemyThatWasHitLast) {
    auto* statistics = Make<RunStatisticsManager>();
    game->runStatisticsManager = statistics;
    auto* display = Make<EnemyTargetDisplay>();
    display->rootObject = Make("Root");
    display->enemyNameLabel = PutWidget<engine::Text>("Name");
    display->enemyHealthLabel = PutWidget<engine::Text>("Health");
    display->enemyHealthBar = PutImage("Bar");
    Step();
    EXPECT_FALSE(display->rootObject->IsActive());

    unit->object->name = "Crow";
    DamageInfo hit;
    hit.m_Victim = unit;
    hit.m_Damage = 30;
    // The test leaves the unit at 100 health, so the 70 in the label comes from taking the hit's
    // 30 off.
    statistics->OnDamaged(UnitType::PLAYER, UnitType::AIRCRAFT, false, &hit);
    Step();
    EXPECT_TRUE(display->rootObject->IsActive());
    EXPECT_EQ(display->enemyNameLabel->text + " " + display->enemyHealthLabel->text, "Crow 70/100");
    // With the two types swapped the hit lands on a player, and the panel goes away instead of
    // naming the victim.
    statistics->OnDamaged(UnitType::AIRCRAFT, UnitType::PLAYER, false, &hit);
    Step();
    EXPECT_FALSE(display->rootObject->IsActive());
}
