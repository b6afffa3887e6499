/*
 * Fills the battle area with waves of hallucinations and disarms the pilot until enough of them
 * are collected. Setup creates a fixed pool of objects, and Tick spawns waves from it while the
 * time for the reward runs down. HallucinationCollected counts each catch, refreshes the warning
 * and thins out the particle effect, and ends the hindrance at the needed number. What must be
 * renewed after a respawn sits in untilDeath, the rest in untilEnd.
 */
#include "wingmen/hindrances/HallucinatingHindrance.h"

#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/text/Language.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/hindrances/Hallucination.h"
#include "world/camera/BattleArea.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(HallucinatingHindrance, Hindrance)

static constexpr float timeToSeeClearly = 75;   // seconds after which the end of the hindrance earns no reward any more

void HallucinatingHindrance::HindranceSpecificSetup(const Info& hindranceInfo) {
    settings = Take(hindranceInfo.hindranceHallucination);
    stayActiveTillTrigger = true;
    // Stored in the order of effectParticleSystems, because ThinOutEffect pairs the two lists by
    // index.
    for (const auto& system : effectParticleSystems) fullEffect.push_back({system->trails.lifetime, system->startSpeed, system->emission.bursts});

    Ref effects = EffectsPool::Instance();
    if (!effects || !effects->hallucination) return;
    SceneObject* anchor = SceneObject::Make("HallucinationObjects", BattleArea::Instance()->FixedReferenece.Get());
    for (int i = 0; i < POOLED_HALLUCINATION_OBJECTS; ++i) {
        auto* hallucination = engine::Instantiate(effects->hallucination->object, anchor)->Add<Hallucination>();
        hallucination->Setup(*anchor, *affectedWingman, *this, settings.hallucinationRadius);
        hallucinationObjects.push_back(hallucination);
    }
}

// ---- the hindrance begins

void HallucinatingHindrance::NegativeEffect() {
    Hindrance::NegativeEffect();
    // Reset before ShowProgress, which writes the count into the warning and derives the strength
    // of the effect from it.
    currentlyCollected = 0;
    spawnTimer = settings.spawnTiming;
    bonusTimer = timeToSeeClearly;
    SuppressWingmanShooting();
    ShowProgress();
    untilEnd.DimPlayerDisplay(*affectedWingman);
}

// The death has ended the changes in untilDeath, so they are made again. The count of collected
// items and both timers carry on.
void HallucinatingHindrance::OnRespawnWhileActive() {
    SuppressWingmanShooting();
    ShowProgress();
}

// Keeps the pilot from firing and using skills. Power-ups do not run out meanwhile.
void HallucinatingHindrance::SuppressWingmanShooting() {
    Wingman& wingman = *affectedWingman;
    untilDeath.Set(wingman.weaponHandler, &WeaponHandler::w_Timer_Speed, 0);
    untilDeath.Set(wingman.weaponHandler, &WeaponHandler::t_Timer_Speed, 0);
    wingman.weaponHandler->DisableParentedProjectiles(true);
    wingman.weaponHandler->DisableParentedProjectiles(false);
    untilDeath.Hold(wingman, Freedom::USE_SKILLS);
    untilDeath.BlockWeapons(wingman);
    untilDeath.BlockTurrets(wingman);
    ShowBlockedIconAtWingman(untilDeath);
}

void HallucinatingHindrance::ShowProgress() {
    Warn(untilDeath, engine::ToText(Language::Get("T_WARNING_HALLUCINATIONS"), " ", currentlyCollected, "/", settings.neededItems), duration, 0.5f);
    // The lower limit of 1 prevents a division by zero. With 3 of 12 items collected, the part is
    // 0.25.
    ThinOutEffect(float(currentlyCollected) / float(std::max(settings.neededItems, 1)));
}

// Always scales the stored full values, never the current ones, or each catch would shrink what is
// already reduced. At a part of 0.5, trails last 0.75 times as long, the speed is halved, and a
// burst of 10 becomes 7.5, cut to 7. At 1 the speed is 0, but half of the trails and bursts is
// left.
void HallucinatingHindrance::ThinOutEffect(float part) const {
    const auto scaled = [](engine::MinMaxCurve value, float factor) {
        value.min *= factor;
        value.max *= factor;
        return value;
    };
    for (std::size_t i = 0; i < fullEffect.size(); ++i) {
        engine::ParticleSystem& system = *effectParticleSystems[i];
        system.trails.lifetime = scaled(fullEffect[i].trailLifetime, 1 - part / 2);
        system.startSpeed = scaled(fullEffect[i].speed, 1 - part);
        system.emission.bursts = fullEffect[i].bursts;
        for (engine::ParticleBurst& burst : system.emission.bursts) {
            burst.count.min = std::trunc(burst.count.min * (1 - part / 2));
            burst.count.max = std::trunc(burst.count.max * (1 - part / 2));
        }
    }
}

// ---- hallucinations appear, and are caught

void HallucinatingHindrance::Tick() {
    Hindrance::Tick();
    // Pauses and skipped scenes stop both timers, so they cost the player no reward.
    if (!active || VaskTime::isPaused || SkipHandler::IsSkippingActive()) return;
    if ((spawnTimer -= DeltaTime()) <= 0) SpawnWave();
    bonusTimer -= DeltaTime();
}

void HallucinatingHindrance::SpawnWave() {
    engine::Random& random = engine::Random::Play();
    // Set before the return for an empty pool, or Tick would call this again in every frame.
    spawnTimer = settings.spawnTiming + random.Float(0, settings.spawnTimingRnd);
    if (hallucinationObjects.empty()) return;
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    for (int count = random.Int(settings.spawnMin, settings.spawnMax); count > 0; --count) {
        // Takes the objects in a circle without asking whether they are still in use. With 16 of
        // them, the 17th spawn moves the first one to a new place.
        Hallucination& next = *hallucinationObjects[nextObject++ % hallucinationObjects.size()];
        next.Spawn(affectedWingman->altitude, affectedWingman.Get());
        next.SetTimes(settings.hallucinationTtl + random.Float(0, settings.hallucinationTtlRnd));
        LayerManager::Move(&next, RelativeSorting::BOTTOM, true);
        // Offsets of up to 0.4 of the size keep the spawn points in the inner 80 percent: in an
        // area 20 wide, at most 8 from the centre and so at least 2 from the edge.
        const Vec2 offset = Vec2{random.Float(-0.4f, 0.4f), random.Float(-0.4f, 0.4f)} * Vec2(area.Size());
        next.object->SetPosition(Vec3(Vec2(area.center) + offset, 0));
    }
}

void HallucinatingHindrance::HallucinationCollected() {
    ++currentlyCollected;
    if (Ref achievements = AchievementManager::Instance()) achievements->AddProgress("com.norvi.vask2.faceyourfears", 1);
    PlaySound(SoundFxLabel::Fear_Collect);
    ShowProgress();
    // Comes last, so the final catch is still counted, heard and shown before the hindrance ends.
    if (currentlyCollected >= settings.neededItems) DeActivate();
}

// ---- the hindrance ends

void HallucinatingHindrance::DeActivate() {
    constexpr float most = 60;
    // Because of the cap, the first 15 seconds cost nothing: an end after 5 seconds leaves 70 and
    // pays 60 out of 75. After 45 seconds it is 30, after 75 nothing.
    if (active && bonusTimer > 0) Reward(BonusScoreConditionType::DAMAGE_TAKEN, std::min(bonusTimer, most), timeToSeeClearly);
    Hindrance::DeActivate();
}

void HallucinatingHindrance::NegativeEffectCleanUp() {
    // Goes through the whole pool, whether an object is showing or not, so that none is left to be
    // collected after the end.
    for (const Ref<Hallucination>& hallucination : hallucinationObjects) hallucination->Vanish();
    Hindrance::NegativeEffectCleanUp();
}

} // namespace Vask
