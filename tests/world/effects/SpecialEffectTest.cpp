/*
 * Plays one effect on a series of objects and times its two ends: when it stops emitting and when
 * its last particle is gone.
 */
#include "world/effects/SpecialEffect.h"

#include "engine/particles/ParticleSystem.h"
#include "support/game/BattleTest.h"

using namespace Vask;

namespace {

class SpecialEffectTest : public BattleTest {};

TEST_F(SpecialEffectTest, ItStopsEmittingEndsWithItsLastParticleAndSurvivesItsObject) {
    Open();
    auto* effect = Make<SpecialEffect>();
    effect->fxObject = Make("Sparks");
    engine::ParticleSystem* system = nullptr;
    // Emission ends after the longest duration, 2 s. The effect is over at the latest sum of
    // duration and lifetime, 1 + 3 = 4 s, which is 2 s later. The variable keeps the second
    // system, the one that emits for 2 s.
    for (const auto& [duration, lifetime] : {std::pair{1.0f, 3.0f}, {2.0f, 0.5f}}) {
        system = Make<engine::ParticleSystem>(effect->fxObject.Get());
        system->duration = duration;
        system->startLifetime = lifetime;
    }
    effect->SetupFX(nullptr);
    for (int round = 0; round < 2; ++round) {
        EXPECT_FALSE(effect->fxObject->IsActive());
        for (int twice = 0; twice < 2; ++twice) effect->PlayFX(Make("Crate"), nullptr, true, RelativeHeight::OVER);
        EXPECT_EQ(system->SortingLayerName(), "LowBottom");
        EXPECT_NEAR(StepUntil([&] { return !system->emission.enabled; }), 2, 0.05f);
        EXPECT_NEAR(StepUntil([&] { return !effect->isTriggered; }), 2, 0.05f);
    }
    effect->PlayFX(nullptr, nullptr, false, RelativeHeight::OVER);
    engine::Destroy(effect->fxObject.Get());
    Step(2);
    EXPECT_FALSE(effect->isTriggered);
}

} // namespace
