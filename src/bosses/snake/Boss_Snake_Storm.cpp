/*
 * Runs two phases of the snake fight as coroutines. In Phase4 the snake flies along splines while
 * two time zones keep reappearing at shuffled anchors; the loop there steps the snake until its
 * health is nearly gone. Phase5 then blinds the squad, curls the snake up behind the white screen
 * and lets RainIsOver fire meteor volleys frame by frame. Meteors that reach the snake heal it
 * through SignalMeteorHeal, and its health at the end of the rain decides between the final phase
 * and a time warp. timeWarpCounter and p5MeteorsReachedCounter carry the outcome into the next run
 * of Phase4.
 */
#include "bosses/common/BossWeapon.h"
#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "bosses/snake/TimeAnomaly.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "story/text/Language.h"
#include "story/text/Strings.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"
#include "world/screen/GameplayScreenFxOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

static void FadeSnakeScreen(Color color, float seconds) { ScreenEffects::Instance()->backgroundFx->gameplayScreenOverlay->FadeToColor(color, seconds); }

// ---- phase 4: the time zones, circles in which time runs differently for the squad

Routine Boss_Snake::Phase4() {
    BeginPhase(TIME_ZONES, p4EnrageStartTime, p4EnrageMaxTime, p4HitsTillRetalliation);
    // After a warp, Thaw has already lifted the protection and the launchers are in place, so the
    // snake only gets stronger. The other branch does the first set-up.
    if (timeWarpCounter > 0) {
        StrengthenAfterWarp();
    } else {
        snake->motionHandler->StandStill(false);
        SetMeteorWeaponsToCorrectPosition();
        snake->Protect(false);
        ShowBars(false);
    }
    // Started without co_await, so the staggered switch-on of the bolts does not hold up the
    // snake's entry.
    Start(ToggleRedBolts(true));
    EnterOn(p4Splines.front(), p4SnakeSpeedBase);
    p4AnomalyIntervalTimer = 0;
    // The snake's health is kept at one or more, so the loop ends at 2 hit points or fewer, not at
    // a death.
    for (; !snake->IsSnakeNearlyDead(); co_await NextFrame()) {
        enrageModule.UpdateEnragedFactor(DeltaTime());
        snake->motionHandler->baseSpeed = enrageModule.Between(p4SnakeSpeedBase, p4SnakeSpeedEnraged);
        // Phase5 slows the storm down to 0.5. At a change of 1 per second, it is back at full
        // speed after half a second.
        meteorStorm->simulationSpeed = engine::MoveTowards(meteorStorm->simulationSpeed, 1.0f, DeltaTime());
        AttackStep();
        UpdateTimeAnomalies();
        snake->UpdateSnake(DeltaTime());
    }
    for (const Ref<TimeAnomaly>& zone : {p4DamageAnomaly, p4HealingAnomaly}) zone->StopNow();
    // This loop no longer steps the snake, so it has to step itself until Freeze stops that.
    snake->AutoUpdate = true;
    duringFlash = SafetyOfAll();
    // Each meteor that got through adds a volley to the coming rain: three arrivals raise the
    // total by 3. The counter restarts at zero, which SignalMeteorHeal needs for its falling
    // series.
    p5MeteorCountTotal += std::exchange(p5MeteorsReachedCounter, 0);
    CloseScene();
}

void Boss_Snake::StrengthenAfterWarp() {
    Guns guns = p4AutoWeapons;
    // A gun that is in both lists must get the factor once per warp, not twice. The factors
    // themselves compound: 1.2 gives 1.44 after two warps.
    for (const Ref<BossWeapon>& gun : patternWeapons[TIME_ZONES].weapons)
        if (gun) VaskUtil::AddUnique(guns, gun);
    for (const Ref<BossWeapon>& gun : guns) gun->shootingHandler->damageModifier *= p4DamageBuffPerTimeWarp;
    ToggleGuns(p4AutoWeapons, true);
    snake->motionHandler->speedModifier *= p4SpeedUpFactorPerTimeWarp;
}

// Moves each launcher outwards to the ring of meteors around the fight, or to the border of the battle area if that is nearer,
// and aims it at the middle.
void Boss_Snake::SetMeteorWeaponsToCorrectPosition() {
    const engine::Bounds area = BattleArea::Instance()->battleAreaBounds;
    for (const Ref<BossWeapon>& launcher : p5MeteorWeapons) {
        SceneObject& slot = *launcher->defaultWeaponSlot()->object;
        // Only the direction of the slot's local position counts, so it must not be zero, which
        // has no direction.
        const Vec2 direction = glm::normalize(Vec2(slot.LocalPosition()));
        // With the middle at 0, a radius of 20 and an area that reaches to x = 15, a launcher on
        // the right ends up at x = 15.
        const Vec2 place(area.ClosestPoint(area.center + Vec3(direction * meteorStormRadius, 0)));
        slot.SetPosition(Vec3(place, 0));
        slot.SetAngles({0, 0, engine::SignedAngle({0, 1}, Vec2(area.center) - place)});
    }
}

Routine Boss_Snake::ToggleRedBolts(bool play) {
    for (const Effect& bolts : p4RedBolts) {
        if (play) bolts->Play();
        else bolts->Stop();
        // Switching on takes 0.2 seconds per effect, one after the other. Switching off never
        // waits, so it is done in one go.
        if (play) co_await WaitOn(*timeRef, 0.2f);
    }
}

void Boss_Snake::UpdateTimeAnomalies() {
    if ((p4AnomalyIntervalTimer += DeltaTime()) < p4AnomalyIntervalDuration) return;
    p4AnomalyIntervalTimer = 0;
    // Each zone takes the anchor at its own index after the shuffle, so the two never share one.
    // The list needs at least two anchors.
    VaskUtil::Shuffle(p4AnomalieAnchors);
    const TimeAnomaly* const zones[] = {p4DamageAnomaly.Get(), p4HealingAnomaly.Get()};
    for (std::size_t i = 0; i < std::size(zones); ++i) zones[i]->object->SetPosition(p4AnomalieAnchors[i]->Position());
    p4DamageAnomaly->Spawn(altitude, nullptr);
    p4HealingAnomaly->Spawn(altitude, nullptr);
    ScreenEffects::Instance()->ShowWarningMessage(Language::Get(Strings::T_WARNING_BOSSHINT_USETIMEZONES), "", 3, 2, true, true, false);
    zonesLine.Say();
}

// ---- phase 5: the meteors

Routine Boss_Snake::Phase5() {
    shootingPatternModule.Reset(patternWeapons[METEORS]);
    shootingPatternModule.GotoRandomPattern();
    p5finalMeteorTimer = 0;
    meteorNextHeal = p5HealingPerMeteroit;
    ToggleGuns(p4AutoWeapons, false);
    snake->faction = FACTION::PLAYER;           // only meteors can hit it
    snake->Protect(true);
    snake->OnlyHeadCollides();
    Whiteout();
    // Half a second longer than the fade to white, so that the snake's jump into its coiled pose
    // stays hidden.
    co_await WaitOn(*timeRef, p5IntroDuration + 0.5f);
    Freeze();
    while (!RainIsOver()) co_await NextFrame();

    eggSpawningActive = p5SkippTrigger = false;
    // RainIsOver sets this flag anew in each frame, so it tells whether the meteors have healed
    // the snake above 2 hit points by the end. If not, the snake stays frozen for the final phase,
    // because Thaw is skipped.
    if (!doingTheTimeWarp) {
        p5ItIsTimeToEndThis = true;
        timeWarpCounter = 0;
        transition = Start(TansitionToFinalPhase());
        co_return;
    }
    ++timeWarpCounter;
    warpLine.Say();
    FadeSnakeScreen({1, 1, 1, 1}, 0.5f);
    p5WarpClock->SetActive(true);
    co_await WaitOn(*timeRef, p5PauseAfterFinalMeteroit);
    Thaw();
}

void Boss_Snake::Whiteout() {
    FadeSnakeScreen({1, 1, 1, 1}, p5IntroDuration);
    blindedPlayers = GameController::Instance()->Hold(Side::SQUAD, Freedom::STEER);
    CameraSystem& camera = *CameraSystem::Instance();
    camera.Focus(snake->head.Get(), 0.5f, p5IntroDuration - 0.5f, 1, false);
    camera.AddZoomPattern(0.4f, p5IntroDuration, false);
}

void Boss_Snake::Freeze() {
    CameraSystem& camera = *CameraSystem::Instance();
    camera.ChangeBackgroundScrollSpeed(0);
    // Must be off before the curl, or the next update would pull the segments out of the coil and
    // back into a trail behind motionTarget.
    snake->AutoUpdate = false;
    snake->CurlSnake();
    snake->motionHandler->baseSpeed = 0;
    snake->motionHandler->UnregisterCurrentBaseMotion();
    ColorizeSnake(true);
    snake->ToggleIdleSound(false);
    FadeSnakeScreen(VaskUtil::Invisible_Color, 1);
    Start(DelayedBattleAreaFocus());
    camera.AddZoomPattern(1, 2, false);
    for (const Effect& bolts : p4RedBolts) {
        bolts->Stop();
        bolts->Clear();
    }
    duringFlash.clear();
}

Routine Boss_Snake::DelayedBattleAreaFocus() {
    // The same second in which Freeze fades the white away, so the squad steers again only when it
    // can see.
    co_await WaitOn(*timeRef, 1);
    CameraSystem::Instance()->FocusBattleArea(0.5f);
    blindedPlayers.Release();
}

// While time stands still, the snake is pale, and all of it but the head lies under all aircraft.
void Boss_Snake::ColorizeSnake(bool isTimeFrozen) {
    const float alpha = isTimeFrozen ? p5SnakeWhitenening : 1;
    std::vector<engine::Renderer*> body;
    for (engine::SpriteRenderer* renderer : snake->BodyRenderers()) {
        renderer->color.a = alpha;
        body.push_back(renderer);
    }
    LayerManager::SetSortingLayer(body, LayerManager::GetSortingLayerForALtitude(altitude), isTimeFrozen ? RelativeSorting::BOTTOM : RelativeSorting::MIDDLE);
    // The head pales half as much as the body: 0.4 there gives 0.7 here, and 1 stays 1.
    for (engine::SpriteRenderer* renderer : snake->HeadRenderers()) renderer->color.a = (alpha + 1) / 2;
}

// Advances the rain of meteors by a frame. Returns true when the rain is over, some seconds after the last volley, so that all
// meteors can arrive.
bool Boss_Snake::RainIsOver() {
    doingTheTimeWarp = !snake->IsSnakeNearlyDead();
    meteorStorm->simulationSpeed = engine::MoveTowards(meteorStorm->simulationSpeed, 0.5f, DeltaTime());
    if (p5SkippTrigger) return true;
    if (p5MeteorCountTotal < 1) return (p5finalMeteorTimer += DeltaTime()) > p5finalMeteorDuration;
    // The total is tested before the step, so a total of 3 gives three volleys, after which only
    // the final timer runs.
    if (AttackStep()) --p5MeteorCountTotal;
    return false;
}

// Heals the snake. Each meteor of a rain heals less than the one before.
void Boss_Snake::SignalMeteorHeal() {
    snake->healthHandler->Heal(meteorNextHeal, nullptr);
    ++p5MeteorsReachedCounter;
    // With an initial count of 10 and a first heal of 100, the next meteors heal 90 and then 72.
    // After the tenth the heal is zero, and the clamp keeps it there for further ones.
    meteorNextHeal = engine::Lerp(meteorNextHeal, 0, engine::Clamp01(float(p5MeteorsReachedCounter) / float(meteorInitialCount)));
    ShowHeal();
    snake->healthHandler->ForceBlink(snake->HeartRenderers());
}

void Boss_Snake::Thaw() {
    p5WarpClock->SetActive(false);
    FadeSnakeScreen({0, 0, 0, 0}, 3);
    ColorizeSnake(false);
    snake->ToggleIdleSound(true);
    snake->faction = faction;
    snake->Protect(false);
    snake->colliderHandler->EnableAllColliders(false);
    SetSnake(Vec2(VaskUtil::FarAway), {0, -1});
}

} // namespace Vask
