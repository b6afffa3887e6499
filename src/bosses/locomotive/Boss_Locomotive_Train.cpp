/*
 * Moves the train and closes the gaps in it. Each part hangs on an invisible anchor in `train`,
 * front first, so a run moves the anchors, while a wagon can change to another anchor. For a new
 * run the anchors get motions that are held still, and are then lined up behind the starting
 * point. When a part is destroyed, the handlers from KeepTrackOfAllWagons clear lost wagons away,
 * move those behind up, and raise steam, speed and the count of losses. The effects come from
 * stocks that SetupEffects must have filled.
 */
#include "bosses/locomotive/Boss_Locomotive.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/FlightPathData.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GlobalController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// ---- how the train moves

void Boss_Locomotive::InitializeTrainAnchors(float baseSpeed) {
    for (const Ref<WeakSpot>& part : phases[0].weakSpotList) {
        auto* anchor = SceneObject::Make(engine::ToText("TrainAnchor_Segment_", train.size()), object)->Add<MovingAnchor>();
        anchor->Initialize(part.Get(), contractionSpeed, altitude, baseSpeed, bossData->maxTilt, int(train.size()));
        part->object->SetParent(anchor->object, engine::KeepLocal);
        part->object->ResetLocalPose();
        train.emplace_back(anchor);
    }
}

void Boss_Locomotive::MoveToPosition(Vec2 nose, Vec2 direction) {
    float halfLength = locomotiveRadius;
    for (const Ref<MovingAnchor>& anchor : train) {
        anchor->object->SetPosition(Vec3(nose - direction * halfLength, 0));
        // A part points up at 0 degrees: direction (0, 1) gives 90 - 90 = 0, and (1, 0) gives -90.
        anchor->SetHeading(std::atan2(direction.y, direction.x) * engine::DegreesPerRadian - 90);
        nose -= direction * (2 * halfLength);
        halfLength = 1.25f * wagonRadius;
    }
}

/// Gives the anchor a new motion, which begins when the warning is over.
static void SetAnchorMotion(MovingAnchor& anchor, MotionHandler::Motion motion) {
    anchor.motionHandler->UnregisterCurrentBaseMotion();
    anchor.motionHandler->ImmediateBehaviourChange(std::move(motion));
    // Held until WarningDisplayed lets all anchors go together. motionHasEnded must be cleared as
    // well, or TrainLeftScreen could take the end of the last run for the end of this one.
    anchor.motionHandler->StandStill(true);
    anchor.motionHandler->motionHasEnded = false;
}

void Boss_Locomotive::StartNewMotion(Vec2 startPoint, Vec2 direction) {
    for (const Ref<MovingAnchor>& anchor : train) SetAnchorMotion(*anchor, std::make_shared<StraightMotion>(anchor.Get(), direction, FACING::PATH));
    MoveToPosition(startPoint, direction);
}

Vec2 Boss_Locomotive::GetSplineFlyInDirection(const BossFlight& way) {
    const FlightPoint& first = way->front();
    // Prefers the samples of the first point's loop, if it has one, to those of the way to the
    // next point. Two samples are needed for a direction.
    const std::vector<Vec2>& samples = first.totalLoopCount > 0 && first.toNextLoopPoint.size() > 1 ? first.toNextLoopPoint : first.toNextPathPoint;
    return samples.size() > 1 ? VaskMath::Normalize(samples[1] - samples[0]) : Vec2(0);
}

// Puts the train at the start of this flight path, and returns its direction. A screen may be wider than the battle area, so a
// train that comes from the side waits further out.
Vec2 Boss_Locomotive::StartNewSplineMotion(const BossFlight& way) {
    for (const Ref<MovingAnchor>& anchor : train)
        SetAnchorMotion(*anchor, std::make_shared<FollowSplineMotion>(anchor.Get(), FACING::PATH, 270.0f, way, FollowSplineMotion::Options{}));
    const Vec2 direction = GetSplineFlyInDirection(way);
    // This is the tip, so the locomotive's middle starts two radii before the path. For a first
    // point at (0, 10), direction (0, -1) and radius 2, the tip is at y = 12 and the middle at y =
    // 14.
    Vec2 start = way->front().position - direction * locomotiveRadius;
    const engine::Bounds& view = CameraSystem::Instance()->gameCameraBounds;
    if (start.y >= view.Min().y && start.y <= view.Max().y)
        start.x += (start.x > 0 ? 1.0f : -1.0f) * (GlobalController::Instance()->isTabletVersion ? 1.0f : 4.0f);
    MoveToPosition(start, direction);
    return direction;
}

void Boss_Locomotive::SetTrainSpeed(float newSpeed) {
    for (const Ref<MovingAnchor>& anchor : train) anchor->motionHandler->baseSpeed = newSpeed;
}

// Brings the speed to targetedSpeed step by step; from 4 to 6 with an acceleration of 2 takes a
// second. The phase's own baseSpeed holds the current speed and is overwritten here, so
// Phase2PhaseSetup has to copy the original value first.
void Boss_Locomotive::AutoAdjustTrainSpeed() {
    float& speed = CurrentPhase()->baseSpeed;
    if (VaskMath::Approximately(speed, targetedSpeed)) return;
    speed = engine::MoveTowards(speed, targetedSpeed, acceleration * DeltaTime());
    SetTrainSpeed(speed);
}

// ---- when the train loses a wagon

void Boss_Locomotive::KeepTrackOfAllWagons() {
    for (const Ref<MovingAnchor>& anchor : train) {
        auto& destroyed = anchor->anchoredWeakSpot->onWeakSpotDestroyed;
        destroyed.Add(this, &Boss_Locomotive::TrainCohesionCheck);
        destroyed.Add(this, &Boss_Locomotive::NeedMoreSteam);
        destroyed.Add(this, &Boss_Locomotive::SpeedUpOnWagonDeath);
        destroyed.Add(this, &Boss_Locomotive::RegisterWagonDeath);
    }
}

void Boss_Locomotive::SetupEffects() {
    // Fills a stock up to one effect for each wagon. Nothing is put back later, but a lost wagon
    // uses up one of a kind at most.
    const auto stock = [this](std::vector<Effect>& effects, const Ref<engine::Template>& prefab) {
        while (effects.size() < wagons.size()) {
            SceneObject* made = engine::Instantiate(prefab->Root(), effectsAnchor.Get());
            made->SetActive(false);
            LayerManager::SortRelative(made->GetAllInChildren<engine::Renderer>(engine::WithInactive), this, RelativeHeight::OVER, RelativeHeight::SAME);
            effects.emplace_back(made->Get<engine::ParticleSystem>());
        }
    };
    stock(frontEffects, frontEffectPrefab);
    stock(rearEffects, rearEffectPrefab);
    stock(dockedEffects, dockedEffectPrefab);
    stock(wreckEffects, wreckEffectPrefab);
    startingSteamRate = steam->emission.rate.max;
}

static engine::ParticleSystem& TakeTrainEffect(std::vector<Boss_Locomotive::Effect>& stock) {
    engine::ParticleSystem& effect = *stock.back();
    stock.pop_back();
    return effect;
}

/// `ahead`: units in front of the carrier's middle.
static void PlayTrainEffect(engine::ParticleSystem& effect, SceneObject* carrier, float ahead) {
    effect.object->SetParent(carrier, engine::KeepLocal);
    effect.object->SetLocalPosition({0, ahead, 0});
    effect.object->SetActive(true);
    effect.Restart();
}

// Begins at anchor 1, because the locomotive at 0 has no anchor ahead of it. Empty anchors at the
// end of the train are passed over.
void Boss_Locomotive::TrainCohesionCheck(bool, DamageInfo*) {
    for (std::size_t gap = 1; gap < train.size(); ++gap) {
        const Ref<WeakSpot> wagon = train[gap]->anchoredWeakSpot;
        if (!wagon || !wagon->isDead) continue;
        BlowUp(*wagon);
        PushWagonsTogether(gap);
        if (gap + 1 < train.size() && train[gap + 1]->anchoredWeakSpot) Start(PlayMagneticCohesionEffects(gap, train[gap]->anchoredWeakSpot));
    }
}

void Boss_Locomotive::BlowUp(WeakSpot& wagon) {
    // Read first, because the wagon is switched off next. Blast and wreck therefore go to the
    // battle area, not to the wagon.
    const Vec3 place = wagon.object->Position();
    SceneObject* const area = BattleArea::Instance()->object;
    wagon.object->SetActive(false);
    Sounds::PlayAt(wagonDeathSFX, place);
    Sounds::PlayAt(SoundFxLabel::AircraftAirExplosion, place);
    if (Ref blast = EffectsPool::Instance()->Get(FXPoolDict::AircraftExplosionBasicBig, this, RelativeHeight::OVER, area, true, RelativeHeight::SAME)) {
        blast->effectObject->SetPosition(place);
        VaskUtil::SetLayerRecursively(blast->effectObject.Get(), "Gameplay");
    }
    engine::ParticleSystem& wreck = TakeTrainEffect(wreckEffects);
    PlayTrainEffect(wreck, area, 0);
    wreck.object->SetPosition(place);
}

// Goes from the rear to the gap and hands each part to the anchor ahead. If anchors 1 to 3 carry a
// dead A, then B and C, anchor 3 takes null and gives C, anchor 2 takes C and gives B, and anchor
// 1 takes B and gives A, which no anchor carries any more.
void Boss_Locomotive::PushWagonsTogether(std::size_t gap) {
    WeakSpot* moving = nullptr;
    for (std::size_t i = train.size(); i-- > gap;) moving = train[i]->SwapAnchoredObjet(moving);
}

Routine Boss_Locomotive::PlayMagneticCohesionEffects(std::size_t gap, Ref<WeakSpot> connecting) {
    std::size_t before = gap - 1;
    Ref<WeakSpot> leading = train[before]->anchoredWeakSpot;
    const Effect front = &TakeTrainEffect(frontEffects), rear = &TakeTrainEffect(rearEffects);
    const auto reachBack = [&] { PlayTrainEffect(*front, leading->object, before == 0 ? -locomotiveRadius : -wagonRadius); };
    front->startRotation = 180 - leading->object->Angles().z;
    rear->startRotation = -connecting->object->Angles().z;
    reachBack();
    PlayTrainEffect(*rear, connecting->object, wagonRadius);
    co_await WaitOn(*timeRef, 1);

    // MovingAnchor::Tick does the sliding, and this loop watches it: in the anchor's frame y runs
    // along the train, so y near 0 means that the gap is closed.
    for (; !VaskMath::ApproximatelyZero(connecting->object->LocalPosition().y); co_await NextFrame()) {
        if (connecting->isDead || (leading->isDead && before == 0)) {
            front->Stop();
            rear->Stop();
            co_return;
        }
        if (!leading->isDead) continue;
        // If the wagon in front dies, the part one anchor further ahead takes its role. `before`
        // is at least 1 here, because a dead part at 0 has already ended the routine.
        leading = train[--before]->anchoredWeakSpot;
        if (!leading) co_return;
        reachBack();
    }
    PlayTrainEffect(TakeTrainEffect(dockedEffects), train[gap]->object, wagonRadius);
    Sounds::Play(locReconnectSFX, {.source = train[gap]->object});
}

// The increase is a share of the first rate, not of the present one: with a first rate of 10 and a
// factor of 0.5, the first loss leads to 15.
void Boss_Locomotive::NeedMoreSteam(bool, DamageInfo*) { steam->emission.rate = steam->emission.rate.max + wagonSteamRateIncreaseFactor * startingSteamRate; }

// Speeds the train up and shortens its warnings. How much depends on the wagons lost before this one, because RegisterWagonDeath
// counts this one only afterwards.
void Boss_Locomotive::SpeedUpOnWagonDeath(bool, DamageInfo*) {
    // With a base of 3 seconds, the first loss still gives 3 / 1 = 3, the second 3 / 2 = 1.5 and
    // the third 1.
    currentWarningDuration = warningBaseDuration / float(destroyedWagonsCount + 1);
    targetedSpeed = engine::Lerp(CurrentPhase()->baseSpeed, currentMaxSpeed, Losses());
    bossAnimator->speed = engine::Lerp(1.0f, currentAnimationSpeedUpFactor, Losses());
    whistleSound = Voice(whistleSFX, false);
}

// If 3 kills are needed, the first two deaths are just counted; the third also spares the wagons
// that are left, as during a warning.
void Boss_Locomotive::RegisterWagonDeath(bool, DamageInfo*) {
    if (++destroyedWagonsCount < wagonKillsNeededForTransition) return;
    SpareWagons(true);
    for (const Ref<WeakSpot>& wagon : wagons) wagon->healthHandler->forceDamageFx = true;
}

void Boss_Locomotive::FireEngines() {
    rocketEngineLeft->Restart();
    rocketEngineRight->Restart();
}

} // namespace Vask
