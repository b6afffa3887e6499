/*
 * Checks how the effects of skills appear, last and vanish: particles on a unit, a shield that
 * fades, an icon that rises, an effect of several parts, and lightning. Each test builds its
 * objects in an empty scene, starts the effect and steps a number of frames, 60 to the second. It
 * then looks at activity, colour, scale or points. Where an effect can be started again, the tests
 * do so, because leftovers of the first time show up only then.
 */
#include "core/update/UpdateManager.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/effects/Effect.h"
#include "skills/effects/LightningBranch.h"
#include "skills/effects/TemporaryEffectDisplay.h"
#include "support/SceneTest.h"

using namespace Vask;

class EffectsTest : public SceneTest {};

// The effect lasts 0.5 + 0.25 seconds, which is 45 frames. It is started again after 30, so 40
// frames later it still shows, although 70 have passed since the first start. After 50 it is gone.
TEST_F(EffectsTest, ASkillsEffectShowsOnAUnitAndEndsByItself) {
    auto* updates = Make<UpdateManager>();
    updates->Initialize();
    auto* pattern = Make<engine::ParticleSystem>();
    pattern->duration = 0.5f;
    pattern->startLifetime = 0.25f;
    SkillEffect effect(pattern->object, "Healing");
    auto* unit = Make<engine::SpriteRenderer>();
    // Has to search inactive objects too, as the effect stays hidden until it is activated.
    SceneObject* shown = engine::FindAllAnywhere<engine::ParticleSystem>(engine::WithInactive).back()->object;
    EXPECT_FALSE(shown->IsActive());
    effect.ActivateEffect(*unit, true);
    EXPECT_EQ(shown->Parent(), unit->object);
    Step(30);
    EXPECT_TRUE(shown->IsActive());
    effect.ActivateEffect(*unit, true);
    Step(40);
    EXPECT_TRUE(shown->IsActive()) << "its time began anew";
    Step(10);
    EXPECT_FALSE(shown->IsActive());
    EXPECT_FALSE(effect.effectIsActive());
}

TEST_F(EffectsTest, WhatASkillHasHeldFades) {
    Make<UpdateManager>()->Initialize();
    auto* pattern = Make<engine::ParticleSystem>();
    // The only particle lives for 10 seconds, far longer than the test, so what makes it vanish is
    // the fading and not its age.
    pattern->startLifetime = 10;
    pattern->emission.bursts = {{.count = 1}};
    SkillEffect effect(pattern->object, "Shield");
    auto* shield = engine::FindAllAnywhere<engine::ParticleSystem>(engine::WithInactive).back();
    for (int time = 0; time < 2; ++time) {
        effect.ActivateEffect(*Make<engine::SpriteRenderer>(), false);
        Step(5);
        // The later check reads the faded colour through this same variable, so it relies on
        // seeing the living particles and not a copy.
        const auto seen = shield->Particles();
        ASSERT_EQ(seen.size(), 1u);
        EXPECT_EQ(seen.front().startColor.a, 1);
        effect.DeActivateEffect();
        // Half of the colour is gone after 9 frames, so the whole fade takes about 18. The 12
        // frames below bring it to 21, past the end.
        Step(9);
        EXPECT_NEAR(seen.front().startColor.a, 0.5f, 0.06f);
        if (time == 0) continue;            // the first time, the effect comes again while it fades
        Step(12);
        EXPECT_FALSE(shield->object->IsActive());
    }
}

TEST_F(EffectsTest, AnIconGrowsRisesAndFades) {
    SceneObject* unit = Make("Unit");
    unit->SetPosition({3, 0, 0});
    auto* icon = Make<engine::SpriteRenderer>(unit);
    auto* display = icon->object->Add<TemporaryEffectDisplay>();
    EXPECT_FALSE(icon->object->IsActive()) << "nothing is seen until it is asked for";
    const TemporaryEffectDisplay::Display settings{.fixedDisplayDuration = 0.5f, .fadeOutDuration = 1, .floatingSpeed = 2, .scale = 4};
    display->StartDisplaying(unit, settings);
    // A quarter of a second is half of the display duration, so the icon has half of its scale of
    // 4.
    Step(15);
    EXPECT_NEAR(icon->object->LocalScale().x, 2, 0.2f);
    display->StartDisplaying(unit, settings);
    // Counts from the second start. An alpha of 0.5 after 0.75 seconds, with a fade of 1 second,
    // fits a fade that begins at 0.25, while the icon still grows. It would end after 75 frames,
    // and 76 have passed at the last check.
    Step(45);
    EXPECT_NEAR(icon->object->LocalScale().x, 4, 0.01f);
    EXPECT_NEAR(icon->color.a, 0.5f, 0.05f);
    EXPECT_NEAR(icon->object->Position().y, 2, 0.1f);
    EXPECT_EQ(icon->object->Position().x, 3);
    Step(31);
    EXPECT_FALSE(icon->object->IsActive());
    // The colour is restored once the icon is hidden, or the next display would begin transparent.
    EXPECT_EQ(icon->color.a, 1);
}

TEST_F(EffectsTest, AllPartsOfAnEffectShowEveryTime) {
    SceneObject* rage = Make("Rage");
    const auto parts = {Make<engine::ParticleSystem>(rage), Make<engine::ParticleSystem>(rage)};
    Effect effect(rage);
    // The second round is the one that catches a part which starts only once.
    for (int time = 0; time < 2; ++time) {
        effect.ActivateEffect(nullptr, false);
        for (const auto* part : parts) EXPECT_TRUE(part->IsEmitting()) << time;
        effect.DeActivateEffect();
        for (const auto* part : parts) EXPECT_FALSE(part->IsEmitting()) << time;
    }
}

TEST_F(EffectsTest, LightningCracklesBetweenItsEnds) {
    auto* line = Make<engine::LineRenderer>();
    SceneObject& from = *SceneObject::Make("From");
    SceneObject& to = *SceneObject::Make("To");
    LightningBranch lightning(line, Vec2(0), Vec2(0), 1);
    // Columns are length, scale and expected points. What counts is the length divided by the
    // scale: 4 at scale 2 gives 5 points, as does 2 at scale 1.
    for (const auto& [length, scale, knots] : {std::tuple{0.5f, 1.0f, 3u}, {2.0f, 1.0f, 5u}, {4.0f, 1.0f, 7u}, {4.0f, 2.0f, 5u}}) {
        to.SetPosition({length, 0, 0});
        lightning.offset = 10;
        lightning.UpdateSimpleLightningLine(from, to, scale, 0.5f, 0.2f);
        ASSERT_EQ(line->points.size(), knots);
        EXPECT_EQ(line->points.front(), from.Position());
        EXPECT_EQ(line->points.back(), to.Position());
        for (std::size_t i = 1; i + 1 < knots; ++i) {
            // The offset moves the inner points only, while both ends stay on their objects. With
            // length 2 and 5 points, the first inner one belongs at 10 + 2 * 1 / 4 = 10.5, give or
            // take the crackle.
            const Vec3 evenly(10 + length * float(i) / float(knots - 1), 0, 0);
            EXPECT_LT(glm::distance(line->points[i], evenly), 0.8f) << "knot " << i << " of " << knots;
        }
    }
}
