/*
 * Checks where the effects of debuffs appear on a unit, how large they are and how they end. The
 * first test sets up a debuff handler by hand and looks at its anchor. The other two open a
 * battle, apply fire to a Dart through its own handler, and then look for the effect among the
 * scene's objects or count its living particles.
 */
#include "skills/debuffs/DebuffHandler.h"

#include "core/types/SkillTypes.h"
#include "engine/particles/ParticleSystem.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/WeakSpot.h"

using namespace Vask;

TEST_F(SceneTest, TheAnchorOfEffectsIsAsLargeAsItsUnit) {
    auto* unit = Make<WeakSpot>();
    unit->object->SetPosition({3, 1, 0});
    // Differs from 1, so that an anchor which ignores the unit's scale is noticed.
    unit->object->SetLocalScale(2);
    unit->Initialize();
    unit->debuffHandler->Initialize({}, unit, nullptr, true, false);
    const SceneObject& anchor = *unit->debuffHandler->m_DebuffOffsetAnchor;
    EXPECT_EQ(anchor.Scale(), Vec3(2));
    EXPECT_EQ(anchor.Position(), unit->object->Position());
}

TEST_F(BattleTest, EffectsOnAMovingPartStayBesideTheUnit) {
    Open();
    Aircraft* dart = SpawnTarget("Dart", {3, 2});
    SceneObject* group = dart->object->Parent();
    dart->object->SetLocalPosition({2, 0, 0});
    // All spots get the same place and no radius, so the distance measured below does not depend
    // on which spot the effect takes.
    for (FXOffsetData& spot : dart->debuffHandler->m_DebuffOffsetArray) {
        spot.offset = {1, 0, 0};
        spot.radius = 0;
        spot.customAnchor = spot.animatedAnchor = true;
        spot.IngameAnchor = dart->object;
    }
    const int before = group->ChildCount();
    DebuffData fire;
    fire.debuffType = DebuffEffectType::FIRE;
    dart->debuffHandler->ApplyDebuff(fire, Vec2(0), nullptr, Vec3(0), false);
    // Has to stop the test on failure, since the next line reads the child at index `before`, the
    // first one added.
    ASSERT_GT(group->ChildCount(), before) << "it hangs on what moves the unit";
    EXPECT_NEAR(glm::distance(group->Child(before)->Position(), dart->object->Position()), 0.75f * group->Scale().x, 0.01f);
}

TEST_F(BattleTest, FlamesOfWhoStopsBurningDieDown) {
    Open();
    Aircraft* dart = SpawnTarget("Dart", {3, 2});
    const auto flames = [&] {
        std::size_t count = 0;
        for (engine::ParticleSystem* fire : dart->debuffHandler->m_DebuffOffsetAnchor->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) count += fire->Particles().size();
        return count;
    };
    DebuffData fire;
    fire.debuffType = DebuffEffectType::FIRE;
    fire.duration = 3;
    dart->debuffHandler->ApplyDebuff(fire, Vec2(0), nullptr, Vec3(0), false);
    // The fire lasts 3 seconds, so it still burns at 2.5.
    StepSeconds(2.5f);
    const std::size_t burning = flames();
    ASSERT_GT(burning, 5u);
    StepUntil([&] { return !dart->debuffHandler->CheckForDebuff(DebuffEffectType::FIRE); }, 2);
    Step();
    // One frame after the end more than half of the particles still live: of 10, at least 6.
    // Flames that were cleared at once would fail here.
    EXPECT_GT(flames(), burning / 2);
    StepSeconds(2);
    EXPECT_EQ(flames(), 0u);
}
